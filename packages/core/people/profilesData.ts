import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { queryInBatches } from '~/packages/db/queryInBatches'

export type Profile = Database['public']['Tables']['profiles']['Row']

const minute = 60_000

export function profileQuery(userId: string) {
  return queryOptions({
    queryKey: ['profile', userId],
    queryFn: async ({ signal }): Promise<Profile | null> => {
      const profile = backendClient.from('profiles').select().eq('user_id', userId)
      const { data } = await profile.abortSignal(signal).maybeSingle().throwOnError()
      return data
    },
    staleTime: 5 * minute,
    gcTime: 15 * minute,
  })
}

/** The profiles of many people by id. Those that are known already are not asked for again. */
export async function fetchProfiles(queryClient: QueryClient, userIds: string[]): Promise<Map<string, Profile>> {
  const known = (userId: string) => queryClient.getQueryData(profileQuery(userId).queryKey)
  const missing = userIds.filter((userId) => known(userId) === undefined)
  const { data } = await queryInBatches(missing, (some) => backendClient.from('profiles').select().in('user_id', some))
  for (const profile of data) queryClient.setQueryData(profileQuery(profile.user_id).queryKey, profile)
  return new Map(
    userIds.flatMap((userId) => [known(userId)]).flatMap((profile) => (profile ? [[profile.user_id, profile]] : [])),
  )
}
