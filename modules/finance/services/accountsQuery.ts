import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Account } from '~/packages/core/reports/accounts'

export const accountsQuery = (workspaceId: string) =>
  backendQuery<Account[]>(
    ['chart-of-accounts', workspaceId],
    () => {
      const columns = 'id, code, name, account_type, balance_type, is_active, parent_id, tax_rate, role'
      return backendClient.from('chart_of_accounts').select(columns).eq('workspace_id', workspaceId).order('code')
    },
    { staleTime: 60_000 },
  )
