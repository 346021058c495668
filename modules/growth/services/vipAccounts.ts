import { useQuery } from '@tanstack/react-query'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

const minute = 60_000

/** Companies that carry a mark among their own fields, by name. */
function useMarkedCompanies(mark: 'is_vip' | 'is_enterprise') {
  const workspaceId = useWorkspaceId()
  const query = useQuery({
    queryKey: ['vip-companies', workspaceId, ...(mark === 'is_enterprise' ? ['enterprise'] : [])],
    queryFn: ({ signal }) =>
      fetchAllRows(() =>
        backendClient
          .from('hub_companies')
          .select('id, name, domain, logo_url, custom_fields')
          .eq('workspace_id', workspaceId)
          .is('deleted_at', null)
          .eq(`custom_fields->>${mark}`, 'true')
          .order('name')
          .order('id')
          .abortSignal(signal),
      ),
    enabled: useFeatureFlag('vip_accounts').enabled && workspaceId !== '',
    staleTime: minute,
    refetchInterval: 5 * minute,
  })
  const companies = query.data ?? []
  const { isLoading, isError, refetch } = query
  return { companies, ids: new Set(companies.map(({ id }) => id)), isLoading, isError, refetch }
}

/** Customers who come first. */
export function useVipCompanies() {
  const { companies: vipCompanies, ids: vipCompanyIds, ...state } = useMarkedCompanies('is_vip')
  return { vipCompanies, vipCompanyIds, ...state }
}

export function useEnterpriseCompanies() {
  const { companies: enterpriseCompanies, ids: enterpriseCompanyIds, ...state } = useMarkedCompanies('is_enterprise')
  return { enterpriseCompanies, enterpriseCompanyIds, ...state }
}

/** By company the answer times that were agreed with it alone. */
export function useVipSlaOverrides(companyIds: string[]) {
  const ids = [...new Set(companyIds.filter(Boolean))].toSorted()
  return useQuery({
    queryKey: ['vip-account-sla-overrides', ids],
    queryFn: async ({ signal }): Promise<Map<string, Json>> => {
      const companies = backendClient.from('hub_companies').select('id, custom_fields').in('id', ids)
      const { data } = await companies.abortSignal(signal).throwOnError()
      const agreed = data.flatMap(({ id, custom_fields }) => {
        const { policies } = jsonObject(jsonObject(custom_fields).sla_override)
        return policies === undefined || policies === null ? [] : [[id, policies] as const]
      })
      return new Map(agreed)
    },
    enabled: ids.length > 0,
    staleTime: minute,
  })
}
