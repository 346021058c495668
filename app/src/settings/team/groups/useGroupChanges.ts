import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { GroupRole } from '~/packages/core/people/groups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeGroupMembers, changeGroupRole, deleteGroup, saveGroup, type GroupWords } from './groupsData'

/** Other pages know the groups by lists of their own. */
const lists = ['team-groups', 'invite-groups', 'user-groups-for-user']

export function useGroupChanges() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const onSettled = () => Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const meta = { failureTitle: t('team.groups.notSaved', 'The group could not be changed') }
  return {
    save: useMutation({ mutationFn: (group: GroupWords) => saveGroup(workspaceId, group), meta, onSettled }),
    remove: useMutation({ mutationFn: deleteGroup, meta, onSettled }),
    changePeople: useMutation({
      mutationFn: ({ groupIds, userIds, adds }: { groupIds: string[]; userIds: string[]; adds: boolean }) =>
        changeGroupMembers(groupIds, userIds, adds),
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
