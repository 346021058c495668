import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { leavePeopleQuery } from './leaveData'
import { LeaveDialog } from './LeaveDialog'
import { useLeaveRequests } from './useLeaveRequests'

type Props = { /** Whom the page is about. */ employeeId?: string; onClose: () => void }

/** Writes down the leave of somebody for whom the person answers, as when they call in sick. Nobody has to approve it. */
export function EnterLeave({ employeeId, onClose }: Props) {
  const { t } = useTranslation('leave')
  const userId = useUserId()
  const { data: people } = useQuery(leavePeopleQuery(useWorkspaceId()))
  const { enterLeaveOf: enter } = useLeaveRequests()
  if (!people) return null
  return (
    <LeaveDialog
      title={t('enter', 'Enter leave')}
      action={t('enter', 'Enter leave')}
      person={people.find(({ employee_id }) => employee_id === employeeId)}
      others={people.filter(({ user_id }) => user_id !== userId)}
      isSending={enter.isPending}
      onSend={(leave, id) => enter.mutate({ employeeId: id, leave }, { onSuccess: onClose })}
      onClose={onClose}
    />
  )
}
