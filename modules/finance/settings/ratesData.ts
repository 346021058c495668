import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'
import { requireChanged } from '~/shared/records/requireChanged'

export type Rate = Pick<
  Database['public']['Tables']['currency_exchange_rates']['Row'],
  'id' | 'base_currency' | 'target_currency' | 'rate' | 'effective_date'
>

/** The latest rates, newest first. */
export const ratesQuery = (workspaceId: string) =>
  backendQuery<Rate[]>(['exchange-rates', workspaceId], () =>
    backendClient
      .from('currency_exchange_rates')
      .select('id, base_currency, target_currency, rate, effective_date')
      .eq('workspace_id', workspaceId)
      .order('effective_date', { ascending: false })
      .order('created_at', { ascending: false })
      .limit(200),
  )

/** Whether this copy has a service that tells today's rates. */
export const rateServiceQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['exchange-rates', 'service', workspaceId],
    queryFn: () => callFunction('exchange-rates', { action: 'ask', workspace_id: workspaceId }),
    enabled: workspaceId !== '',
    staleTime: Infinity,
  })

/** Brings today's rates of the workspace's currencies, and says how many there were. */
export const fetchLiveExchangeRates = (workspaceId: string) =>
  callFunction('exchange-rates', { action: 'fetch', workspace_id: workspaceId })

/** Sent again they are the same ones. */
export async function insertRates(workspace_id: string, rates: Rate[]): Promise<void> {
  const rows = rates.map((rate) => ({ ...rate, workspace_id, source: 'typed' }))
  await backendClient.from('currency_exchange_rates').upsert(rows, { ignoreDuplicates: true }).throwOnError()
}

/** A currency that was taken off the list comes back as it was. */
export async function addCurrency(workspace_id: string, code: string): Promise<void> {
  const row = { workspace_id, code, name: code, symbol: code, is_active: true }
  await backendClient.from('currencies').upsert(row, { onConflict: 'workspace_id,code' }).throwOnError()
}

export async function hideCurrency(id: string): Promise<void> {
  const hidden = backendClient
    .from('currencies')
    .update({ is_active: false })
    .eq('id', id)
    .eq('is_base_currency', false)
  requireChanged((await hidden.select('id').throwOnError()).data)
}
