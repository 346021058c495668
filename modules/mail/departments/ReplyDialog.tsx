import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DepartmentMailbox } from '~/modules/mail/services/departmentMailboxes'
import { useChangeReplies } from '~/modules/mail/services/useDepartmentMailboxes'
import { isEmail } from '~/packages/core/people/isEmail'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

/** In which name a department writes from a mailbox, and where the answers go. */
export function ReplyDialog({ mapping, onClose }: { mapping: DepartmentMailbox; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const change = useChangeReplies()
  const [name, setName] = useState(mapping.display_name_override ?? '')
  const [address, setAddress] = useState(mapping.reply_to_override ?? '')
  const [isChecked, setChecked] = useState(false)
  const isWrong = address.trim() !== '' && !isEmail(address)
  const submit = () => {
    setChecked(true)
    if (isWrong) return
    const replies = { replyToOverride: address.trim(), displayNameOverride: name.trim() }
    change.mutate({ mappingId: mapping.id, ...replies }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('mailboxes.replies', 'Name and reply address')}
      text={mapping.mailbox?.email_address}
      onClose={onClose}
      action={{ label: t('common:saveAlone', 'Save'), onClick: submit, loading: change.isPending }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('mailboxes.name', 'Name of the sender')}
          placeholder={mapping.mailbox?.display_name ?? undefined}
          value={name}
          onChange={setName}
        />
        <TextField
          label={t('mailboxes.replyTo', 'Replies go to')}
          help={t('mailboxes.replyToHelp', 'Leave it empty to get them in this mailbox')}
          inputMode="email"
          autoCapitalize="none"
          value={address}
          problem={isChecked && isWrong ? t('signatures.wrongAddress', 'Enter an email address') : undefined}
          onChange={setAddress}
        />
      </div>
    </Dialog>
  )
}
