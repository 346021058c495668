import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LeavePerson } from './leaveData'
import { LeaveDialog } from './LeaveDialog'
import { useLeaveRequests } from './useLeaveRequests'

export function AskForLeave({ person, onClose }: { person: LeavePerson; onClose: () => void }) {
  const { t } = useTranslation('leave')
  const { submitLeaveRequest: submit } = useLeaveRequests()
  return (
    <LeaveDialog
      title={t('ask', 'Ask for leave')}
      action={t('send', 'Send request')}
      person={person}
      isSending={submit.isPending}
      onSend={(leave) => submit.mutate(leave, { onSuccess: onClose })}
      onClose={onClose}
    />
  )
}
