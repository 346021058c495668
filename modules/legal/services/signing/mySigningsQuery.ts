import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** What waits for the signature of the person, from any workspace. */
export const mySigningsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['my-signings', userId],
    queryFn: async ({ signal }) => (await backendClient.rpc('my_signings').abortSignal(signal).throwOnError()).data,
    enabled: userId !== '',
    // Documents are signed and declined in a tab of their own.
    refetchOnWindowFocus: 'always',
  })

/** What the person has signed, for any workspace. */
export const mySignedPapersQuery = (userId: string) =>
  queryOptions({
    queryKey: ['my-signings', userId, 'signed'],
    queryFn: async ({ signal }) =>
      (await backendClient.rpc('my_signed_papers').abortSignal(signal).throwOnError()).data,
    enabled: userId !== '',
  })
