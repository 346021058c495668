import { queryOptions } from '@tanstack/react-query'
import { backendClient, currentAccessToken } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { backendKey, functionsAddress } from '~/packages/db/backendSettings'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { applyRegionHeader } from '~/packages/db/routingRegion'
import { localText, readJson } from '~/packages/db/textStore'
import { isUnderWay, normalizeMigrationStatus } from './migration'

type LegacyWorkspaces = FunctionAnswer<'legacy-workspaces-lookup'>
/** A workspace that a person has, or had, at the old platform. */
export type LegacyWorkspace = LegacyWorkspaces['workspaces'][number]

const longestLookup = 30_000
const month = 30 * 24 * 3_600_000

/** What was found last, so that a known list shows at once. */
const storedKey = (userId: string) => `zorvex:legacy_workspaces:${userId}`
function storedLookup(userId: string) {
  const stored = readJson<{ answer: LegacyWorkspaces; at: number }>(localText.get(storedKey(userId)))
  return stored && Date.now() - stored.at < month ? stored : undefined
}

/** Once one of them has arrived, what was found before says that it is still over there. */
export const forgetLegacyWorkspaces = (userId: string): void => localText.remove(storedKey(userId))

async function lookUp(userId: string, signal: AbortSignal): Promise<LegacyWorkspaces> {
  const token = (await currentAccessToken()) ?? backendKey
  const headers = { apikey: backendKey, Authorization: `Bearer ${token}`, Accept: 'application/json' }
  const answer = await fetch(`${functionsAddress}/legacy-workspaces-lookup`, {
    headers: applyRegionHeader(headers),
    signal: AbortSignal.any([signal, AbortSignal.timeout(longestLookup)]),
  })
  const text = await answer.text().catch((error: unknown) => {
    if (answer.ok) throw error
    return ''
  })
  if (!answer.ok) throw new Error(`legacy-workspaces-lookup failed: ${answer.status} ${text}`)
  const found = readJson<LegacyWorkspaces>(text)
  if (!found) throw new Error('Empty response from legacy-workspaces-lookup')
  localText.set(storedKey(userId), JSON.stringify({ answer: found, at: Date.now() }))
  return found
}

export const legacyWorkspacesQuery = (userId: string) =>
  queryOptions({
    queryKey: ['legacy-workspaces', userId],
    queryFn: ({ signal }) => lookUp(userId, signal),
    initialData: () => storedLookup(userId)?.answer,
    initialDataUpdatedAt: () => storedLookup(userId)?.at,
    staleTime: 5 * 60_000,
    // Browsers count no further than 24 days; the stored answer is the one that grows old.
    gcTime: Infinity,
    retry: 1,
  })

export async function enqueueWorkspaceMigration(request: { legacyWorkspaceId: string }) {
  const answer = await callFunction('workspace-migration-enqueue', request)
  if (!answer) throw new Error('Empty response from workspace-migration-enqueue')
  return answer
}

/** How far a move is: asked again while it goes on, and nobody has turned to another window. Null for one that is not the person's. */
export const migrationStatusQuery = (id: string) =>
  queryOptions({
    queryKey: ['migration-status', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_migration_requests')
        .select(
          'id, workspace_id, status, phase, current_asset_class, created_folders, total_folders, imported_assets, total_assets, failed_assets, failed_names, error_message, last_progress_at, completed_at, legacy_workspace_id, workspace_name:name',
        )
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return (
        data && {
          ...normalizeMigrationStatus(data),
          legacyWorkspaceId: data.legacy_workspace_id ?? '',
          failedNames: data.failed_names ?? [],
        }
      )
    },
    enabled: id !== '',
    refetchInterval: ({ state: { data } }) => (data && isUnderWay(data.status) ? 3000 : false),
  })

/** The move that the person asked for last, for whoever comes back in another browser. */
export const latestMoveQuery = (userId: string) =>
  backendQuery(['latest-move', userId], () =>
    backendClient
      .from('workspace_migration_requests')
      .select('id')
      .eq('user_id', userId)
      .in('status', ['pending', 'approved', 'in_progress', 'completed', 'failed'])
      .order('requested_at', { ascending: false, nullsFirst: false })
      .limit(1),
  )

/** What support has to know of a move. */
export const migrationRequestQuery = (id: string) =>
  backendQuery(['migration-request', id], () =>
    backendClient
      .from('workspace_migration_requests')
      .select(
        'id, legacy_workspace_id, legacy_email, legacy_plan, legacy_is_paid, completed_at, workspace_id, workspace:workspaces(slug)',
      )
      .eq('id', id)
      .limit(1),
  )
