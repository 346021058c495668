import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** With what the numbers of invoices begin; empty for the usual "INV". */
export const invoicePrefixQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['finance-settings', workspaceId],
    queryFn: async ({ signal }) => {
      const settings = backendClient.from('finance_settings').select('invoice_number_prefix')
      const { data } = await settings.eq('workspace_id', workspaceId).abortSignal(signal).maybeSingle().throwOnError()
      return data?.invoice_number_prefix ?? ''
    },
    enabled: workspaceId !== '',
  })

export async function saveInvoicePrefix(workspaceId: string, prefix: string): Promise<void> {
  const row = { workspace_id: workspaceId, invoice_number_prefix: prefix || null }
  await backendClient.from('finance_settings').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}
