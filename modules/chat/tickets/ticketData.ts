import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { TicketPriority } from '~/shared/tickets/ticket'

/** The newest ticket that was opened from a channel, and how many there are. */
export const linkedTicketQuery = (workspaceId: string, channelId: string) =>
  queryOptions({
    queryKey: ['support-tickets', workspaceId, 'of-chat', channelId],
    queryFn: async () => {
      const { data, count } = await backendClient
        .from('hub_support_tickets')
        .select('id, ticket_number, status, subject', { count: 'exact' })
        .eq('workspace_id', workspaceId)
        .eq('custom_fields->>chat_channel_id', channelId)
        .order('created_at', { ascending: false })
        .limit(1)
        .throwOnError()
      return { ticket: data[0] ?? null, count: count ?? data.length }
    },
    staleTime: 60_000,
  })

export type TicketRequest = {
  id: string
  workspaceId: string
  channelId: string
  rootMessageId: string
  /** Where the message stands, for whoever reads the ticket. */
  address: string
  subject: string
  description: string
  priority: TicketPriority
  assignedTo: string | null
}

/** Opens a ticket about a message, as a colleague who may do that. */
export async function createTicketFromMessage(request: TicketRequest) {
  const { id, workspaceId, subject, description, priority, assignedTo } = request
  const row = { id, workspace_id: workspaceId, subject, description, priority, assigned_to: assignedTo }
  const custom_fields = {
    chat_channel_id: request.channelId,
    chat_message_id: request.rootMessageId,
    page_url: request.address,
  }
  const table = backendClient.from('hub_support_tickets')
  const { data } = await table
    .upsert({ ...row, status: 'new', channel: 'chat', custom_fields }, { ignoreDuplicates: true })
    .select('id, ticket_number')
    .throwOnError()
  // Sent before, and the answer was lost.
  return data[0] ?? (await table.select('id, ticket_number').eq('id', id).single().throwOnError()).data
}
