import { infiniteQueryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { TimelineRow } from './timelineLines'

const pageSize = 50

/** The history of one record, fifty lines at a time. */
export function recordTimelineQuery(kind: string, recordId: string) {
  return infiniteQueryOptions({
    queryKey: ['crm-activities', 'timeline', recordId],
    queryFn: async ({ pageParam: last, signal }) => {
      const before = last && { p_before: last.happened_at, p_before_id: last.id }
      const page = { p_kind: kind, p_record_id: recordId, p_limit: pageSize, ...before }
      const { data } = await backendClient.rpc('record_timeline', page).abortSignal(signal).throwOnError()
      return data
    },
    initialPageParam: undefined as TimelineRow | undefined,
    getNextPageParam: (rows) => (rows.length === pageSize ? rows.at(-1) : undefined),
  })
}
