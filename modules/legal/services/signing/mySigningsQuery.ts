import { queryOptions } from '@tanstack/react-query'
import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'

/** What waits for the signature of the person, from any workspace. */
export const mySigningsQuery = (userId: string) =>
  frameQuery('signings', ['my-signings', userId], () => backendClient.rpc('my_signings'), {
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
