import { CheckCheck, CircleCheck, CircleDot, CirclePause, Hourglass, Inbox, LoaderCircle } from 'lucide-react'
import type { Database } from '~/packages/db/database.types'
import { text, type Text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'
import type { Tone } from '~/shared/ui/tones'

/** What a customer asks, as a row of `hub_support_tickets`. */
export type SupportTicket = Database['public']['Tables']['hub_support_tickets']['Row']

export const ticketsAddress = '/customers/support'
export const ticketAddress = (id: string) => `${ticketsAddress}/${id}`

export type TicketStatus = 'new' | 'open' | 'in_progress' | 'pending' | 'on_hold' | 'resolved' | 'closed'

export const ticketStatuses: States<TicketStatus> = {
  new: { label: text('support:status.new', 'New'), icon: Inbox, tone: 'blue' },
  open: { label: text('support:status.open', 'Open'), icon: CircleDot, tone: 'blue' },
  in_progress: { label: text('support:status.inProgress', 'In progress'), icon: LoaderCircle, tone: 'blue' },
  pending: { label: text('support:status.pending', 'Pending'), icon: Hourglass, tone: 'amber' },
  on_hold: { label: text('support:status.onHold', 'On hold'), icon: CirclePause, tone: 'neutral' },
  resolved: { label: text('support:status.resolved', 'Resolved'), icon: CircleCheck, tone: 'green' },
  closed: { label: text('support:status.closed', 'Closed'), icon: CheckCheck, tone: 'neutral' },
}
export const statusNames = Object.keys(ticketStatuses) as TicketStatus[]
export const knownStatus = (status: string) => statusNames.find((known) => known === status)

export const isSolved = ({ status }: Pick<SupportTicket, 'status'>) => status === 'resolved' || status === 'closed'

export type TicketPriority = 'urgent' | 'high' | 'medium' | 'low'

export const ticketPriorities: Record<TicketPriority, { label: Text; tone: Tone }> = {
  urgent: { label: text('support:priority.urgent', 'Urgent'), tone: 'red' },
  high: { label: text('support:priority.high', 'High'), tone: 'orange' },
  medium: { label: text('support:priority.medium', 'Medium'), tone: 'neutral' },
  low: { label: text('support:priority.low', 'Low'), tone: 'neutral' },
}
export const priorityNames = Object.keys(ticketPriorities) as TicketPriority[]

/** The cached lists that show tickets. Boards are kept right by each change. */
export const ticketQueries = [
  'support-tickets',
  'support-tickets-paginated',
  'support-ticket-detail',
  'vip-open-tickets',
  'home-tickets',
  'home-facts',
]
export const ticketCountQueries = ['workspace-stats', 'support-analytics', 'contact-open-tickets']
export const ticketBoardQueries = ['support-tickets-column']
