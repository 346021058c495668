import { MutationCache, QueryClient } from '@tanstack/react-query'
import { normalizeBackendError } from '~/packages/db/backendError'
import { endFailure, showFailure } from '~/shared/notices/showFailure'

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

const retries = 3

/** What the database has refused or given up it refuses again. */
function isWorthRetrying(count: number, error: unknown): boolean {
  const { code = '' } = normalizeBackendError(error)
  return count < retries && !/^(22|23|42|57014|P0|PGRST)/.test(String(code))
}

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { staleTime: 30_000, retry: isWorthRetrying },
    // A change that cannot be kept for later fails at once, instead of waiting unseen for a connection.
    mutations: { networkMode: 'always' },
  },
  mutationCache: new MutationCache({
    onSuccess: (_data, _values, _result, mutation) => {
      endFailure(mutation.meta?.failureTitle)
    },
    onError: (error, _values, _result, mutation) => {
      if (!mutation.meta?.tellsFailure) showFailure(error, mutation.meta?.failureTitle)
    },
  }),
})
