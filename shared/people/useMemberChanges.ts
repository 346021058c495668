import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { removeMember, updateMember, type Member, type MemberChanges } from '~/packages/core/people/membersData'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { showToast } from '~/shared/ui/showToast'
import { changeMemberRole, tellOfRoleChange } from './memberRole'

/** Changes of the current workspace's members. The database refuses what must not be. */
export function useMemberChanges() {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const { currentWorkspace } = useCurrentWorkspace()
  const workspaceId = currentWorkspace?.id
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['workspace-members', workspaceId] })

  const changeRole = useMutation({
    mutationFn: ({ member, newRole }: { member: Member; newRole: string; label: string }) =>
      changeMemberRole(workspaceId, member, newRole),
    onSuccess: (_, { member, newRole, label }) => {
      showToast({
        title: t('i18n.roleUpdated', 'Role updated'),
        text: t('i18n.memberRoleChangedTo', 'Member role changed to {{role}}', { role: label }),
      })
      void tellOfRoleChange(workspaceId, member, newRole)
      return refresh()
    },
  })

  const remove = useMutation({
    mutationFn: (member: Member) => removeMember(member.id),
    onSuccess: (_, member) => {
      const hasLeft = member.user_id === getOmnarSession()?.user_id
      showToast(
        hasLeft
          ? {
              title: t('i18n.leftWorkspace', 'Left workspace'),
              text: t('i18n.youHaveLeftThisWorkspace', 'You have left this workspace'),
            }
          : {
              title: t('i18n.memberRemoved', 'Member removed'),
              text: t(
                'i18n.teamMemberHasBeenRemovedFromTheWorkspace',
                'Team member has been removed from the workspace',
              ),
            },
      )
      if (hasLeft) void queryClient.invalidateQueries({ queryKey: ['workspaces'] })
      return refresh()
    },
  })

  const update = useMutation({
    mutationFn: ({ member, changes }: { member: Member; changes: MemberChanges }) => updateMember(member.id, changes),
    onSuccess: (_, { member, changes }) => {
      showToast(
        changes.access_ends_at
          ? {
              title: t('i18n.accessEndDateSet', 'Access end date set'),
              text: t('i18n.memberAccessWillBeRevokedOnThisDate', 'Member access will be revoked on this date'),
            }
          : { title: t('i18n.memberUpdated', 'Member updated') },
      )
      void recordAccessWindow(workspaceId, member, changes)
      return refresh()
    },
  })

  return { changeRole, remove, update }
}

async function recordAccessWindow(workspaceId: string | undefined, member: Member, changes: MemberChanges) {
  const newValue = changes.access_ends_at
  if (newValue === undefined || newValue === member.access_ends_at) return
  await recordWorkspaceActivity({
    workspaceId,
    userId: getOmnarSession()?.user_id,
    category: 'team',
    action: 'updated',
    entityType: 'membership_access_window',
    entityId: member.id,
    entityName: member.email,
    details: { target_user_id: member.user_id, role: member.role },
    changes: [{ field: 'access_ends_at', oldValue: member.access_ends_at, newValue }],
  })
}
