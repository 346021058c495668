import { infiniteQueryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { HistoryEntry } from './history'
import type { TimelineRow } from './timelineLines'

/** Adds lines in the signed-in person's name. One that is lost never undoes what it tells of. */
export async function insertHistory(workspaceId: string, ...entries: HistoryEntry[]): Promise<void> {
  if (entries.length === 0) return
  const rows = entries.map((entry) => ({ ...entry, id: crypto.randomUUID(), workspace_id: workspaceId }))
  await backendClient.from('hub_business_timeline').insert(rows)
}

const pageSize = 50

/** The history of one record, fifty lines at a time. */
export function recordTimelineQuery(recordId: string) {
  return infiniteQueryOptions({
    queryKey: ['crm-activities', 'timeline', recordId],
    queryFn: async ({ pageParam: last, signal }) => {
      const before = last && { p_before: last.happened_at, p_before_id: last.id }
      const page = { p_record_id: recordId, p_limit: pageSize, ...before }
      const { data } = await backendClient.rpc('record_timeline', page).abortSignal(signal).throwOnError()
      return data
    },
    initialPageParam: undefined as TimelineRow | undefined,
    getNextPageParam: (rows) => (rows.length === pageSize ? rows.at(-1) : undefined),
  })
}
