import { keepPreviousData, type QueryKey, useInfiniteQuery } from '@tanstack/react-query'
import { normalizeBackendError } from '~/packages/db/backendError'

type Wish = { from: number; to: number; pageSize: number; signal: AbortSignal }
type Answer<Row> = { data: Row[] | null; count?: number | null; error?: unknown }

type Options<Row> = {
  queryKey: QueryKey
  /** `({ from, to }) => query.range(from, to)` */
  fetchPage: (wish: Wish) => PromiseLike<Answer<Row>>
  pageSize?: number
  enabled?: boolean
  staleTime?: number
  refetchInterval?: number
}

/** A long list that grows as somebody reads on. */
export function usePagedList<Row>({ queryKey, fetchPage, pageSize = 50, ...options }: Options<Row>) {
  const query = useInfiniteQuery({
    ...options,
    queryKey,
    queryFn: async ({ pageParam, signal }) => {
      const from = pageParam * pageSize
      const { data, count, error } = await fetchPage({ from, to: from + pageSize - 1, pageSize, signal })
      if (error) throw normalizeBackendError(error)
      return { rows: data ?? [], count: count ?? null }
    },
    initialPageParam: 0,
    getNextPageParam: ({ rows }, pages) => (rows.length === pageSize ? pages.length : undefined),
    placeholderData: keepPreviousData,
  })
  const { data, isLoading, isFetching, isFetchingNextPage, hasNextPage, error, refetch } = query
  return {
    items: data?.pages.flatMap(({ rows }) => rows) ?? [],
    total: data?.pages[0]?.count ?? null,
    isLoading,
    isFetching,
    isFetchingNextPage,
    hasMore: hasNextPage,
    error,
    loadMore: () => {
      if (hasNextPage && !isFetchingNextPage) void query.fetchNextPage()
    },
    refetch,
  }
}
