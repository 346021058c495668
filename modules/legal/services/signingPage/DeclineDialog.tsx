import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  /** What follows, where nobody else was asked. */
  text?: string
  decline: { isPending: boolean; mutate: (reason: string, options: { onSuccess: () => void }) => void }
  onClose: () => void
}

/** Says no to a document, with the reason. */
export function DeclineDialog({ text, decline, onClose }: Props) {
  const { t } = useTranslation('signing')
  const [reason, setReason] = useState('')
  const [problem, setProblem] = useState<string>()
  const submit = () => {
    if (reason.trim()) return decline.mutate(reason.trim(), { onSuccess: onClose })
    setProblem(t('i18n.pleaseProvideAReasonForDeclining', 'Please provide a reason for declining'))
  }
  return (
    <Dialog
      title={t('declineTitle', 'Decline this document?')}
      text={text ?? t('declineText', 'It is then closed for everybody who was asked to sign it.')}
      action={{ label: t('decline', 'Decline'), danger: true, loading: decline.isPending, onClick: submit }}
      onClose={onClose}
    >
      <Textarea
        required
        label={t('reason', 'Reason')}
        help={t('reasonUse', 'The sender reads it')}
        problem={problem}
        maxLength={2000}
        value={reason}
        onChange={(written) => {
          setProblem(undefined)
          setReason(written)
        }}
      />
    </Dialog>
  )
}
