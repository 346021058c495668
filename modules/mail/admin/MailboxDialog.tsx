/*
 * Changes the display name and storage limit of one mailbox, and offers to switch it on or off.
 * Saving sends both fields to the change_mailbox mutation and closes on success; a failure keeps
 * the dialog open with its reason. The switch is separate: it calls onToggle straight away and
 * leaves typed but unsaved values to the caller's handling of the dialog.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Problem } from '~/shared/ui/Problem'
import { TextField } from '~/shared/ui/TextField'
import type { Account } from './AccountsPage'
import { StoredMail } from './StoredMail'
import { useMailAdmin } from './useMailAdmin'

type Props = { mailbox: Account; onClose: () => void; onToggle: () => void }

/** The name and the room of a mailbox. Its address stays: others know it. */
export function MailboxDialog({ mailbox, onClose, onToggle }: Props) {
  const { t } = useTranslation('mailAdmin')
  const { email_address, display_name, quota_mb, justification, is_active } = mailbox
  // A missing name becomes '' because a text field needs a string, while the limit may stay null.
  // No checks are passed, since both fields may be left empty.
  const form = useForm({ displayName: display_name ?? '', quotaMb: quota_mb })
  const change = useMailAdmin('change_mailbox')
  // Empty input is sent as null, not as '' or 0: a name of three spaces becomes null, and so does
  // a cleared limit, which means no limit. A limit of 500 goes through as 500.
  const save = () =>
    change.mutate(
      {
        change: {
          mailboxId: mailbox.id,
          displayName: form.values.displayName.trim() || null,
          quotaMb: form.values.quotaMb || null,
        },
      },
      { onSuccess: onClose },
    )
  // The storage bar reads the mailbox that was passed in, not the form, so typing another limit
  // does not move it.
  return (
    <Dialog
      title={email_address}
      text={justification ?? undefined}
      onClose={onClose}
      action={{ label: t('common:save', 'Save'), onClick: save, loading: change.isPending }}
      footer={
        <Button onClick={onToggle}>
          {is_active ? t('accounts.off', 'Switch off') : t('accounts.on', 'Switch on')}
        </Button>
      }
    >
      <div className="grid gap-4">
        <TextField
          {...form.field('displayName')}
          label={t('comms:displayName', 'Name')}
          help={t('comms:displayNameHelp', 'Shown next to the address in email from here')}
        />
        <NumberField
          {...form.field('quotaMb')}
          label={t('comms:quota', 'Storage limit')}
          help={t('comms:quotaHelp', 'Leave it empty for no limit')}
          unit="MB"
          min={1}
          decimals={0}
        />
        <StoredMail mailbox={mailbox} />
        {change.error && <Problem>{reasonOf(change.error)}</Problem>}
      </div>
    </Dialog>
  )
}
