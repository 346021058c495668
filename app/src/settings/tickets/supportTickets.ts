import { Bug, CircleQuestionMark, Lightbulb, LifeBuoy, TriangleAlert, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Tone } from '~/shared/ui/tones'

export type TicketAttachment = { filename: string; size: number; storage_key: string; bucket: string }

export type MySupportTicket = {
  id: string
  subject: string
  description: string
  status: string
  priority: string
  ticket_number: string
  created_at: string
  updated_at: string
  resolved_at: string
  resolution_notes: string
  type: string
  /** What it is about in money, such as a refund. */
  amount: { cents: unknown; currency: string }
  attachments: TicketAttachment[]
  /** What was answered, from old to new. */
  answers: { id: string; text: string; created_at: string }[]
}

type Row = Omit<MySupportTicket, 'type' | 'amount' | 'attachments' | 'answers' | 'resolution_notes' | Nullable> &
  Record<Nullable | 'category', string | null> & {
    custom_fields: Json
    attachments: Json
    events: { id: string; payload: Json; created_at: string }[]
  }
type Nullable = 'description' | 'priority' | 'ticket_number' | 'resolved_at'

function attachmentOf(value: Json | undefined): TicketAttachment[] {
  const { filename, size, storage_key, bucket } = jsonObject(value ?? null)
  if (typeof storage_key !== 'string' || typeof bucket !== 'string') return []
  return [{ filename: jsonText(filename) || storage_key, size: Number(size) || 0, storage_key, bucket }]
}

export function supportTicketOf({ category, custom_fields, attachments, events, ...row }: Row): MySupportTicket {
  const more = jsonObject(custom_fields)
  return {
    ...row,
    description: row.description ?? '',
    status: row.status || 'new',
    priority: row.priority ?? 'medium',
    ticket_number: row.ticket_number ?? '',
    resolved_at: row.resolved_at ?? '',
    resolution_notes: jsonText(more.resolution_notes),
    type: jsonText(more.feedback_type) || category || 'support',
    amount: { cents: more.amount_cents, currency: jsonText(more.currency) },
    attachments: Array.isArray(attachments) ? attachments.flatMap(attachmentOf) : [],
    answers: events.map(({ id, payload, created_at }) => ({
      id,
      created_at,
      text: jsonText(jsonObject(payload).body_text),
    })),
  }
}

export const isSolved = ({ status }: Pick<MySupportTicket, 'status'>) => status === 'resolved' || status === 'closed'

export type TicketType = { label: Text; icon: LucideIcon; tone: Tone }

export const ticketTypes: Record<string, TicketType> = {
  bug: { label: text('common:i18n.ticketType.bug', 'Problem'), icon: Bug, tone: 'red' },
  idea: { label: text('common:i18n.ticketType.idea', 'Idea'), icon: Lightbulb, tone: 'amber' },
  feature_request: { label: text('common:i18n.ticketType.feature_request', 'Idea'), icon: Lightbulb, tone: 'amber' },
  question: { label: text('common:i18n.ticketType.question', 'Question'), icon: CircleQuestionMark, tone: 'blue' },
  support: { label: text('common:i18n.ticketType.support', 'Request'), icon: LifeBuoy, tone: 'blue' },
  automated_error: {
    label: text('common:i18n.ticketType.automated_error', 'Automatic report'),
    icon: TriangleAlert,
    tone: 'neutral',
  },
}
