import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The accounts of people and companies, with the last digits of their numbers. */
export const payAccountsQuery = (workspaceId: string) =>
  backendQuery(['payroll_bank_details', workspaceId], () =>
    backendClient.rpc('list_payroll_bank_details', { p_workspace_id: workspaceId }),
  )

/** Whose account is meant. */
export type AccountOwner = { owner: 'employee' | 'entity'; id: string; name: string }
