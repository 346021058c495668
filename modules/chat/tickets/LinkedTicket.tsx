import { useQuery } from '@tanstack/react-query'
import { LifeBuoy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import { knownStatus, ticketAddress, ticketStatuses } from '~/shared/tickets/ticket'
import { linkedTicketQuery } from './ticketData'

/** How far the ticket is that was opened from a conversation, above it. */
export function LinkedTicket({ channel }: { channel: ChatChannel }) {
  const { t } = useTranslation('chat')
  const { canAccess } = useModuleAccess()
  const { data } = useQuery({
    ...linkedTicketQuery(channel.workspace_id, channel.id),
    enabled: canAccess('support'),
  })
  if (!data?.ticket) return null
  const { id, ticket_number, subject, status } = data.ticket
  const state = ticketStatuses[knownStatus(status) ?? 'new']
  return (
    <Link
      to={ticketAddress(id)}
      className="ring-inset-focus flex h-9 shrink-0 items-center gap-2 border-b bg-background px-4 text-xs hover:bg-hover md:px-6"
    >
      <LifeBuoy size={14} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="tnum font-medium whitespace-nowrap">{ticket_number}</span>
      <span className="min-w-0 flex-1 truncate text-muted-foreground">{subject}</span>
      <StatusBadge status={status} label={t(state.label.key, state.label.english)} variant={state.tone} />
      {data.count > 1 && (
        <span className="tnum text-subtle-foreground">
          {t('createTicket.more', '+{{count}}', { count: data.count - 1 })}
        </span>
      )}
    </Link>
  )
}
