import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Switch } from '~/shared/ui/Switch'
import { useMailboxIntegration } from './useMailboxIntegration'

/** Whether the mail of a mailbox becomes tickets by itself. Each page that shows it shows the same. */
export function MailToTickets({ mailboxId, canChange = true }: { mailboxId: string; canChange?: boolean }) {
  const { t } = useTranslation('support')
  const { makesTickets, isLoading, update } = useMailboxIntegration(mailboxId)
  if (isLoading) return null
  return (
    <Switch
      label={t('mailChannel.makes', 'Make a ticket of each new email at once')}
      help={canChange ? undefined : t('mailChannel.askAdmin', 'Administrators can change this')}
      disabled={!canChange || update.isPending}
      value={makesTickets}
      onChange={(auto_create_tickets) => update.mutate({ auto_create_tickets })}
    />
  )
}
