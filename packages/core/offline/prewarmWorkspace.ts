import type { QueryClient } from '@tanstack/react-query'
import type { OfflineSource } from './offlineSource'
import { type OfflineFetcher, type PrefetchResult, runOfflinePrefetch } from './runOfflinePrefetch'

type Options = {
  sources: OfflineSource[]
  queryClient: QueryClient
  tenantId: string
  /** Load the code of the pages that show the sources. */
  screens: (() => Promise<unknown>)[]
  fetchLocales?: () => Promise<unknown>
  force?: boolean
  onProgress?: (done: number, total: number, id: string) => void
}

/** Downloads what the pages of a workspace read, so that they open without a connection. */
export async function prewarmWorkspace({ sources, screens, tenantId, ...options }: Options): Promise<PrefetchResult> {
  const { queryClient } = options
  const fetchers = await Promise.all(
    sources.map(async ({ id, open }): Promise<OfflineFetcher> => {
      return { id, snapshotId: `${id}:${tenantId}`, ...(await open(queryClient, tenantId)) }
    }),
  )
  const pages = { id: 'pages', fetch: () => Promise.all(screens.map((load) => load())) }
  return runOfflinePrefetch({ ...options, fetchers: [...fetchers, pages] })
}
