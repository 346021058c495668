import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export type TaxJurisdiction = Database['public']['Tables']['platform_tax_jurisdictions']['Row']

const none: TaxJurisdiction[] = []

/** The rules for tax on pay that the platform knows, of one country or of all. */
export function usePlatformTaxJurisdictions(countryCode?: string) {
  const { data: jurisdictions = none, isLoading } = useQuery({
    queryKey: ['platform-tax', 'jurisdictions', countryCode],
    queryFn: async ({ signal }) => {
      let found = backendClient.from('platform_tax_jurisdictions').select().eq('is_active', true)
      if (countryCode) found = found.eq('country_code', countryCode)
      const { data } = await found.order('country_code').abortSignal(signal).throwOnError()
      return data
    },
    staleTime: 300_000,
  })
  return { jurisdictions, isLoading }
}
