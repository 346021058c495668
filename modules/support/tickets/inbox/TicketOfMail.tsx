import { Link2, Ticket, Unlink } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { customerOf, type Customer } from '~/modules/mail/services/customerOf'
import { useOpenMail } from '~/modules/mail/services/useOpenMail'
import { ticketAddress } from '~/shared/tickets/ticket'
import { TicketStatusBadge } from '~/modules/support/tickets/TicketMarks'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { findOpenTickets } from './supportInbox'
import { useMailTicket } from './useMailTicket'

/** Beside a mail of customers: the ticket in which its conversation goes on, or the ways to one. */
export function TicketOfMail({ recordId }: PartProps) {
  const { t } = useTranslation('support')
  const { canEdit } = useTicketRights()
  const { conversation, mailbox } = useOpenMail(recordId)
  const customer = conversation && customerOf(conversation)
  const ticket = conversation?.mail_threads?.ticket
  if (!customer || (!ticket && !(canEdit && customer.hasWritten && mailbox?.serves_support))) return null
  return (
    <SideCard title={t('mail.title', 'Ticket')}>
      {ticket ? (
        <div className="mt-1 flex items-start gap-1 text-sm">
          <Link
            to={ticketAddress(ticket.id)}
            className="-ms-2 min-w-0 flex-1 rounded-sm px-2 py-1 pointer-coarse:py-2.5 hover:bg-hover"
          >
            <span className="block truncate-name font-medium">{ticket.subject}</span>
            <span className="mt-0.5 flex items-center gap-2 text-xs text-muted-foreground">
              {ticket.ticket_number}
              <TicketStatusBadge status={ticket.status} />
            </span>
          </Link>
          {canEdit && <TakeAway messageId={customer.messageId} />}
        </div>
      ) : (
        <WaysToTicket customer={customer} />
      )}
    </SideCard>
  )
}

function TakeAway({ messageId }: { messageId: string }) {
  const { t } = useTranslation('support')
  const { unlink } = useMailTicket(messageId)
  return (
    <IconButton
      icon={Unlink}
      size="sm"
      label={t('mail.unlink', 'Remove the link')}
      loading={unlink.isPending}
      onClick={() => unlink.mutate()}
    />
  )
}

function WaysToTicket({ customer: { messageId, email } }: { customer: Customer }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const { createTicketFromMail, link } = useMailTicket(messageId)
  const [isLinking, setLinking] = useState(false)
  if (isLinking) {
    return (
      <div className="mt-2 grid gap-2">
        <RecordPicker
          label={t('inbox.whichTicket', 'To which ticket?')}
          find={(words, signal) => findOpenTickets(workspaceId, email, words, signal)}
          value={null}
          onChange={(ticket) => ticket && link.mutate(ticket.value)}
        />
        <Button size="sm" variant="ghost" onClick={() => setLinking(false)}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </div>
    )
  }
  return (
    <div className="mt-2 flex flex-wrap gap-2">
      <Button
        size="sm"
        icon={Ticket}
        loading={createTicketFromMail.isPending}
        onClick={() => createTicketFromMail.mutate()}
      >
        {t('inbox.makeTicket', 'Make a ticket')}
      </Button>
      <Button size="sm" icon={Link2} onClick={() => setLinking(true)}>
        {t('inbox.addToTicket', 'Add to ticket')}
      </Button>
    </div>
  )
}
