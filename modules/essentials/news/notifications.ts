import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Tier } from '~/shared/catchUp/priority'

type Row = Database['public']['Tables']['notifications']['Row']

export type Notification = Pick<
  Row,
  | 'id'
  | 'type'
  | 'title'
  | 'message'
  | 'priority'
  | 'link'
  | 'related_entity_type'
  | 'related_entity_id'
  | 'workspace_id'
  | 'is_read'
  | 'read_at'
  | 'created_at'
  | 'details'
> & { source: { display_name: string | null; avatar_url: string | null } | null }

export type CustomerModule = 'crm' | 'sales' | 'marketing' | 'support'
export const customerModules: CustomerModule[] = ['crm', 'sales', 'marketing', 'support']

/** The customer modules by the records that they tell of. */
const customerRecords: Record<string, CustomerModule> = {
  contact: 'crm',
  company: 'crm',
  deal: 'crm',
  booking: 'sales',
  proposal: 'sales',
  quote: 'sales',
  order: 'sales',
  campaign: 'marketing',
  segment: 'marketing',
  support_ticket: 'support',
}
export const customerRecordTypes = Object.keys(customerRecords)

export const customerModuleOf = ({ related_entity_type }: Notification): CustomerModule | undefined =>
  customerRecords[related_entity_type ?? '']

/** Messages wait in the chat itself; only a mention is news. */
export const chatMessageTypes = ['chat', 'chat_new', 'dm_message', 'thread_reply']
export const chatMentionTypes = ['chat_mention', 'broadcast_mention']
/** Of these the chat has cards of its own. */
export const chatCardTypes = [...chatMentionTypes, 'chat_reminder']
const mentionTypes = ['mention', ...chatMentionTypes]
const chatTypes = [...chatMessageTypes, ...mentionTypes]

/** Mentions and tickets past their time come first; what is written as urgent counts like them. */
export function tierOf({ type, priority }: Pick<Notification, 'type' | 'priority'>): Tier {
  if (priority === 'urgent' || type === 'ticket_overdue' || mentionTypes.includes(type ?? '')) return 'urgent'
  return priority === 'high' ? 'important' : 'fyi'
}

export type Destination = {
  /** A path of this application, or an address anywhere. */
  to: string
  /** Belongs to the notification's workspace, which may not be the one that is open. */
  isInWorkspace: boolean
}

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')

function calendarAddress(startTime: string, event: string): string {
  const query = new URLSearchParams({ ...(startTime && { date: startTime.slice(0, 10) }), ...(event && { event }) })
  return query.size > 0 ? `/intelligence/calendar?${query}` : '/intelligence/calendar'
}

/** What a notification is about. `addressOf` knows the pages of records. */
export function destinationOf(
  notification: Notification,
  now: Date,
  addressOf: (kind: string, id: string) => string | undefined,
): Destination | undefined {
  const { link, type, related_entity_type: kind, related_entity_id: id } = notification
  const details = jsonObject(notification.details)
  const detail = (name: string) => textOf(details[name])
  const here = (to: string) => ({ to, isInWorkspace: true })
  const isInvitation = type === 'meeting_invite' || type === 'calendar_invite'

  if (link) return here(link)
  if (detail('channel_id') && (kind === 'chat_message' || chatTypes.includes(type ?? ''))) {
    const message = detail('message_id') && `?messageId=${detail('message_id')}&t=${now.getTime()}`
    return here(`/chat/${detail('channel_id')}${message}`)
  }
  if (isInvitation && detail('join_url')) return { to: detail('join_url'), isInWorkspace: false }
  if (isInvitation) return here(calendarAddress(detail('start_time'), detail('event_id')))
  if (kind === 'support_ticket') return here((id && addressOf('ticket', id)) || '/customers/support')
  if (type === 'workspace_migration_completed') return { to: '/settings/migration-history', isInWorkspace: false }
  const address = (kind && id && addressOf(kind, id)) || detail('join_url') || detail('url') || detail('link')
  return address ? here(address) : undefined
}
