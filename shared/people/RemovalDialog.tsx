import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { useMemberChanges } from './useMemberChanges'

type Props = { member: Member; isSelf: boolean; onDone?: () => void; onClose: () => void }

/** Asks before somebody loses the workspace, or leaves it. */
export function RemovalDialog({ member, isSelf, onDone, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const { currentWorkspace } = useCurrentWorkspace()
  const { remove } = useMemberChanges()
  const name = member.display_name
  const loss = t('team.youWillLoseAccessTo', 'You will lose access to')
  const wayBack = t('team.youllNeedToBeReinvited', "You'll need to be re-invited to rejoin.")
  return (
    <ConfirmDialog
      title={
        isSelf
          ? t('team.leaveWorkspaceQuestion', 'Leave workspace?')
          : t('team.removeTitle', 'Remove {{name}}?', { name })
      }
      text={
        isSelf
          ? `${loss} ${currentWorkspace?.name}. ${wayBack}`
          : t('team.removeText', 'They lose access immediately. Their work stays with the team.')
      }
      action={isSelf ? t('team.leaveWorkspace', 'Leave Workspace') : t('team.removeAction', 'Remove')}
      loading={remove.isPending}
      onConfirm={() => remove.mutate(member, { onSuccess: onDone, onSettled: onClose })}
      onClose={onClose}
    />
  )
}
