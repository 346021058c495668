import { useTranslation } from 'react-i18next'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { ApprovalRequestDetails } from './ApprovalRequestDetails'
import { useApprovalById } from './useApprovalById'

/** A wish that nobody has answered yet. */
export function PendingApprovalDialog({ approvalId, onClose }: { approvalId: string; onClose: () => void }) {
  const { t } = useTranslation('common')
  const query = useApprovalById(approvalId)
  return (
    <Dialog
      size="sm"
      title={t('approval.pending', 'Waiting for approval')}
      text={t('approval.pendingText', 'It was asked for already. Whoever asked is told once it is decided.')}
      onClose={onClose}
    >
      <QueryView query={query} size="panel">
        {(approval) => approval && <ApprovalRequestDetails approval={approval} />}
      </QueryView>
    </Dialog>
  )
}
