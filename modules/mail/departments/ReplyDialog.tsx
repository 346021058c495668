import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DepartmentMailbox } from '~/shared/mail/departmentMailboxes'
import { useChangeReplies } from '~/modules/mail/services/useDepartmentMailboxes'
import { isEmail } from '~/packages/core/people/isEmail'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

/** In which name a department writes from a mailbox, and where the answers go. */
export function ReplyDialog({ mapping, onClose }: { mapping: DepartmentMailbox; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const change = useChangeReplies()
  const { values, field, check } = useForm(
    { name: mapping.display_name_override ?? '', address: mapping.reply_to_override ?? '' },
    ({ address }) => ({
      address: address.trim() !== '' && !isEmail(address) && t('signatures.wrongAddress', 'Enter an email address'),
    }),
  )
  const submit = () => {
    if (!check()) return
    const replies = { replyToOverride: values.address.trim(), displayNameOverride: values.name.trim() }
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
          {...field('name')}
          label={t('mailboxes.name', 'Name of the sender')}
          placeholder={mapping.mailbox?.display_name ?? undefined}
        />
        <TextField
          {...field('address')}
          label={t('mailboxes.replyTo', 'Replies go to')}
          help={t('mailboxes.replyToHelp', 'Leave it empty to get them in this mailbox')}
          inputMode="email"
          autoCapitalize="none"
        />
      </div>
    </Dialog>
  )
}
