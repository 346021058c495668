import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { SignoffStatus } from './useSharedDesignSignoff'

export type SignoffWords = { status: SignoffStatus; name: string; note: string }

type Props = {
  designName: string
  /** What the visitor is about to do. */
  status: SignoffStatus
  name: string
  asksName: boolean
  isSending: boolean
  hasFailed: boolean
  onSend: (words: SignoffWords) => void
  onClose: () => void
}

export function SignoffDialog(props: Props) {
  const { designName, status, asksName, isSending, hasFailed, onSend, onClose } = props
  const { t } = useTranslation('sharing')
  const [note, setNote] = useState('')
  const [name, setName] = useState(props.name)
  const isApproval = status === 'approved'
  return (
    <Dialog
      size="sm"
      title={
        isApproval
          ? t('signoff.approveNamed', 'Approve “{{name}}”', { name: designName })
          : t('signoff.changesNamed', 'Ask for changes to “{{name}}”', { name: designName })
      }
      onClose={onClose}
      action={{
        label: isApproval ? t('signoff.approve', 'Approve') : t('signoff.askForChanges', 'Ask for changes'),
        loading: isSending,
        disabled: !isApproval && !note.trim(),
        onClick: () => onSend({ status, name, note }),
      }}
    >
      <div className="grid gap-4">
        <Textarea
          label={isApproval ? t('signoff.note', 'Note') : t('signoff.whatToChange', 'What should change?')}
          required={!isApproval}
          maxLength={5000}
          value={note}
          onChange={setNote}
          problem={
            hasFailed ? t('signoff.notSent', 'Your answer was not sent. Check the connection and try again') : undefined
          }
        />
        {asksName && (
          <TextField
            label={t('comments.yourName', 'Your name')}
            autoComplete="name"
            maxLength={80}
            value={name}
            onChange={setName}
          />
        )}
      </div>
    </Dialog>
  )
}
