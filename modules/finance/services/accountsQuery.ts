import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Account } from './accounts'

export const accountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chart-of-accounts', workspaceId],
    queryFn: async ({ signal }): Promise<Account[]> => {
      const columns = 'id, code, name, account_type, balance_type, is_active, parent_id, tax_rate, role'
      const ours = backendClient.from('chart_of_accounts').select(columns).eq('workspace_id', workspaceId)
      return (await ours.order('code').abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
