/*
 * Fetches the counts for the lists of the console with one cached request; until they have loaded,
 * callers get an empty object, so a count reads as undefined and not as zero.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

const countsQuery = queryOptions({
  queryKey: ['platform-counts'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient.rpc('platform_counts').abortSignal(signal).throwOnError()
    return jsonObject(data) as Record<string, number>
  },
})

/** How much there is in each list of the console. */
export const usePlatformCounts = (): Record<string, number | undefined> => useQuery(countsQuery).data ?? {}
