import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export type IntegrationRegion = Database['public']['Tables']['platform_integration_regions']['Row']

const none: IntegrationRegion[] = []

/** Whether a service is offered in a country. A row without a country holds for all of them. */
export const isOfferedIn = (
  regions: Pick<IntegrationRegion, 'integration_key' | 'is_enabled' | 'country_code'>[],
  integrationKey: string,
  countryCode?: string,
): boolean =>
  regions.some(
    ({ integration_key, is_enabled, country_code }) =>
      integration_key === integrationKey && is_enabled && (country_code === null || country_code === countryCode),
  )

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
