import { toCoins } from '~/packages/core/coins'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type Tax = {
  rate: number
  tax: number
  /** To what it is added, where there are several rates. */
  net?: number
}
type Line = { amount: number; tax_rate?: number | null }

/**
 * The tax on lines by its rates, the highest first. A line has the usual rate unless it names its own, and bears its share of the
 * discount. Each rate is rounded by itself, as papers and returns name it. `tax_by_rate` in the database does the same.
 */
export function taxByRate(lines: Line[], discount: number, usualRate: number | null, currency: string): Tax[] {
  const amounts = new Map<number, number>()
  for (const { amount, tax_rate } of lines) {
    const rate = tax_rate ?? usualRate ?? 0
    amounts.set(rate, toCoins((amounts.get(rate) ?? 0) + amount, currency))
  }
  const subtotal = [...amounts.values()].reduce((sum, amount) => sum + amount, 0)
  let [counted, taken] = [0, 0]
  return [...amounts]
    .toSorted(([one], [other]) => other - one)
    .map(([rate, amount]) => {
      counted += amount
      const soFar = subtotal ? toCoins((discount * counted) / subtotal, currency) : 0
      const net = toCoins(amount - soFar + taken, currency)
      taken = soFar
      return { rate, tax: toCoins((net * rate) / 100, currency), ...(amounts.size > 1 && { net }) }
    })
}

type Stored = {
  items?: Json
  discount?: number | null
  tax_rate?: number | null
  tax_amount?: number | null
  currency?: string | null
}

/** What a stored document names as its taxes, which together are what is stored. Of rates that bring none nothing is said. */
export function taxesOf({ items, discount, tax_rate, tax_amount, currency }: Stored): Tax[] {
  const lines = (Array.isArray(items) ? items : []).map((item) => {
    const { amount, quantity, unit_price, tax_rate: own } = jsonObject(item ?? null)
    const price = Number(amount ?? Number(quantity ?? 1) * Number(unit_price ?? 0))
    return { amount: price, tax_rate: typeof own === 'number' ? own : null }
  })
  const stored = tax_amount ?? 0
  if (lines.every((line) => line.tax_rate === null)) return stored ? [{ rate: tax_rate ?? 0, tax: stored }] : []
  const taxes = taxByRate(lines, discount ?? 0, tax_rate ?? 0, currency ?? 'USD')
  const rest = taxes.reduce((sum, one) => sum - one.tax, stored)
  return taxes
    .map((one, index) => (index === 0 ? { ...one, tax: toCoins(one.tax + rest, currency ?? 'USD') } : one))
    .filter(({ tax }) => tax !== 0)
}
