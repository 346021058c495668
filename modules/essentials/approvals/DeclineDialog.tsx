import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { approvalSubject, type Approval } from '~/modules/essentials/services/approvals'

type Props = { approval: Approval; isDeciding: boolean; onDecline: (reason: string) => void; onClose: () => void }

export function DeclineDialog({ approval, isDeciding, onDecline, onClose }: Props) {
  const { t } = useTranslation('essentials')
  const [reason, setReason] = useState('')
  return (
    <Dialog
      size="sm"
      title={t('approvals.declineTitle', 'Decline request')}
      text={approvalSubject(approval)}
      onClose={onClose}
      action={{
        label: t('approvals.decline', 'Decline'),
        danger: true,
        loading: isDeciding,
        onClick: () => onDecline(reason),
      }}
    >
      <Textarea label={t('approvals.reason', 'Reason')} value={reason} onChange={setReason} />
    </Dialog>
  )
}
