import { useQuery } from '@tanstack/react-query'
import { isOfferedIn } from '~/packages/core/connections/isOfferedIn'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export type IntegrationRegion = Database['public']['Tables']['platform_integration_regions']['Row']

const none: IntegrationRegion[] = []

/** Where the platform offers its outside services. */
export function useIntegrationRegions() {
  const { data: regions = none, isLoading } = useQuery({
    queryKey: ['platform-tax', 'connectors'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('platform_integration_regions')
        .select()
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    staleTime: 300_000,
  })
  return {
    regions,
    isLoading,
    isConnectorEnabled: (integrationKey: string, countryCode?: string) =>
      isOfferedIn(regions, integrationKey, countryCode),
  }
}
