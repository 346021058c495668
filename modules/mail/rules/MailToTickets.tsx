/*
 * Shows and changes whether new mail in a mailbox makes tickets. The stored setting has three
 * states, null, true and false, which the select shows as following the department, always and
 * never, and turns back into the same three on a change.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { useMailboxIntegration } from './useMailboxIntegration'

/** Whether the mail of a mailbox becomes tickets by itself. */
export function MailToTickets({ mailboxId }: { mailboxId: string }) {
  const { t } = useTranslation('comms')
  const { integration, isLoading, update } = useMailboxIntegration(mailboxId)
  // Nothing is shown until the setting is known; otherwise the choice of the department would
  // appear first and then jump.
  if (isLoading) return null
  // A mailbox without an integration and one whose setting is null both follow the department.
  const wish = integration?.auto_create_tickets ?? null
  return (
    <div className="mt-4 border-t pt-3">
      <Select
        label={t('inboundAutomation.tickets', 'Tickets')}
        options={[
          { value: 'department', label: t('inboundAutomation.department', 'As its department has it') },
          { value: 'always', label: t('inboundAutomation.always', 'Make a ticket of each new mail') },
          { value: 'never', label: t('inboundAutomation.never', 'No tickets of mail here') },
        ]}
        value={wish === null ? 'department' : wish ? 'always' : 'never'}
        disabled={update.isPending}
        onChange={(next) => update.mutate({ auto_create_tickets: next === 'department' ? null : next === 'always' })}
      />
    </div>
  )
}
