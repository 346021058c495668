/*
 * Asks for an optional reason in a small dialog and hands it to the caller, with no mail and no
 * form checks.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  name: string
  /** Closed without an answer, the candidate stays where they were. */
  onClose: () => void
  /**
   * Called with the trimmed reason, or null when it is blank: "  " gives null. The dialog does not
   * close itself afterwards, so the caller has to take it away.
   */
  onReject: (reason: string | null) => void
}

/** Asks why somebody was rejected. Only HR reads it. */
export function RejectionReason({ name, onClose, onReject }: Props) {
  const { t } = useTranslation('recruitment')
  const [reason, setReason] = useState('')
  return (
    <Dialog
      size="sm"
      title={t('reject.title', 'Reject {{name}}', { name })}
      onClose={onClose}
      action={{ label: t('reject.action', 'Reject'), onClick: () => onReject(reason.trim() || null) }}
    >
      <TextField
        label={t('reject.why', 'Why not this person?')}
        help={t('reject.private', 'Only HR reads this')}
        value={reason}
        onChange={setReason}
        autoComplete="off"
      />
    </Dialog>
  )
}
