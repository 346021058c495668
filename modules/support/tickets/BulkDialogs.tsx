import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { QueryView } from '~/shared/ui/QueryView'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { requesterName } from './ticketColumns'
import type { ListedTicket } from './ticketsData'
import { useSelectedTicketRecipients } from './useSelectedTicketRecipients'
import { useSupportTicketMutations } from './useSupportTicketMutations'

type Props = { tickets: ListedTicket[]; onMerged?: () => void; onClose: () => void }

export function AssignTickets({ tickets, onClose }: Props) {
  const { t } = useTranslation('support')
  const people = useWorkspacePeople()
  const { change } = useSupportTicketMutations()
  const [assigned_to, setAssignee] = useState<string | null>(null)
  const count = tickets.length
  return (
    <Dialog
      size="sm"
      title={t('assignMany', {
        defaultValue_one: 'Assign {{count}} ticket',
        defaultValue_other: 'Assign {{count}} tickets',
        count,
      })}
      onClose={onClose}
      action={{
        label: t('assign', 'Assign'),
        onClick: () => {
          const title = t('supportTickets.bulkAssigneeUpdated', {
            defaultValue_one: 'Updated assignee for {{count}} ticket',
            defaultValue_other: 'Updated assignee for {{count}} tickets',
            count,
          })
          change.mutate({ changes: tickets.map(({ id }) => ({ id, assigned_to })), title })
          onClose()
        },
      }}
    >
      <PersonPicker label={t('assignee', 'Assignee')} people={people} value={assigned_to} onChange={setAssignee} />
    </Dialog>
  )
}

/** Says before who gets a mail, and who has no address for one. */
export function ResolveTickets({ tickets, onClose }: Props) {
  const { t } = useTranslation('support')
  const recipients = useSelectedTicketRecipients(tickets.map(({ id }) => id))
  const { change } = useSupportTicketMutations()
  const count = tickets.length
  return (
    <Dialog
      size="sm"
      title={t('resolveMany', {
        defaultValue_one: 'Resolve {{count}} ticket',
        defaultValue_other: 'Resolve {{count}} tickets',
        count,
      })}
      onClose={onClose}
      action={{
        label: t('resolve', 'Resolve'),
        disabled: !recipients.data,
        onClick: () => {
          const title = t('supportTickets.bulkUpdated', {
            defaultValue_one: 'Updated {{count}} ticket',
            defaultValue_other: 'Updated {{count}} tickets',
            count,
          })
          change.mutate({ changes: tickets.map(({ id }) => ({ id, status: 'resolved' })), title })
          onClose()
        },
      }}
    >
      <QueryView query={recipients} size="inline">
        {(found) => {
          const all = [...found.values()]
          const told = all.filter(({ recipient_email }) => recipient_email)
          const others = all.filter(({ recipient_email }) => !recipient_email)
          return (
            <div className="grid gap-4 text-sm">
              {told.length > 0 && (
                <section>
                  <h3 className="font-medium">{t('getMail', 'Get an email saying that it is solved')}</h3>
                  <ul className="mt-1 text-muted-foreground">
                    {[...new Set(told.map(({ recipient_email }) => recipient_email))].map((address) => (
                      <li key={address} className="truncate">
                        <bdi>{address}</bdi>
                      </li>
                    ))}
                  </ul>
                </section>
              )}
              {others.length > 0 && (
                <section>
                  <h3 className="font-medium">{t('noAddress', 'Without an email address')}</h3>
                  <ul className="mt-1 text-muted-foreground">
                    {others.map(({ id, subject }) => (
                      <li key={id} className="truncate">
                        {subject}
                      </li>
                    ))}
                  </ul>
                </section>
              )}
            </div>
          )
        }}
      </QueryView>
    </Dialog>
  )
}

export function MergeTickets({ tickets, onMerged, onClose }: Props) {
  const { t } = useTranslation('support')
  const { merge } = useSupportTicketMutations()
  const oldestFirst = tickets.toSorted((a, b) => a.created_at.localeCompare(b.created_at))
  const [target, setTarget] = useState(oldestFirst[0]?.id ?? '')
  return (
    <Dialog
      size="sm"
      title={t('mergeMany', 'Merge {{count}} tickets', { count: tickets.length })}
      text={
        new Set(tickets.map(requesterName)).size > 1
          ? t(
              'mergeOthersText',
              'They are from different customers. Replies then go only to the customer whose ticket stays. The others hear nothing more.',
            )
          : t('mergeText', 'Their messages move to the ticket that stays. The other tickets are deleted.')
      }
      onClose={onClose}
      action={{
        label: t('merge', 'Merge'),
        loading: merge.isPending,
        onClick: () => {
          const sources = tickets.map(({ id }) => id).filter((id) => id !== target)
          const onSuccess = () => {
            // The one that stays would be deleted with what is chosen next.
            onMerged?.()
            onClose()
          }
          merge.mutate({ target, sources }, { onSuccess })
        },
      }}
    >
      <RadioGroup
        label={t('mergeInto', 'Into')}
        options={oldestFirst.map(({ id, subject, ticket_number }) => ({
          value: id,
          label: `${ticket_number} ${subject}`,
        }))}
        value={target}
        onChange={setTarget}
      />
    </Dialog>
  )
}
