import { MutationCache, QueryCache, QueryClient, type Mutation } from '@tanstack/react-query'
import { normalizeBackendError } from '~/packages/db/backendError'
import { endFailure, showFailure } from '~/shared/notices/showFailure'
import { closeToast, listenForErrors } from '~/shared/ui/showToast'
import { endLastKnown, showLastKnown } from './lastKnown'

declare module '@tanstack/react-query' {
  interface Register {
    mutationMeta: {
      /** The screen says itself what went wrong. */
      tellsFailure?: boolean
      /** What could not be done, as "The invoice could not be sent". */
      failureTitle?: string
    }
  }
}

/** After half a second, and once more: then people read that it failed, and can try themselves. */
const retries = 2
const retryDelay = (attempt: number) => 500 * 3 ** attempt

/** What the database has refused or given up it refuses again. */
function isWorthRetrying(count: number, error: unknown): boolean {
  const { code = '' } = normalizeBackendError(error)
  return count < retries && !/^(22|23|42|57014|P0|PGRST)/.test(String(code))
}

type AnyMutation = Mutation<unknown, unknown, unknown>

/** Screens that tell of a failure themselves do so by the same lines each time: by them an act is known again. */
const actOf = ({ options }: AnyMutation) => String(options.onError)
const telling = new WeakMap<AnyMutation, () => string[]>()
const toldOf = new Map<string, string[]>()

function endTold(act: string) {
  toldOf.get(act)?.forEach(closeToast)
  toldOf.delete(act)
}

/** What changed while it was read for the first time: the answer may be from before. */
const overtaken = new WeakSet<object>()

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { staleTime: 30_000, retry: isWorthRetrying, retryDelay },
    // A change that cannot be kept for later fails at once, instead of waiting unseen for a connection.
    mutations: { networkMode: 'always' },
  },
  queryCache: new QueryCache({
    onSuccess: (_data, query) => {
      endLastKnown(query)
      if (overtaken.delete(query)) void queryClient.invalidateQueries({ queryKey: query.queryKey, exact: true })
    },
    onError: (error, query) => {
      if (isWorthRetrying(0, error)) void showLastKnown(queryClient, query)
    },
  }),
  mutationCache: new MutationCache({
    onSuccess: (_data, _values, _result, mutation) => {
      endFailure(mutation.meta?.failureTitle)
      if (mutation.meta?.tellsFailure) endTold(actOf(mutation))
    },
    onError: (error, _values, _result, mutation) => {
      if (mutation.meta?.tellsFailure) telling.set(mutation, listenForErrors())
      else showFailure(error, mutation.meta?.failureTitle)
    },
    // By now the screen has told of it.
    onSettled: (_data, _error, _values, _result, mutation) => {
      const told = telling.get(mutation)?.()
      if (told?.length) toldOf.set(actOf(mutation), [...(toldOf.get(actOf(mutation)) ?? []), ...told])
    },
  }),
})

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'invalidate') return
  const { data, fetchStatus } = event.query.state
  // A later reading begins anew by itself.
  if (data === undefined && fetchStatus === 'fetching') overtaken.add(event.query)
})
