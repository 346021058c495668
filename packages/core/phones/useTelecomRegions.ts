import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']
export type TelecomRegion = Tables['platform_telecom_regions']['Row']

const noRegions: TelecomRegion[] = []

const regionsQuery = backendQuery(
  ['telecom', 'regions'],
  () => backendClient.from('platform_telecom_regions').select().order('country_name'),
  { staleTime: 300_000 },
)

/** The countries in which the platform has telephone numbers, and those that are still to come. */
export function useTelecomRegions() {
  const { data: regions = noRegions, isLoading, error, refetch } = useQuery(regionsQuery)
  return {
    regions,
    enabledRegions: regions.filter(({ is_enabled }) => is_enabled),
    comingSoonRegions: regions.filter(({ is_enabled }) => !is_enabled),
    isLoading,
    error,
    refetch,
  }
}
