import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const currenciesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['currencies', workspaceId],
    queryFn: async ({ signal }) => {
      const ours = backendClient.from('currencies').select('id, code, is_base_currency').eq('workspace_id', workspaceId)
      const sorted = ours.eq('is_active', true).order('is_base_currency', { ascending: false }).order('code')
      return (await sorted.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** In which the books are kept. */
export const baseCurrencyQuery = (workspaceId: string) =>
  queryOptions({
    ...currenciesQuery(workspaceId),
    select: (currencies) => currencies.find(({ is_base_currency }) => is_base_currency)?.code,
  })
