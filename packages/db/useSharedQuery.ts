import {
  type DefaultError,
  type QueryKey,
  QueryObserver,
  type QueryObserverOptions,
  useQueryClient,
} from '@tanstack/react-query'
import { useSyncExternalStore } from 'react'

type Follow = (listener: () => void) => () => void

/** By query. */
const followers = new WeakMap<object, Follow>()
const followNothing: Follow = () => () => {}

/**
 * Like `useQuery`, for what every other control on a page asks, such as who is signed in and may do what: all callers share
 * one observer, which reads anew when it has to.
 */
export function useSharedQuery<Data, Key extends QueryKey>(
  options: QueryObserverOptions<Data, DefaultError, Data, Data, Key>,
  isWanted = true,
) {
  const client = useQueryClient()
  const query = client.getQueryCache().build(client, client.defaultQueryOptions(options))
  const follow =
    followers.get(query) ?? new QueryObserver(client, { ...options, notifyOnChangeProps: ['data', 'status'] }).subscribe
  followers.set(query, follow)
  const data = useSyncExternalStore(isWanted ? follow : followNothing, () => query.state.data)
  const status = useSyncExternalStore(isWanted ? follow : followNothing, () => query.state.status)
  return { data, isPending: status === 'pending', isSuccess: status === 'success', error: query.state.error }
}
