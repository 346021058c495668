/*
 * Reads runs from `operation_progress`, as a list and singly, and stops them. Both queries are
 * keyed under `operation-progress`, so one invalidation of that prefix reaches both.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { isRunning } from './operations'

/**
 * For a single run only. The list leaves out errors, log and result, which keeps its frequent
 * answers small.
 */
const columns =
  'id, kind, subject, operation, status, total, processed, succeeded, failed, skipped, errors, log, result, started_at, completed_at, updated_at'

/** The latest runs of the console. Whoever looks sees those of others, too. */
export const operationsQuery = queryOptions({
  ...backendQuery(['operation-progress'], () =>
    backendClient
      .from('operation_progress')
      .select('id, kind, subject, operation, status, total, processed, wishes, started_at, completed_at, updated_at')
      .order('started_at', { ascending: false })
      .limit(60),
  ),
  // Every 1.5 seconds while something runs, else every 10, so runs begun elsewhere still turn up.
  refetchInterval: ({ state }) => (state.data?.some((run) => isRunning(run, Date.now())) ? 1500 : 10_000),
})
export type ListedOperation = NonNullable<AnswerOf<() => typeof operationsQuery>>[number]

/** The newest run of a kind, with all that it has written down. */
export const lastOperationQuery = (kind: string, subject = '') =>
  queryOptions({
    queryKey: ['operation-progress', kind, subject],
    // `throwOnError` makes a database error fail the query. Without a row the answer is null,
    // because a query may not resolve to undefined.
    queryFn: async ({ signal }) => {
      const runs = backendClient.from('operation_progress').select(columns).eq('kind', kind).eq('subject', subject)
      const newest = runs.order('started_at', { ascending: false }).limit(1)
      return (await newest.abortSignal(signal).throwOnError()).data[0] ?? null
    },
    // Polling ends with the run, or once it has been silent too long.
    refetchInterval: ({ state }) => (state.data && isRunning(state.data, Date.now()) ? 1500 : false),
  })
export type Operation = AnswerOf<typeof lastOperationQuery>

export const stopOperation = async (id: string): Promise<void> => {
  await backendClient.rpc('stop_operation', { p_id: id }).throwOnError()
}
