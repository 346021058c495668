/*
 * Returns a function that moves people between two places and then offers to undo it in a toast.
 * The move and its reverse are worked out by moveBetween from the groups as they are before the
 * change; the roles that would be lost are noted at the same time. Undo runs as a mutation of its
 * own with the shared settings, so it refreshes the same lists and reports failure alike.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { changeGroupMembers, changeGroupRole } from './groupsData'
import { type GroupPlace, moveBetween } from './groupPlaces'
import { useGroupChanges } from './useGroupChanges'
import { useTeamGroups } from './useTeamGroups'

/** Brings people from one group to another, with a way back. */
export function useGroupMoves() {
  const { t } = useTranslation('ui-settings')
  const groups = useTeamGroups()
  const { changePeople, settled } = useGroupChanges()
  const undo = useMutation({
    ...settled,
    // The work to do is itself the variable of the mutation, so one hook serves every toast, each
    // with its own closure.
    mutationFn: async (back: () => Promise<void>) => back(),
  })
  return (userIds: string[], from: GroupPlace, to: GroupPlace) => {
    const move = moveBetween(userIds, from, to, groups)
    // Nothing to do, as when people are dropped where they came from or all of them are in the
    // target already.
    if (!move) return
    // Whoever ran the group, or wrote for it, does so again.
    const roles = (groups.find(({ id }) => id === from)?.people ?? []).filter(
      ({ user_id, role }) => role !== 'member' && userIds.includes(user_id),
    )
    // The order matters: changeGroupRole updates an existing seat and fails if there is none, so
    // people must be back in the group first. The steps run one after another, and the first
    // failure stops the rest.
    const takeBack = async () => {
      for (const { groupIds, userIds: people, adds } of move.undo) await changeGroupMembers(groupIds, people, adds)
      for (const { user_id, role } of roles) await changeGroupRole({ group_id: from, user_id }, role)
    }
    const words = { count: userIds.length, name: move.group.name }
    changePeople.mutate(move.change, {
      onSuccess: () =>
        showToast({
          title: move.change.adds
            ? t('team.groups.movedTo', {
                ...words,
                defaultValue_one: '{{count}} person is in {{name}} now',
                defaultValue_other: '{{count}} people are in {{name}} now',
              })
            : t('team.groups.tookOut', {
                ...words,
                defaultValue_one: '{{count}} person removed from {{name}}',
                defaultValue_other: '{{count}} people removed from {{name}}',
              }),
          action: { label: t('common:undo', 'Undo'), onClick: () => undo.mutate(takeBack) },
        }),
    })
  }
}
