import { useTranslation } from 'react-i18next'
import type { Member } from '~/packages/core/people/membersData'
import { useMemberChanges } from '~/shared/people/useMemberChanges'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'

type Props = { member: Member; isSelf: boolean; onDone?: () => void; onClose: () => void }

/** Asks before somebody loses the workspace, or leaves it. */
export function RemovalDialog({ member, isSelf, onDone, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const { remove } = useMemberChanges()
  const name = member.display_name
  return (
    <ConfirmDialog
      title={
        isSelf ? t('team.leaveTitle', 'Leave this workspace?') : t('team.removeTitle', 'Remove {{name}}?', { name })
      }
      text={
        isSelf
          ? t('team.leaveText', 'You lose access immediately. Your work stays with the team.')
          : t('team.removeText', 'They lose access immediately. Their work stays with the team.')
      }
      action={isSelf ? t('team.leaveAction', 'Leave') : t('team.removeAction', 'Remove')}
      loading={remove.isPending}
      onConfirm={() => remove.mutate(member, { onSuccess: onDone, onSettled: onClose })}
      onClose={onClose}
    />
  )
}
