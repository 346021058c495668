import type { FetchQueryOptions, QueryClient, QueryKey } from '@tanstack/react-query'

/** What a screen reads, for use without a connection. */
export type OfflineSource = {
  /** Its name in the list of what is downloaded. */
  id: string
  open: (
    queryClient: QueryClient,
    workspaceId: string,
  ) => Promise<{ queryKey: QueryKey; fetch: () => Promise<unknown> }>
}

/** In a feature: `offline: [offlineSource('labels', async (id) => (await import('./labelsData')).labelsQuery(id))]` */
export function offlineSource<Data, Key extends QueryKey>(
  id: string,
  load: (workspaceId: string) => Promise<FetchQueryOptions<Data, Error, Data, Key>>,
): OfflineSource {
  return {
    id,
    async open(queryClient, workspaceId) {
      const query = await load(workspaceId)
      return { queryKey: query.queryKey, fetch: () => queryClient.fetchQuery({ ...query, staleTime: 0 }) }
    },
  }
}
