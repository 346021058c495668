import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { actOnApproval, refreshApprovals, type ApprovalAct } from './approvalsData'

/** What people do with approvals. */
export function useApprovalActions() {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const done: Record<ApprovalAct['action'], string> = {
    approve: t('i18n.requestApproved', 'Request approved'),
    reject: t('i18n.requestRejected', 'Request rejected'),
    claim: t('approvals.claimedToast', 'You are now the approver'),
    reassign: t('i18n.approvalReassigned', 'Approval reassigned'),
    cancel: t('approval.requestCancelled', 'Approval request cancelled'),
  }
  return useMutation({
    mutationFn: actOnApproval,
    onSuccess: (_answer, { action }) => showToast({ title: done[action] }),
    // Also after a failure: somebody else may have been quicker.
    onSettled: () => refreshApprovals(queryClient),
    meta: { failureTitle: t('approvals.notDecided', 'Your answer could not be saved') },
  })
}
