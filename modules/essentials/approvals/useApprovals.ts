import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { useNow } from '~/shared/ui/useNow'
import { sortApprovals } from '~/modules/essentials/services/approvals'
import { approvalsQuery, decideApproval } from '~/modules/essentials/services/approvalsData'

/** Everything that shows or counts approvals. */
export const approvalLists = [
  'unified-approvals',
  'approval-board',
  'flow-pending-approvals',
  'open-approval-count',
  'home-facts',
]

export function useApprovals() {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { isAdmin } = useUserRole()
  const now = useNow()
  const approvals = useQuery({
    ...approvalsQuery(useWorkspaceId(), userId),
    select: (rows) => sortApprovals(rows, { userId, isAdmin, now }),
  })
  const decide = useMutation({
    mutationFn: decideApproval,
    onSuccess: (_answer, { action }) =>
      showToast({
        title:
          action === 'approve'
            ? t('i18n.requestApproved', 'Request approved')
            : t('i18n.requestRejected', 'Request rejected'),
      }),
    // Also after a failure: somebody else may have been quicker.
    onSettled: () => Promise.all(approvalLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
    meta: { failureTitle: t('approvals.notDecided', 'Your answer could not be saved') },
  })
  return { approvals, decide }
}
