import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery } from '~/packages/db/backendQuery'
import type { Account } from '~/packages/core/reports/accounts'

/** Usual charts of some countries have more than a thousand. */
export const accountsQuery = (workspaceId: string) =>
  allRowsQuery<Account>(
    ['chart-of-accounts', workspaceId],
    () => {
      const columns = 'id, code, name, account_type, balance_type, is_active, parent_id, tax_rate, role'
      return backendClient
        .from('chart_of_accounts')
        .select(columns)
        .eq('workspace_id', workspaceId)
        .order('code')
        .order('id')
    },
    { staleTime: 60_000 },
  )
