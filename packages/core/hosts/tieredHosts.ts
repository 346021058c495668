import { queryOptions, useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { platformDomain } from '~/packages/db/backendSettings'
import { sharedCookieDomain } from '~/packages/db/cookies'

/** Whether hosts of workspaces carry a second name before the domain of the platform. Its operators decide. */
export async function readTieredHosts(): Promise<boolean> {
  const settings = backendClient.from('platform_settings').select('setting_value')
  const { data } = await settings.eq('setting_key', 'tiered_subdomain_enabled').maybeSingle()
  return data?.setting_value !== false
}

const tieredHostsQuery = queryOptions({ queryKey: ['tiered-hosts'], queryFn: readTieredHosts, staleTime: Infinity })

/** Undefined until it is known, and where workspaces have no hosts. */
export function useTieredHosts(): boolean | undefined {
  const hasHosts = Boolean(sharedCookieDomain(location.hostname, platformDomain))
  return useQuery({ ...tieredHostsQuery, enabled: hasHosts }).data
}
