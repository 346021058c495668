import { queryOptions } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { groupRole, type GroupRole } from '~/packages/core/people/groups'
import { backendClient } from '~/packages/db/backendClient'

export type GroupMember = { user_id: string; role: GroupRole }
export type TeamGroup = {
  id: string
  name: string
  description: string | null
  color: string | null
  people: GroupMember[]
}

/** The groups of a workspace with their people, and what each is in the group. */
export function teamGroupsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['team-groups', workspaceId],
    queryFn: async ({ signal }): Promise<TeamGroup[]> => {
      const { data } = await backendClient
        .from('user_groups')
        .select('id, name, description, color, people:user_group_members(user_id, role)')
        .eq('workspace_id', workspaceId)
        .order('name')
        .abortSignal(signal)
        .throwOnError()
      return data.map((group) => ({
        ...group,
        people: group.people.map(({ user_id, role }) => ({ user_id, role: groupRole(role) })),
      }))
    },
    staleTime: 60_000,
  })
}

type Seat = { group_id: string; user_id: string }

export type GroupWords = Omit<TeamGroup, 'people'>

export async function saveGroup(workspace_id: string, group: GroupWords): Promise<void> {
  await backendClient
    .from('user_groups')
    .upsert({ ...group, workspace_id })
    .select('id')
    .single()
    .throwOnError()
}

export const deleteGroup = (id: string): Promise<void> => deleteRow('user_groups', id)

/**
 * Puts people into groups, and out of the one that they come from, or takes them out: all of them, or none. Who is there
 * already keeps their role.
 */
export async function changeGroupMembers(
  groupIds: string[],
  userIds: string[],
  p_adds: boolean,
  p_from?: string,
): Promise<void> {
  const change = { p_group_ids: groupIds, p_user_ids: userIds, p_adds, p_from }
  await backendClient.rpc('change_group_members', change).throwOnError()
}

export async function changeGroupRole({ group_id, user_id }: Seat, role: GroupRole): Promise<void> {
  const seat = backendClient.from('user_group_members').update({ role }).eq('group_id', group_id).eq('user_id', user_id)
  await seat.select('id').single().throwOnError()
}
