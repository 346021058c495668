import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { ofCustomers, productChannel } from '~/shared/feedback/productReports'
import { literal } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { readListPage } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { dateRangeForPreset } from './datePresets'
import { tabOf, type TicketTab } from './ticketList'

export const pageSize = 50
const solved = '(resolved,closed)'

const listed =
  'id, ticket_number, subject, status, priority, category, channel, assigned_to, customer_name, customer_email, created_at, due_at, first_response_at, resolved_at, support_pipeline_id, support_pipeline_stage_id, custom_fields, contact:hub_contacts(id, first_name, last_name, email, avatar_url), company:hub_companies(id, name, logo_url), group:ticket_groups(ticket_count, escalated_priority, is_workspace_warning)'

export type TicketReader = { workspaceId: string; userId: string }
export type TicketWish = Pick<ListState, 'search' | 'filters'>

/** The tickets of customers that a list or a column shows. */
function wantedTickets({ workspaceId }: TicketReader, { search, filters }: TicketWish, count?: 'exact') {
  let found = backendClient.from('hub_support_tickets').select(listed, { count }).eq('workspace_id', workspaceId)
  const isOfProduct = tabOf(filters.tab?.[0]) === 'product'
  found = isOfProduct ? found.eq('channel', productChannel) : found.or(ofCustomers)
  if (isOfProduct && filters.feature) found = found.in('custom_fields->>feature', filters.feature)
  if (isOfProduct && filters.workspace) found = found.in('custom_fields->>reporter_workspace_id', filters.workspace)
  const { status: [status] = [], priority: [priority] = [], assignee, date: [date = ''] = [] } = filters
  if (status) found = found.eq('status', status)
  if (priority) found = found.eq('priority', priority)
  if (assignee) found = found.in('assigned_to', assignee)
  const { after, before } = dateRangeForPreset(date)
  if (after) found = found.gte('created_at', after)
  if (before) found = found.lt('created_at', before)
  // The whole text as it was typed, signs included.
  if (search) found = found.ilike('search_text', `%${literal(search.toLowerCase())}%`)
  return found
}
type Wanted = ReturnType<typeof wantedTickets>

const narrowed: Record<TicketTab, (found: Wanted, userId: string) => Wanted> = {
  mine: (found, userId) => found.eq('assigned_to', userId),
  unassigned: (found) => found.is('assigned_to', null),
  overdue: (found) => found.lt('due_at', new Date().toISOString()),
  open: (found) => found,
  resolved: (found) => found.in('status', ['resolved', 'closed']),
  product: (found) => found,
}
/** These show what is open, unless another status is asked for. */
const openTabs: TicketTab[] = ['mine', 'unassigned', 'open']

const ticketPages = 'support-tickets-paginated'

async function readPage(reader: TicketReader, { page, sort, ...wish }: ListState, signal: AbortSignal) {
  const tab = tabOf(wish.filters.tab?.[0])
  const found = narrowed[tab](wantedTickets(reader, wish), reader.userId)
  const isOpenOnly = openTabs.includes(tab) && !wish.filters.status
  const wanted = isOpenOnly ? found.not('status', 'in', solved) : found
  return readListPage(rememberShown([ticketPages], wanted), { sort, page }, signal)
}
export type ListedTicket = Awaited<ReturnType<typeof readPage>>['data'][number]

export function ticketsPageQuery(reader: TicketReader, { search, filters, sort, page, view }: ListState) {
  return queryOptions({
    queryKey: [ticketPages, reader.workspaceId, reader.userId, { search, filters, sort, page }],
    queryFn: ({ signal }): Promise<ListPage<ListedTicket>> =>
      readPage(reader, { search, filters, sort, page, view }, signal),
    enabled: reader.workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

/** A column of the board: a status, or a stage of a pipeline. */
export type ColumnPlace = { status: string } | { stage: string }

export async function readColumn(
  reader: TicketReader,
  wish: TicketWish,
  place: ColumnPlace,
  first: number,
  signal?: AbortSignal,
) {
  let found = rememberShown(['support-tickets-column'], wantedTickets(reader, wish, 'exact'))
  found = 'stage' in place ? found.eq('support_pipeline_stage_id', place.stage) : found.eq('status', place.status)
  if (signal) found = found.abortSignal(signal)
  const { data, count } = await found
    .order('created_at', { ascending: false })
    .order('id')
    .range(first, first + pageSize - 1)
    .throwOnError()
  return { tickets: data, count: count ?? 0 }
}
