import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { useEnvelopes } from './useEnvelopes'

/** Takes back what was sent. */
export function RecallDialog({ id, onClose }: { id: string; onClose: () => void }) {
  const { t } = useTranslation('esignature')
  const { recall } = useEnvelopes()
  const [reason, setReason] = useState('')
  return (
    <Dialog
      size="sm"
      title={t('recallTitle', 'Recall this envelope?')}
      text={t('recallText', 'Nobody can open or sign it anymore. To correct it, make a copy and send that.')}
      action={{
        label: t('recall', 'Recall'),
        danger: true,
        loading: recall.isPending,
        onClick: () => recall.mutate({ id, reason }, { onSuccess: onClose }),
      }}
      onClose={onClose}
    >
      <Textarea label={t('reason', 'Reason')} value={reason} onChange={setReason} rows={2} />
    </Dialog>
  )
}
