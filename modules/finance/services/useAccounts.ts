import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { accountsQuery } from './accountsQuery'
import { chooseTaxRegion } from './taxRegionData'

/** The accounts to choose from. Whoever is the first to need one gets those that are usual in the company's country. */
export function useAccounts() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const canBegin = useModuleAccess().canAccess('finance', 'contribute')
  const { data } = useQuery(accountsQuery(workspaceId))
  useQuery({
    queryKey: ['begun-books', workspaceId],
    enabled: canBegin && data?.length === 0,
    queryFn: async () => {
      await chooseTaxRegion(workspaceId)
      await queryClient.fetchQuery({ ...accountsQuery(workspaceId), staleTime: 0 })
      return true
    },
  })
  return data
}
