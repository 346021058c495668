import { queryOptions } from '@tanstack/react-query'
import { ticketsAddress } from '~/shared/tickets/ticket'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'

export const ticketGroupQueries = ['ticket-groups']
export const groupAddress = (id: string) => `${ticketsAddress}/groups/${id}`

export const ticketGroupsQuery = (workspaceId: string) =>
  backendQuery(
    ['ticket-groups', workspaceId, 'list'],
    () => backendClient.rpc('get_ticket_groups_for_workspace', { p_workspace_id: workspaceId }, { get: true }),
    { staleTime: 30_000 },
  )

export type TicketGroup = AnswerOf<typeof ticketGroupsQuery>[number]

/** What concerns many right now. */
export const isWarning = ({ is_workspace_warning, status }: Pick<TicketGroup, 'is_workspace_warning' | 'status'>) =>
  is_workspace_warning && status === 'active'

/** A group with its tickets, the oldest first; null for one that is gone, or of another workspace. */
export const ticketGroupQuery = (workspaceId: string, id: string) =>
  queryOptions({
    queryKey: ['ticket-groups', workspaceId, id],
    queryFn: async ({ signal }) => {
      const group = backendClient
        .from('ticket_groups')
        .select(
          '*, member_tickets:hub_support_tickets(id, ticket_number, subject, status, priority, created_at, customer_name, customer_email, contact:hub_contacts(first_name, last_name, email, avatar_url))',
        )
        .eq('workspace_id', workspaceId)
        .eq('id', id)
        .order('created_at', { referencedTable: 'member_tickets' })
        .order('id', { referencedTable: 'member_tickets' })
      return (await rememberShown(['ticket-groups'], group).abortSignal(signal).maybeSingle().throwOnError()).data
    },
    enabled: workspaceId !== '' && id !== '',
    staleTime: 15_000,
  })

/** Without a threshold that of the workspace decides. */
export const groupTickets = (workspace_id: string, threshold?: number) =>
  callFunction('group-tickets', { workspace_id, threshold })

export async function leaveGroup(workspaceId: string, ticketId: string): Promise<void> {
  const ticket = backendClient.from('hub_support_tickets').update({ ticket_group_id: null })
  await ticket.eq('id', ticketId).eq('workspace_id', workspaceId).select('id').single().throwOnError()
}

export async function resolveGroup(workspaceId: string, id: string): Promise<void> {
  const group = backendClient.from('ticket_groups').update({ status: 'resolved', is_workspace_warning: false })
  await group.eq('id', id).eq('workspace_id', workspaceId).select('id').single().throwOnError()
}
