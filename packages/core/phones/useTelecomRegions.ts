import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']
export type TelecomRegion = Tables['platform_telecom_regions']['Row']

const noRegions: TelecomRegion[] = []

/** The countries in which the platform has telephone numbers, and those that are still to come. */
export function useTelecomRegions() {
  const query = useQuery({
    queryKey: ['telecom', 'regions'],
    queryFn: async ({ signal }) => {
      const rows = backendClient.from('platform_telecom_regions').select().order('country_name')
      return (await rows.abortSignal(signal).throwOnError()).data
    },
    staleTime: 300_000,
  })
  const { data: regions = noRegions, isLoading, error, refetch } = query
  return {
    regions,
    enabledRegions: regions.filter(({ is_enabled }) => is_enabled),
    comingSoonRegions: regions.filter(({ is_enabled }) => !is_enabled),
    isLoading,
    error,
    refetch,
  }
}
