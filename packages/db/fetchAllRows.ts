import { normalizeBackendError } from './backendError'

type Answer<Row> = { data: Row[] | null; error: unknown }
type PagedQuery<Row> = { range: (from: number, to: number) => PromiseLike<Answer<Row>> }

/** As many as the backend answers at once. */
const pageSize = 1000

/**
 * Every row of a query, page after page: `fetchAllRows(() => backendClient.from('bills').select('id').order('id'))`.
 * Give it an order that tells all rows apart, or rows may come twice.
 */
export async function fetchAllRows<Row>(
  buildQuery: () => PagedQuery<Row>,
  { maxRows = Infinity }: { maxRows?: number } = {},
): Promise<Row[]> {
  const rows: Row[] = []
  while (rows.length < maxRows) {
    const size = Math.min(pageSize, maxRows - rows.length)
    const { data, error } = await buildQuery().range(rows.length, rows.length + size - 1)
    if (error) throw normalizeBackendError(error)
    rows.push(...(data ?? []))
    if ((data?.length ?? 0) < size) break
  }
  return rows
}
