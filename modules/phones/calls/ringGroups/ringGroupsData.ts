/*
 * Reads, saves and deletes ring groups. Both changes go through one shared hook, which has the
 * lists they touch fetched again afterwards.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { deleteRow } from '~/shared/records/changeRow'

/**
 * Fetches the members along with their group, under the name "members", which the ordering by
 * priority refers to as well.
 */
const columns = `id, workspace_id, name, strategy, ring_seconds, fallback_mode, fallback_forward_to, updated_at,
  members:phone_ring_group_members(id, ring_group_id, workspace_id, member_user_id, member_e164, priority, notify_sms)`

/** The groups of a workspace, each with those at whom it rings, in their order. */
export const ringGroupsQuery = (workspaceId: string) =>
  backendQuery(['ring-groups', workspaceId], () =>
    backendClient
      .from('phone_ring_groups')
      .select(columns)
      .eq('workspace_id', workspaceId)
      .order('name')
      .order('priority', { referencedTable: 'members' }),
  )

export const useRingGroups = (workspaceId: string) => useQuery(ringGroupsQuery(workspaceId))

/**
 * Taken from what the query returns, so a change to the columns above changes these types too.
 */
export type RingGroup = NonNullable<ReturnType<typeof useRingGroups>['data']>[number]
type RingGroupMember = RingGroup['members'][number]

export type KeptMember = Pick<RingGroupMember, 'member_user_id' | 'member_e164' | 'notify_sms'>
/** With the time of its last change, unless it is a new one. */
export type KeptGroup = {
  group: Omit<RingGroup, 'members' | 'updated_at'> & { updated_at?: string }
  members: KeptMember[]
}

/** What tells where a number rings. */
const lists = ['ring-groups', 'managed-numbers']

/**
 * Lets the two changes below differ only in what they send.
 */
function useGroupChange<Change>(failureTitle: string, mutationFn: (change: Change) => Promise<unknown>) {
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn,
    // Runs after a failure too. A key of one word matches the lists of all workspaces that begin
    // with it. Because the promise is returned, the change counts as pending until the lists are
    // fresh, and the dialog closes only after that.
    onSettled: () => Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
    meta: { failureTitle },
  })
}

export const useKeepRingGroup = (failureTitle: string) =>
  useGroupChange(failureTitle, async ({ group, members }: KeptGroup) =>
    backendClient.rpc('save_ring_group', { p_group: group, p_members: members }).throwOnError(),
  )

export const useDeleteRingGroup = (failureTitle: string) =>
  useGroupChange(failureTitle, (id: string) => deleteRow('phone_ring_groups', id))
