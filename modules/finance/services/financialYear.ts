import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The month in which the financial year begins, 1 for January. */
export const financialYearQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['finance-settings', workspaceId, 'year'],
    queryFn: async ({ signal }) => {
      const settings = backendClient.from('finance_settings').select('financial_year_start')
      const { data } = await settings.eq('workspace_id', workspaceId).abortSignal(signal).maybeSingle().throwOnError()
      return data?.financial_year_start ?? 1
    },
    enabled: workspaceId !== '',
    staleTime: 300_000,
  })

export async function saveFinancialYear(workspace_id: string, financial_year_start: number): Promise<void> {
  const row = { workspace_id, financial_year_start }
  await backendClient.from('finance_settings').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}
