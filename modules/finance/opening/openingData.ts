import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { normalSide } from '~/packages/core/reports/accounts'
import type { AccountMapping, OpeningLine } from './openingBalances'

/** The entry with which the books of a company began, if they did. */
export const openingQuery = (workspaceId: string, entityId: string) =>
  queryOptions({
    queryKey: ['journal-entries', workspaceId, 'opening', entityId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('journal_entries')
        .select('id, entry_date, reference')
        .eq('workspace_id', workspaceId)
        .eq('entity_id', entityId)
        .eq('entry_type', 'opening_balance')
        .eq('is_reversed', false)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })

const newAccounts = (mappings: AccountMapping[]) =>
  mappings
    .filter(({ action }) => action === 'create')
    .map(({ coaId, createData }) => ({
      ...createData,
      id: coaId,
      code: createData.code.trim(),
      name: createData.name.trim(),
    }))

type Opening = {
  id: string
  workspaceId: string
  entityId: string
  date: string
  description: string
  lines: OpeningLine[]
  mappings: AccountMapping[]
  /** The entry that this one takes the place of. */
  replaces?: string
}

/** Makes the new accounts and posts the balances, all of it or nothing. */
export async function postOpeningBalances(opening: Opening): Promise<string> {
  const { id, workspaceId, entityId, date, description, lines, mappings, replaces } = opening
  const p_lines: Json = lines.map(({ account_id, debit, credit }, sort_order) => ({
    account_id,
    description: 'Opening balance',
    debit_amount: debit,
    credit_amount: credit,
    sort_order,
  }))
  const wish = {
    p_id: id,
    p_workspace_id: workspaceId,
    p_entity_id: entityId,
    p_date: date,
    p_description: description,
    p_lines,
    p_accounts: newAccounts(mappings),
    ...(replaces && { p_replaces: replaces }),
  }
  return (await backendClient.rpc('post_opening_balances', wish).throwOnError()).data
}

/** For a chart that comes without balances. */
export async function insertAccounts(workspace_id: string, mappings: AccountMapping[]): Promise<void> {
  const rows = newAccounts(mappings).map((account) => ({
    ...account,
    workspace_id,
    balance_type: normalSide(account.account_type),
  }))
  await backendClient.from('chart_of_accounts').upsert(rows, { ignoreDuplicates: true }).throwOnError()
}
