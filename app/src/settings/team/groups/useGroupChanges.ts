/*
 * Bundles the mutations that save, delete and fill groups and set roles in them. They share one
 * failure title and one refresh of the cached lists, which are also handed out as `settled` for
 * mutations defined elsewhere.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { GroupRole } from '~/packages/core/people/groups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeGroupMembers, changeGroupRole, deleteGroup, saveGroup, type GroupWords } from './groupsData'
import type { GroupMove } from './groupPlaces'

/** Other pages know the groups by lists of their own. */
const lists = ['team-groups', 'invite-groups', 'user-groups-for-user']

export function useGroupChanges() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Runs after failures as well as successes. A key of only the name matches by prefix, so
  // ['team-groups'] covers the list of every workspace. Returning the promise keeps the mutation
  // pending until the active lists have been fetched again.
  const onSettled = () => Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const meta = { failureTitle: t('team.groups.notSaved', 'The group could not be changed') }
  return {
    /** For changes of their own that end as these do. */
    settled: { meta, onSettled },
    save: useMutation({ mutationFn: (group: GroupWords) => saveGroup(workspaceId, group), meta, onSettled }),
    remove: useMutation({ mutationFn: deleteGroup, meta, onSettled }),
    changePeople: useMutation({
      mutationFn: ({ groupIds, userIds, adds, from }: GroupMove) => changeGroupMembers(groupIds, userIds, adds, from),
      meta,
      onSettled,
    }),
    changeRole: useMutation({
      mutationFn: ({ role, ...seat }: { group_id: string; user_id: string; role: GroupRole }) =>
        changeGroupRole(seat, role),
      meta,
      onSettled,
    }),
  }
}
