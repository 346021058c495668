import type { QueryClient, QueryKey } from '@tanstack/react-query'
import { errorMessageOf } from '~/packages/db/backendError'
import { localText } from '~/packages/db/textStore'
import { onlineMonitor } from './onlineMonitor'
import { writeSnapshot } from './snapshots'

export type OfflineFetcher = {
  id: string
  fetch: () => Promise<unknown>
  /** Where pages look for the data. */
  queryKey?: QueryKey
  /** A name, a colon and the workspace. */
  snapshotId?: string
  maxAge?: number
}

type Options = {
  fetchers: OfflineFetcher[]
  queryClient: QueryClient
  /** The texts of all screens; they come last. */
  fetchLocales?: () => Promise<unknown>
  /** Also shortly after the last time. */
  force?: boolean
  cooldownMs?: number
  onProgress?: (done: number, total: number, id: string) => void
}

export type FetcherResult = { id: string; ok: true } | { id: string; ok: false; error: string }

export type PrefetchResult = {
  completed: boolean
  skipReason?: 'offline' | 'already_running' | 'cooldown'
  fetcherResults: FetcherResult[]
}

const day = 86_400_000
const sixHours = day / 4
const lastPrefetchKey = 'zorvex:offline-prefetched-at'
let isRunning = false

function reasonToSkip({ force = false, cooldownMs = sixHours }: Options): PrefetchResult['skipReason'] {
  if (!onlineMonitor.online) return 'offline'
  if (isRunning) return 'already_running'
  const last = Number(localText.get(lastPrefetchKey) ?? 0)
  return !force && Date.now() - last < cooldownMs ? 'cooldown' : undefined
}

async function runFetcher(fetcher: OfflineFetcher, queryClient: QueryClient): Promise<FetcherResult> {
  const { id, queryKey, snapshotId, maxAge = day } = fetcher
  try {
    const data = await fetcher.fetch()
    if (queryKey) queryClient.setQueryData(queryKey, data)
    if (snapshotId) await writeSnapshot({ id: snapshotId, queryKey, data, maxAge })
    return { id, ok: true }
  } catch (error) {
    return { id, ok: false, error: errorMessageOf(error) }
  }
}

/** Downloads data for work without a connection, one piece after another. A piece that fails does not stop the rest. */
export async function runOfflinePrefetch(options: Options): Promise<PrefetchResult> {
  const skipReason = reasonToSkip(options)
  if (skipReason) return { completed: false, skipReason, fetcherResults: [] }
  const { fetchers, queryClient, fetchLocales, onProgress } = options
  const total = fetchers.length + (fetchLocales ? 1 : 0)
  const fetcherResults: FetcherResult[] = []
  isRunning = true
  try {
    for (const fetcher of fetchers) {
      fetcherResults.push(await runFetcher(fetcher, queryClient))
      onProgress?.(fetcherResults.length, total, fetcher.id)
    }
    if (fetchLocales) {
      // The service worker keeps the files that pass through it.
      await fetchLocales().catch(() => undefined)
      onProgress?.(total, total, 'locales')
    }
    localText.set(lastPrefetchKey, String(Date.now()))
    return { completed: true, fetcherResults }
  } finally {
    isRunning = false
  }
}
