import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { groupRole } from './groups'

/** A person's groups in a workspace, each with their role in it. */
export function userGroupsQuery(userId: string, workspaceId: string) {
  return queryOptions({
    queryKey: ['user-groups-for-user', userId, workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('user_group_members')
        .select('role, group:user_groups!inner(*)')
        .eq('user_id', userId)
        .eq('workspace_id', workspaceId)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ role, group }) => ({ ...group, role: groupRole(role) }))
    },
    staleTime: 60_000,
  })
}

/** The groups of a workspace with the ids of their people, for choosing whom to invite. */
export function inviteGroupsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['invite-groups', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('user_groups')
        .select('id, name, color, people:user_group_members(user_id)')
        .eq('workspace_id', workspaceId)
        .order('name')
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ people, color, ...group }) => {
        const memberUserIds = [...new Set(people.map((person) => person.user_id))]
        const kind = 'group' as const
        return { ...group, color: color ?? undefined, kind, memberUserIds, memberCount: memberUserIds.length }
      })
    },
    staleTime: 60_000,
  })
}
