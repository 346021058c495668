/*
 * Builds the reads behind the request lists, the board, the figures, the details and the types.
 * Table pages, board columns and counts start from one shared base query, so search, filters and
 * the workspace mean the same in each of them. The keys of all request lists begin with
 * "work-requests", so invalidating that prefix reaches every one of them, while details and types
 * have keys of their own.
 */
import { infiniteQueryOptions, keepPreviousData, queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { readListPage } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { requestList, usualStatuses } from './requests'

/**
 * Serves both as the length of a range and as the sign of a full page, so the two cannot drift
 * apart.
 */
const pageSize = 50

const columns =
  'id, workspace_id, updated_at, request_number, title, status, approval_status, priority, requested_by, assigned_to, assigned_reviewer_id, manager_id, requested_at, sla_response_due_at, sla_deadline, type:hub_request_types(name)'

type Asked = Pick<ListState, 'search' | 'filters'>

/**
 * The common start of pages, columns and counts. When counted, the request is a head request: it
 * brings the exact number and no rows.
 */
function listed(workspaceId: string, { search, filters }: Asked, isCounted = false) {
  const found = backendClient
    .from('hub_work_requests')
    .select(columns, isCounted ? { count: 'exact', head: true } : undefined)
    .eq('workspace_id', workspaceId)
    // Those that only repeat an approval stand among the approvals.
    .is('ai_metadata->>approval_id', null)
  // Search words go into an "or" over title and number. That group as a whole is joined with the
  // other conditions by "and", so a search can only narrow the list.
  const words = buildSearchFilter(search, { columns: ['title', 'request_number'] })
  return narrow(words ? found.or(words) : found, conditionsOf(requestList.filters, filters))
}

async function readPage(workspaceId: string, state: ListState, signal: AbortSignal) {
  // The usual statuses stand before the spread, so a status that somebody has chosen replaces them
  // and is not added to them.
  const found = listed(workspaceId, { ...state, filters: { status: usualStatuses, ...state.filters } })
  return readListPage(found, state, signal)
}

export type ListedRequest = Awaited<ReturnType<typeof readPage>>['data'][number]

/**
 * The whole list state is in the key, so each combination of filters and order is cached by
 * itself. Meanwhile the previous rows stay visible until the new ones arrive.
 */
export const requestsPageQuery = (workspaceId: string, state: ListState) =>
  queryOptions({
    queryKey: ['work-requests', workspaceId, 'page', state],
    queryFn: ({ signal }) => readPage(workspaceId, state, signal),
    enabled: workspaceId !== '' && state.view === 'list',
    placeholderData: keepPreviousData,
  })

/** The requests of one status, the newest first, as far as somebody has scrolled. */
export const requestsColumnQuery = (workspaceId: string, status: string, asked: Asked, isShown: boolean) =>
  infiniteQueryOptions({
    queryKey: ['work-requests', workspaceId, 'column', status, asked],
    queryFn: async ({ signal, pageParam }) => {
      // The status of the column comes on top of the filters. Ordering by id as well settles
      // requests asked at the same moment; without it a row could show up on two pages or on none.
      const { data } = await listed(workspaceId, asked)
        .eq('status', status)
        .order('requested_at', { ascending: false })
        .order('id')
        .range(pageParam, pageParam + pageSize - 1)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    initialPageParam: 0,
    // A full last page means there may be more, and the next offset is the number of pages times
    // 50: after two full pages it is 100. A shorter page ends it. With exactly 50 requests one
    // more read comes back empty and ends it then.
    getNextPageParam: (last, pages) => (last.length === pageSize ? pages.length * pageSize : undefined),
    enabled: workspaceId !== '' && isShown,
    placeholderData: keepPreviousData,
  })

/** How many requests are open, and of these how many are late or wait for an approval, as the board is narrowed. */
export const requestFiguresQuery = (workspaceId: string, { search, filters }: Asked) =>
  queryOptions({
    queryKey: ['work-requests', workspaceId, 'figures', { search, filters }],
    queryFn: async ({ signal }) => {
      // Each figure brings its own statuses, so the chosen one is left out; otherwise a board
      // narrowed to completed would count nothing as open.
      const { status: _, ...others } = filters
      const count = async (which: string) => {
        const found = listed(workspaceId, { search, filters: others }, true).or(which)
        return (await found.abortSignal(signal).throwOnError()).count ?? 0
      }
      // Taken at each fetch and kept out of the key, since a time in the key would make a new
      // query on every render.
      const now = new Date().toISOString()
      const waits = 'and(status.eq.new,approval_status.eq.pending)'
      // The time for a first answer counts until somebody has taken it. Nobody is late while an approval is missing.
      const isFree = 'or(approval_status.is.null,approval_status.neq.pending)'
      // A new request is late by its answer time, an accepted or escalated one by its deadline. A
      // missing time never compares as earlier, so such a request is not counted.
      const late = `and(status.eq.new,sla_response_due_at.lt.${now},${isFree}),and(status.in.(accepted,escalated),sla_deadline.lt.${now})`
      // The three counts run side by side, and if one fails the whole query fails. The late and
      // the waiting ones are also part of the open ones, so the figures do not add up to a total.
      const [open, overdue, waiting] = await Promise.all([
        count('status.in.(new,accepted,escalated)'),
        count(late),
        count(waits),
      ])
      return { open, overdue, waiting }
    },
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

/** Everything about one request, in one read. */
export const requestDetailsQuery = (id: string) =>
  queryOptions({
    queryKey: ['request-details', id],
    // Updates come oldest first and fields in their display order. An id that finds no row gives
    // null and not an error, so whoever uses this has to expect null.
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_work_requests')
        .select(
          `*, type:hub_request_types(name, fields:hub_request_type_fields(field_name, field_label, field_type, options_json, is_required)),
          updates:work_request_updates(id, update_type, message, attachments, new_status, created_by, created_at),
          links:hub_request_escalation_links(linked_entity_id, linked_entity_type)`,
        )
        .eq('id', id)
        .order('created_at', { referencedTable: 'updates' })
        .order('display_order', { referencedTable: 'type.fields' })
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
  })

export type RequestDetails = AnswerOf<typeof requestDetailsQuery>

/**
 * Types count as fresh for a minute, so screens that open within that time share one read.
 */
export const requestTypesQuery = (workspaceId: string) =>
  backendQuery(
    ['request-types', workspaceId],
    () =>
      backendClient
        .from('hub_request_types')
        .select('*, fields:hub_request_type_fields(field_name, field_label, field_type, options_json, is_required)')
        .eq('workspace_id', workspaceId)
        .order('name')
        .order('display_order', { referencedTable: 'fields' }),
    { staleTime: 60_000 },
  )

export type RequestType = AnswerOf<typeof requestTypesQuery>[number]

/** What somebody has asked for and is not done yet, the newest first. */
export const ownOpenRequestsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['work-requests', workspaceId, 'own', userId], () =>
    backendClient
      .from('hub_work_requests')
      .select('id, title, request_number, status, requested_at, type:hub_request_types(name)')
      .eq('workspace_id', workspaceId)
      .eq('requested_by', userId)
      .in('status', ['new', 'accepted', 'escalated'])
      .is('ai_metadata->>approval_id', null)
      .order('requested_at', { ascending: false }),
  )
