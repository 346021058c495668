import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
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
      const [{ data }, people] = await Promise.all([
        backendClient
          .from('user_groups')
          .select('id, name, color')
          .eq('workspace_id', workspaceId)
          .order('name')
          .abortSignal(signal)
          .throwOnError(),
        fetchAllRows(() =>
          backendClient
            .from('user_group_members')
            .select('group_id, user_id')
            .eq('workspace_id', workspaceId)
            .order('id')
            .abortSignal(signal),
        ),
      ])
      return data.map(({ color, ...group }) => {
        const memberUserIds = people.filter(({ group_id }) => group_id === group.id).map(({ user_id }) => user_id)
        const kind = 'group' as const
        return { ...group, color: color ?? undefined, kind, memberUserIds, memberCount: memberUserIds.length }
      })
    },
    staleTime: 60_000,
  })
}
