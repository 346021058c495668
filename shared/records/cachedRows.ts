import type { QueryClient } from '@tanstack/react-query'
import type { Change } from './recordKind'

type Values = Record<string, unknown>
type Row = Values & { id: string }

/** Dates and other instances stay whole. */
const isPlain = (value: unknown): value is Values => Object.prototype.toString.call(value) === '[object Object]'
const isRow = (value: unknown): value is Row => isPlain(value) && typeof value.id === 'string'

/** Changes the rows in whatever form a list has: an array, a page with `data`, the columns of a board, one record. */
function changeRows(cached: unknown, change: (row: Row) => Row): unknown {
  if (isRow(cached)) return change(cached)
  if (Array.isArray(cached)) return cached.map((item) => changeRows(item, change))
  if (!isPlain(cached)) return cached
  return Object.fromEntries(Object.entries(cached).map(([key, value]) => [key, changeRows(value, change)]))
}

/** A record with new values. Of the workspace's own fields only those change that are named. */
export function withValues<Kept extends Values>(row: Kept, values: Values): Kept {
  const own = isPlain(values.custom_fields) && {
    custom_fields: { ...(isPlain(row.custom_fields) && row.custom_fields), ...values.custom_fields },
  }
  return { ...row, ...values, ...own }
}

const within = (lists: string[]) => ({
  predicate: ({ queryKey }: { queryKey: readonly unknown[] }) => lists.includes(String(queryKey[0])),
})

async function heldLists(queryClient: QueryClient, lists: string[]) {
  const filters = within(lists)
  // The answers of reads that are under way would bring the old values back.
  await queryClient.cancelQueries(filters)
  const held = queryClient.getQueriesData(filters).filter(([, data]) => data !== undefined)
  const putBack = () => held.forEach(([queryKey, data]) => queryClient.setQueryData(queryKey, data))
  return { held, putBack }
}

/** Records as they stand in the cached lists, with all that any of these knows of them. */
export function seenRecords(queryClient: QueryClient, lists: string[], ids: string[]): Map<string, Values> {
  const seen = new Map<string, Values>()
  const look = (row: Row) => {
    if (ids.includes(row.id)) seen.set(row.id, { ...row, ...seen.get(row.id) })
    return row
  }
  for (const [, data] of queryClient.getQueriesData(within(lists))) changeRows(data, look)
  return seen
}

/** Shows changes in all cached lists before the backend has answered. */
export async function showChanges(
  queryClient: QueryClient,
  lists: string[],
  changes: Change<object>[],
): Promise<() => void> {
  const { held, putBack } = await heldLists(queryClient, lists)
  const byId = new Map(changes.map(({ id, ...values }) => [id, values as Values]))
  const change = (row: Row) => {
    const values = byId.get(row.id)
    return values ? withValues(row, values) : row
  }
  for (const [queryKey, data] of held) queryClient.setQueryData(queryKey, changeRows(data, change))
  return putBack
}

/** Takes records out of all cached lists, and their number out of the counts of pages. */
export async function hideRecords(queryClient: QueryClient, lists: string[], ids: string[]): Promise<() => void> {
  const { held, putBack } = await heldLists(queryClient, lists)
  const without = (cached: unknown): unknown => {
    if (Array.isArray(cached)) return cached.filter((row) => !isRow(row) || !ids.includes(row.id)).map(without)
    if (!isPlain(cached) || isRow(cached)) return cached
    const next: Values = Object.fromEntries(Object.entries(cached).map(([key, value]) => [key, without(value)]))
    if (!Array.isArray(cached.data) || !Array.isArray(next.data) || typeof cached.totalCount !== 'number') return next
    const gone = ids.length === 1 ? 1 : cached.data.length - next.data.length
    return { ...next, totalCount: Math.max(0, cached.totalCount - gone) }
  }
  for (const [queryKey, data] of held) queryClient.setQueryData(queryKey, without(data))
  return putBack
}
