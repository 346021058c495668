/*
 * Asks for confirmation before a request to join is denied, and hands the note to onDeny as typed.
 * The note is optional: left blank, it arrives as an empty string. It lives in this dialog's state
 * and is gone once the dialog unmounts.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'

type Props = { email: string; onDeny: (note: string) => void; onClose: () => void }

export function DenyDialog({ email, onDeny, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const [note, setNote] = useState('')
  return (
    <Dialog
      size="sm"
      title={t('team.denyTitle', 'Deny this request?')}
      text={t('team.denyText', '{{email}} cannot ask again, and will see your note.', { email })}
      onClose={onClose}
      action={{ label: t('team.deny', 'Deny'), onClick: () => onDeny(note) }}
    >
      <Textarea label={t('team.note', 'Note')} value={note} onChange={setNote} />
    </Dialog>
  )
}
