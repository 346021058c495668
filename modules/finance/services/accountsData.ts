import { changeRow } from '~/shared/records/changeRow'
import type { AccountType } from '~/packages/core/reports/accounts'
import { normalSide } from '~/packages/core/reports/accounts'
import { backendClient } from '~/packages/db/backendClient'

export type AccountForm = {
  id: string
  code: string
  name: string
  account_type: AccountType
  parent_id: string | null
  tax_rate: string | null
  is_active: boolean
}

export async function insertAccount(workspace_id: string, account: AccountForm): Promise<void> {
  const row = { ...account, workspace_id, balance_type: normalSide(account.account_type) }
  await backendClient.from('chart_of_accounts').insert(row).throwOnError()
}

export const updateAccount = ({ id, ...changes }: Partial<AccountForm> & { id: string }): Promise<void> =>
  changeRow('chart_of_accounts', id, changes)
