import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { localText, readJson } from '~/packages/db/textStore'
import { resolveWorkspaceBrandSlug } from './resolveWorkspaceBrandSlug'
import { readVisit, type SupportViewSession } from './supportView'

type Row = Database['public']['Tables']['workspaces']['Row']
export type Workspace = Omit<ReturnType<typeof resolveWorkspaceBrandSlug<Row>>, 'settings' | 'metadata'> & {
  settings: JsonObject
  metadata: JsonObject
}

const workspaceOf = (row: Row): Workspace => ({
  ...resolveWorkspaceBrandSlug(row),
  settings: jsonObject(row.settings),
  metadata: jsonObject(row.metadata),
})

/** What was read last, so that pages open at once, also without a connection. */
const storedKey = 'zorvex:my_workspaces'

type Stored = { userId: string; rows: MyMembership[]; isOver?: boolean }
const readStored = () => readJson<Stored>(localText.get(storedKey))

function storedMemberships(userId: string): MyMembership[] | undefined {
  if (readVisit()) return undefined
  const stored = readStored()
  return stored?.userId === userId && !stored.isOver ? stored.rows : undefined
}

/** Somebody who has just joined a workspace, or made one, must not start with the list from before. It still tells what they have left. */
export function forgetMyWorkspaces(): void {
  const stored = readStored()
  if (stored) localText.set(storedKey, JSON.stringify({ ...stored, isOver: true }))
}

const wholeMemberships = () =>
  backendClient
    .from('memberships')
    .select(
      '*, profile:profiles(display_name, avatar_url), custom_role:custom_roles(name, color, permissions), workspace:workspaces!inner(*, apps:workspace_apps(app_id, enabled), nav_items:workspace_nav_items(nav_item_id, enabled, position, group_id, is_used))',
    )

type Rows = NonNullable<Awaited<ReturnType<typeof wholeMemberships>>['data']>

const membershipsOf = (rows: Rows) =>
  rows.map(({ workspace: { apps, nav_items, ...workspace }, ...membership }) => {
    return { ...membership, workspace: workspaceOf(workspace), apps, nav_items }
  })

/** That of the member whom support looks as. A role stands in the place of the owner, whom every workspace has. */
async function readVisited({ workspaceId, userId, simulatedRole }: SupportViewSession, signal: AbortSignal) {
  const members = wholeMemberships().eq('workspace_id', workspaceId)
  const wanted = userId ? members.eq('user_id', userId) : members.eq('role', 'owner')
  const { data } = await wanted.limit(1).abortSignal(signal).throwOnError()
  if (userId) return membershipsOf(data)
  const inRole = { role: simulatedRole ?? 'admin', module_permissions: {}, custom_role: null, profile: null }
  return membershipsOf(data).map((membership) => ({ ...membership, ...inRole }))
}

async function readMemberships(userId: string, signal: AbortSignal) {
  const visit = readVisit()
  if (visit) return readVisited(visit, signal)
  const own = wholeMemberships().eq('user_id', userId).order('created_at')
  const rows = membershipsOf((await own.abortSignal(signal).throwOnError()).data)
  const before = readStored()
  const left = (before?.userId === userId ? before.rows : [])
    .map(({ workspace_id }) => workspace_id)
    .filter((id) => !rows.some(({ workspace_id }) => workspace_id === id))
  localText.set(storedKey, JSON.stringify({ userId, rows }))
  if (left.length > 0) {
    void import('~/packages/core/offline/snapshots')
      .then(({ forgetWorkspaces }) => forgetWorkspaces(left))
      .catch(() => undefined)
  }
  return rows
}

export type MyMembership = Awaited<ReturnType<typeof readMemberships>>[number]

/** A person's memberships, each with its workspace and what is switched on there. Only live ones are visible. */
export function myMembershipsQuery(userId: string) {
  return queryOptions({
    queryKey: ['workspaces', userId],
    queryFn: ({ signal }) => readMemberships(userId, signal),
    initialData: () => storedMemberships(userId),
    initialDataUpdatedAt: 0,
    staleTime: 5 * 60_000,
  })
}

/** A workspace looked at without belonging to it, as support does. */
export function workspaceQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['workspaces', 'one', workspaceId],
    queryFn: async ({ signal }): Promise<Workspace | null> => {
      const query = backendClient.from('workspaces').select().eq('id', workspaceId)
      const { data } = await query.abortSignal(signal).maybeSingle().throwOnError()
      return data && workspaceOf(data)
    },
  })
}

/** Workspaces of the person that the platform has closed for now, until they are open again. */
export function suspendedWorkspacesQuery(userId: string) {
  return queryOptions({
    queryKey: ['suspended-workspaces', userId],
    queryFn: async ({ client, queryKey, signal }) => {
      const before = client.getQueryData<unknown[]>(queryKey) ?? []
      const { data } = await backendClient.rpc('my_suspended_workspaces').abortSignal(signal).throwOnError()
      // What opens again stands among the others first, so that its people go on where they were.
      if (data.length < before.length) await client.refetchQueries({ queryKey: ['workspaces', userId] })
      return data
    },
    refetchInterval: ({ state }) => (state.data?.length ? 15_000 : false),
  })
}
