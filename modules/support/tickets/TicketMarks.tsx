import { ChevronsUp, ChevronUp, Equal, Minus, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  isSolved,
  knownStatus,
  ticketPriorities,
  ticketStatuses,
  type SupportTicket,
  type TicketPriority,
} from '~/shared/tickets/ticket'
import { StateBadge } from '~/shared/records/states'
import { Tag } from '~/shared/ui/Tag'
import { toneClasses } from '~/shared/ui/tones'
import { useNow } from '~/shared/ui/useNow'
import { writeMoment } from '~/shared/ui/times'
import { isAutomatedErrorTicket } from './automatedErrors'
import { writeSpan } from './ticketTime'

export const TicketStatusBadge = ({ status }: { status: string }) => (
  <StateBadge states={ticketStatuses} state={knownStatus(status)} stored={status} />
)

const icons: Record<TicketPriority, LucideIcon> = { urgent: ChevronsUp, high: ChevronUp, medium: Equal, low: Minus }
export const priorityOf = (stored: string | null): TicketPriority =>
  stored === 'urgent' || stored === 'high' || stored === 'low' ? stored : 'medium'

/** How much it matters, as a sign before the subject. */
export function PriorityMark({ priority }: { priority: string | null }) {
  const { t } = useTranslation()
  const known = priorityOf(priority)
  const { label, tone } = ticketPriorities[known]
  const Icon = icons[known]
  const name = t(label.key, label.english)
  return (
    <span title={name} className={tone === 'neutral' ? 'text-subtle-foreground' : toneClasses[tone].text}>
      <Icon size={16} aria-label={name} />
    </span>
  )
}

/** By how much a ticket is past its time; 0 where it is not. */
function useLateBy(dueAt: string | null): number {
  const late = useNow().getTime() - Date.parse(dueAt ?? '')
  return late > 0 ? late : 0
}

type Waiting = Pick<SupportTicket, 'due_at' | 'created_at' | 'status'>

/** "2 days late" where the customer has waited too long, else how long they have waited, or had to until it was solved. */
export function WaitingTime({ ticket }: { ticket: Waiting & Pick<SupportTicket, 'resolved_at'> }) {
  const late = useLateBy(ticket.due_at)
  const until = isSolved(ticket) ? ticket.resolved_at : null
  return late > 0 ? <Lateness by={late} /> : <TicketAge since={ticket.created_at} until={until} />
}

/** What is to be known first: that it is late, else its status where that says more than that it is open. */
export function LateOrStatus({ ticket }: { ticket: Waiting }) {
  const late = useLateBy(ticket.due_at)
  if (late > 0) return <Lateness by={late} />
  return ticket.status !== 'new' && ticket.status !== 'open' && <TicketStatusBadge status={ticket.status} />
}

function Lateness({ by }: { by: number }) {
  const { t, i18n } = useTranslation('support')
  return (
    <span className="tnum text-red-text">{t('lateBy', '{{time}} late', { time: writeSpan(by, i18n.language) })}</span>
  )
}

/** Since when the customer waits. */
export function TicketAge({ since, until }: { since: string; until?: string | null }) {
  const { i18n } = useTranslation()
  const now = useNow()
  const age = (until ? Date.parse(until) : now.getTime()) - Date.parse(since)
  return (
    <time dateTime={since} title={writeMoment(since, i18n.language)} className="tnum">
      {writeSpan(age, i18n.language)}
    </time>
  )
}

/** Marks what the product reported by itself. */
export function ErrorMark({ ticket }: { ticket: Pick<SupportTicket, 'subject' | 'category' | 'custom_fields'> }) {
  const { t } = useTranslation('support')
  return isAutomatedErrorTicket(ticket) && <Tag color="orange">{t('automatedError', 'Automatic report')}</Tag>
}
