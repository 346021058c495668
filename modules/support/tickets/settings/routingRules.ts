import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { ticketChannels } from '~/modules/support/tickets/ticketChannels'
import { text, type Text } from '~/packages/core/text'

export type SourceRoutingRule = Database['public']['Tables']['support_source_routing_rules']['Row']

export const matchFields: { value: string; label: Text }[] = [
  { value: 'subject_keyword', label: text('support:rule.subject', 'Subject') },
  { value: 'source', label: text('support:rule.sender', 'Sender') },
  { value: 'source_domain', label: text('support:rule.domain', 'Domain of the sender') },
  { value: 'channel', label: text('support:rule.channel', 'Channel') },
]
export const matchOperators: { value: string; label: Text }[] = [
  { value: 'contains', label: text('support:rule.contains', 'contains') },
  { value: 'equals', label: text('support:rule.equals', 'is') },
  { value: 'starts_with', label: text('support:rule.startsWith', 'begins with') },
  { value: 'ends_with', label: text('support:rule.endsWith', 'ends with') },
]

/** What is imported goes by no rule. */
export const ruledChannels = Object.entries(ticketChannels).flatMap(([value, label]) =>
  label && value !== 'import' ? { value, label } : [],
)

/** In the order in which they are asked. */
export const routingRulesQuery = (workspaceId: string) =>
  backendQuery<SourceRoutingRule[]>(['support-routing-rules', workspaceId], () =>
    backendClient
      .from('support_source_routing_rules')
      .select()
      .eq('workspace_id', workspaceId)
      .order('created_at')
      .order('id'),
  )
