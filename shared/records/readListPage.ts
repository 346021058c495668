import type { ListPage } from './listPlace'
import { type ListState, orderBy } from './recordList'

/** A reading of the backend client, without its order. */
type Reading<Row> = {
  order: (column: string, options?: { ascending?: boolean; nullsFirst?: boolean }) => Reading<Row>
  range: (first: number, last: number) => Reading<Row>
  abortSignal: (signal: AbortSignal) => Reading<Row>
  throwOnError: () => PromiseLike<{ data: Row[] }>
}

/** One page of a list, in the order that the person wants. */
export const readListPage = <Row>(
  found: Reading<Row>,
  { sort, page }: Pick<ListState, 'sort' | 'page'>,
  signal: AbortSignal,
  pageSize = 50,
): Promise<ListPage<Row>> => readSortedPage(found.order(...orderBy(sort)).order('id'), page, signal, pageSize)

/** One page of a list that is in order already. Nobody counts the whole list for it. */
export async function readSortedPage<Row>(
  sorted: Reading<Row>,
  page: number,
  signal: AbortSignal,
  pageSize = 50,
): Promise<ListPage<Row>> {
  const first = page * pageSize
  const { data } = await sorted
    .range(first, first + pageSize - 1)
    .abortSignal(signal)
    .throwOnError()
  const more = data.length === pageSize ? 1 : 0
  return { data, totalCount: first + data.length + more, totalCountIsExact: false }
}
