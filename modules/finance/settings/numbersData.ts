import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow } from '~/shared/records/changeRow'

export type Prefixes = {
  invoice_number_prefix: string | null
  bill_number_prefix: string | null
  journal_prefix: string
}

/** With what numbers begin. Invoices and bills have their usual beginning where none is set. */
export const prefixesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['finance-settings', workspaceId],
    queryFn: async ({ signal }): Promise<Prefixes> => {
      const settings = backendClient
        .from('finance_settings')
        .select('invoice_number_prefix, bill_number_prefix, journal_prefix')
      const { data } = await settings.eq('workspace_id', workspaceId).abortSignal(signal).maybeSingle().throwOnError()
      return (
        data ?? { invoice_number_prefix: null, bill_number_prefix: null, journal_prefix: usualPrefixes.journal_prefix }
      )
    },
    enabled: workspaceId !== '',
  })

/** As `internal.number_prefix` has them. */
export const usualPrefixes = { invoice_number_prefix: 'INV', bill_number_prefix: 'BILL', journal_prefix: 'JE' }

export async function savePrefix(workspace_id: string, name: keyof Prefixes, prefix: string): Promise<void> {
  const row: { workspace_id: string } & Partial<Record<keyof Prefixes, string>> = { workspace_id }
  row[name] = prefix || (name === 'journal_prefix' ? usualPrefixes[name] : '')
  await backendClient.from('finance_settings').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}

/** What stands before the numbers of a further company. */
export const saveLetters = (companyId: string, number_letters: string): Promise<void> =>
  changeRow('equity_entities', companyId, { number_letters })
