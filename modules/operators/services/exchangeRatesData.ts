/*
 * Reads the exchange rates kept in the platform settings and falls back on the built-in ones; the
 * query treats a result as fresh for an hour.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { builtInRates, type ExchangeRates, readKeptRates } from './exchangeRates'

/** Never fails: nobody goes without an amount for it. */
export async function getExchangeRates(): Promise<ExchangeRates> {
  // A failed read is not thrown: it leaves no data and ends in the built-in rates, just like a
  // missing row or rates a day old or more.
  const { data } = await backendClient
    .from('platform_settings')
    .select('setting_value')
    .eq('setting_key', 'exchange_rates_cache')
    .maybeSingle()
  return readKeptRates(data?.setting_value, new Date()) ?? { rates: builtInRates, lastUpdated: new Date(0) }
}

export const exchangeRatesQuery = queryOptions({
  queryKey: ['exchange-rates'],
  queryFn: getExchangeRates,
  staleTime: 3_600_000,
})
