import { compareWords } from '~/packages/core/languages/compareWords'
import { queryOptions } from '@tanstack/react-query'
import type { AccessLevel } from '~/packages/core/rights/modulePermissions'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

const columns =
  'id, user_id, role, custom_role_id, status, created_at, last_active_at, access_ends_at, reports_to, is_manager, department, notification_escalation_enabled, module_permissions, profile:profiles(display_name, email, avatar_url, job_title, phone)'

/** Memberships that last: whoever left or was archived is no longer a member. */
function currentMembers(workspaceId: string) {
  return backendClient
    .from('memberships')
    .select(columns)
    .eq('workspace_id', workspaceId)
    .or('status.is.null,status.eq.active')
    .is('left_at', null)
    .not('archived', 'is', true)
    .order('id')
}

async function readMembers(workspaceId: string) {
  const rows = await fetchAllRows(() => currentMembers(workspaceId))
  const members = rows.map((row) => ({
    ...row,
    display_name: row.profile?.display_name || row.profile?.email || '',
    email: row.profile?.email ?? '',
    avatar_url: row.profile?.avatar_url ?? null,
  }))
  return members.sort((one, other) => compareWords(one.display_name, other.display_name))
}

export type Member = Awaited<ReturnType<typeof readMembers>>[number]

/** They are still on the list of members, and see nothing any more. */
export const hasEnded = ({ access_ends_at }: Pick<Member, 'access_ends_at'>, now: Date): boolean =>
  access_ends_at !== null && new Date(access_ends_at) <= now

export function workspaceMembersQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['workspace-members', workspaceId],
    queryFn: ({ queryKey }) => keepForOffline(`people:${workspaceId}`, queryKey, readMembers(workspaceId)),
    staleTime: 60_000,
  })
}

/** Whoever left or was archived, with the name that stands beside what they did. */
export function formerMembersQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['workspace-members', workspaceId, 'former'],
    queryFn: async () => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('memberships')
          .select('user_id, profile:profiles(display_name, email, avatar_url)')
          .eq('workspace_id', workspaceId)
          .or('status.neq.active,left_at.not.is.null,archived.is.true')
          .order('id'),
      )
      return rows.map(({ user_id, profile }) => ({
        user_id,
        display_name: profile?.display_name || profile?.email || '',
        email: profile?.email ?? '',
        avatar_url: profile?.avatar_url ?? null,
      }))
    },
    staleTime: 10 * 60_000,
  })
}

export type MemberChanges = {
  role?: string
  custom_role_id?: string | null
  module_permissions?: Record<string, AccessLevel>
  access_ends_at?: string | null
  reports_to?: string | null
  is_manager?: boolean
  department?: string | null
  notification_escalation_enabled?: boolean
}

/** Changes one member; the database decides whether that may be. A row that it protects is a failure, not a success. */
export async function updateMember(membershipId: string, changes: MemberChanges): Promise<void> {
  const changed = backendClient.from('memberships').update(changes).eq('id', membershipId)
  await changed.select('id').single().throwOnError()
}

export async function removeMember(membershipId: string): Promise<void> {
  const left = backendClient.from('memberships').update({ left_at: new Date().toISOString() }).eq('id', membershipId)
  await left.select('id').single().throwOnError()
}
