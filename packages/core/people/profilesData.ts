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

/** More people than a page should ask for at once. */
const largeRoster = 500

/** Some columns of many people, in the order in which the answers come. */
export async function fetchProfilesByUserIds<Column extends keyof Profile>(
  userIds: (string | null | undefined)[],
  columns: Column[],
  { chunkSize = 100, concurrency = 6, signal }: { chunkSize?: number; concurrency?: number; signal?: AbortSignal } = {},
): Promise<Pick<Profile, Column>[]> {
  const ids = [...new Set(userIds.filter((id): id is string => Boolean(id)))]
  if (ids.length > largeRoster) {
    console.warn(
      `[fetchProfilesByUserIds] resolving ${ids.length} profiles across ${Math.ceil(ids.length / chunkSize)} requests — this roster is large enough that the caller should paginate rather than fetch all members. See project_profiles_in_list_400.`,
    )
  }
  const query = (some: string[]) => {
    const rows = backendClient.from('profiles').select(columns.join()).in('user_id', some)
    return (signal ? rows.abortSignal(signal) : rows).overrideTypes<Pick<Profile, Column>[], { merge: false }>()
  }
  return (await queryInBatches(ids, query, { size: chunkSize, atOnce: concurrency, signal })).data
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
