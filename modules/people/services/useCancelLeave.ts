import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'

/** Takes back a request for leave, or leave that has not begun. */
export function useCancelLeave() {
  const { t } = useTranslation('leave')
  const refresh = useTableRefresh()
  return useMutation({
    mutationFn: async (id: string) => {
      await backendClient.rpc('cancel_leave_request', { p_request_id: id }).throwOnError()
    },
    onSuccess: () => {
      showToast({ title: t('cancelled', 'Request cancelled') })
      return refresh('leave_requests', 'workflow_approvals', 'hr_audit_log')
    },
    meta: { failureTitle: t('notCancelled', 'The request could not be cancelled') },
  })
}
