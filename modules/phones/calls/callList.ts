/*
 * Describes the list of calls for the shared record screens and defines the queries for a page of
 * calls, a single call and the counts. The chosen filter passes through `kindOf` to the database
 * function, which does the filtering and the search.
 */
import { queryOptions } from '@tanstack/react-query'
import { callColumns, readCall } from '~/modules/phones/services/calls/calls'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState, RecordList } from '~/shared/records/recordList'

/**
 * The type and the names below build on this tuple, so a kind added here does not compile until it
 * has a name.
 */
export const callKinds = ['all', 'missed', 'voicemail', 'callback'] as const
export type CallKind = (typeof callKinds)[number]

export const callKindNames: Record<CallKind, Text> = {
  all: text('calls:kind.all', 'All'),
  missed: text('calls:missed', 'Missed'),
  voicemail: text('calls:voicemail', 'Voicemail'),
  callback: text('calls:kind.callback', 'To call back'),
}

export const callList: RecordList = {
  id: 'calls',
  name: text('calls:title', 'Calls'),
  href: '/customers/calls',
  sort: '-created_at',
  beside: 'call',
  filters: [{ id: 'kind', kind: 'choice', label: text('calls:kind.label', 'Kind') }],
}

/**
 * Only the first chosen value counts. An unknown or absent one gives 'all', so the database
 * function gets no kind outside the tuple.
 */
export const kindOf = ({ filters }: ListState): CallKind =>
  callKinds.find((kind) => kind === filters.kind?.[0]) ?? 'all'

export const callsPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('calls-list', workspaceId, state, () =>
    inOrder(
      backendClient
        .rpc(
          'filter_calls',
          { p_workspace_id: workspaceId, p_kind: kindOf(state), p_search: state.search },
          { get: true },
        )
        .select(callColumns),
      state.sort,
    ),
  )

/**
 * The key starts with 'calls-list', so invalidating that prefix refreshes single calls too.
 */
export const callQuery = (id: string | null) =>
  queryOptions({
    queryKey: ['calls-list', 'one', id ?? ''],
    // The `!` holds because `enabled` keeps the query from running without an id.
    queryFn: ({ signal }) => readCall(id!, signal),
    enabled: Boolean(id),
  })

export const callCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['call-counts', workspaceId],
    queryFn: async ({ signal }) => {
      const counted = backendClient.rpc('call_counts', { p_workspace_id: workspaceId }, { get: true })
      // A query function may not return undefined, so an empty result becomes null.
      return (await counted.abortSignal(signal).throwOnError()).data[0] ?? null
    },
    enabled: workspaceId !== '',
  })
