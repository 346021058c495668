import { type QueryFunction, type QueryKey, useQuery } from '@tanstack/react-query'
import { keepForOffline, readSnapshot } from './snapshots'

type Options<Data, Key extends QueryKey> = {
  /** Names all that the answer depends on. */
  queryKey: NoInfer<Key>
  queryFn: QueryFunction<Data, Key>
  enabled: boolean
  staleTime: number
}

const keptUnder = (key: QueryKey) => `last known:${JSON.stringify(key)}`

/**
 * A query that shows at once what it read last time, until the answer is here, and where none comes. Each answer takes the place
 * of the one before, also an empty one.
 */
export function useLastKnown<Data, Key extends QueryKey>({
  queryKey,
  queryFn,
  enabled,
  staleTime,
}: Options<Data, Key>) {
  const id = keptUnder(queryKey)
  const kept = useQuery<Data | null>({
    queryKey: [id],
    queryFn: async () => (await readSnapshot<Data>(id).catch(() => undefined)) ?? null,
    networkMode: 'always',
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    enabled,
  })
  const read = useQuery<Data, Error, Data, Key>({
    queryKey,
    queryFn: async (context) => keepForOffline<Data>(id, queryKey, Promise.resolve(queryFn(context))),
    enabled,
    staleTime,
  })
  const { isFetching, error, refetch } = read
  const data: Data | undefined = read.data ?? kept.data ?? undefined
  return { data, isFetching, error, refetch }
}
