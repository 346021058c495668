import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const currenciesQuery = (workspaceId: string) =>
  backendQuery(
    ['currencies', workspaceId],
    () =>
      backendClient
        .from('currencies')
        .select('id, code, is_base_currency')
        .eq('workspace_id', workspaceId)
        .eq('is_active', true)
        .order('is_base_currency', { ascending: false })
        .order('code'),
    { staleTime: 60_000 },
  )

/** In which the books are kept. */
export const baseCurrencyQuery = (workspaceId: string) =>
  queryOptions({
    ...currenciesQuery(workspaceId),
    select: (currencies) => currencies.find(({ is_base_currency }) => is_base_currency)?.code,
  })
