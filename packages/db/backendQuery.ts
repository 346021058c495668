import { queryOptions } from '@tanstack/react-query'

export type Reading<Data> = {
  abortSignal: (signal: AbortSignal) => Reading<Data>
  throwOnError: () => PromiseLike<{ data: Data }>
}

/** What the backend answers to one reading. It is asked as soon as no id in the key is empty any more. */
export const backendQuery = <Data>(
  queryKey: (string | number | boolean | null)[],
  read: () => Reading<Data>,
  kept: { staleTime?: number; gcTime?: number } = {},
) =>
  queryOptions({
    queryKey,
    queryFn: async ({ signal }) => (await read().abortSignal(signal).throwOnError()).data,
    enabled: !queryKey.includes(''),
    ...kept,
  })
