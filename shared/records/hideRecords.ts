import type { QueryClient, QueryKey } from '@tanstack/react-query'
import type { ListPage } from './listPlace'

type Row = { id: string }

/** The names of the cached lists of a kind of record: by the page, and plain ones. */
export type ListNames = { paged: string; plain: string }

/**
 * Takes records out of the lists on screen before the backend has answered, and gives back what puts them in again.
 * Reads that are under way are stopped, or their answers would bring the records back.
 */
export async function hideRecords(
  queryClient: QueryClient,
  { paged, plain }: ListNames,
  workspaceId: string,
  ids: string[],
): Promise<() => void> {
  const pages: QueryKey = [paged, workspaceId]
  const rows: QueryKey = [plain, workspaceId]
  for (const queryKey of [pages, rows]) await queryClient.cancelQueries({ queryKey })
  const before = [pages, rows].flatMap((queryKey) => queryClient.getQueriesData({ queryKey }))

  const isKept = (row: Row) => !ids.includes(row.id)
  queryClient.setQueriesData<ListPage<Row>>({ queryKey: pages }, (page) => {
    if (!page?.data) return page
    const data = page.data.filter(isKept)
    const gone = ids.length === 1 ? 1 : page.data.length - data.length
    return { ...page, data, totalCount: Math.max(0, page.totalCount - gone) }
  })
  queryClient.setQueriesData<Row[]>({ queryKey: rows }, (list) => (Array.isArray(list) ? list.filter(isKept) : list))
  return () => before.forEach(([queryKey, data]) => queryClient.setQueryData(queryKey, data))
}
