import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { ApprovalRequestDetails } from './ApprovalRequestDetails'
import { useApprovalById } from './useApprovalById'

type Props = {
  approvalId: string
  onClose: () => void
  /** Goes on with what was asked for, if the yes comes while the person looks. */
  onApproved: () => void
}

/** A wish that nobody has answered yet. */
export function PendingApprovalDialog({ approvalId, onClose, onApproved }: Props) {
  const { t } = useTranslation('common')
  const query = useApprovalById(approvalId)
  const goOn = useEffectEvent(onApproved)
  const isApproved = query.data?.status === 'approved'
  useEffect(() => {
    if (isApproved) goOn()
  }, [isApproved])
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
