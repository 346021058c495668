import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { readJson } from '~/packages/db/textStore'

/** How much of each currency a dollar is worth, by its code in small letters, and since when. */
export type ExchangeRates = { rates: Record<string, number | undefined>; lastUpdated: Date }

/** Where no service is connected. Their day is that of the epoch, which tells that they are no rates of today. */
export const builtInRates: Record<string, number> = {
  usd: 1,
  eur: 0.92,
  gbp: 0.79,
  nok: 10.6,
  sek: 10.4,
  dkk: 6.85,
  chf: 0.88,
  cad: 1.37,
  aud: 1.52,
  jpy: 150,
}
export const supportedCurrencies = Object.keys(builtInRates)

const day = 86_400_000

/** The rates that the backend keeps, as long as they are of the last day. */
export function readKeptRates(value: Json | undefined, now: Date): ExchangeRates | undefined {
  const { fetched_at, rates } = jsonObject(typeof value === 'string' ? readJson<Json>(value) : value)
  const lastUpdated = new Date(jsonText(fetched_at))
  const isNew = now.getTime() - lastUpdated.getTime() < day
  if (!isNew || !rates) return undefined
  const known = Object.entries(jsonObject(rates)).map(([code, rate]) => [code, Number(rate)] as const)
  return { rates: { ...Object.fromEntries(known), usd: 1 }, lastUpdated }
}
