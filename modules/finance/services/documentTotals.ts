import { toCoins } from '~/packages/core/coins'
import { taxByRate } from '~/packages/core/documents/taxes'

/** What is sold, as far as it has a price. */
export type PricedLine = {
  quantity: number | null
  unit_price: number | null
  discount_pct?: number | null
  /** Its own, where that is not the one of the document. */
  tax_rate?: number | null
}

export const lineAmount = ({ quantity, unit_price, discount_pct }: PricedLine, currency: string): number =>
  toCoins((quantity ?? 1) * (unit_price ?? 0) * (1 - (discount_pct ?? 0) / 100), currency)

/** A part of the lines in percent, or an amount. */
export type Discount = { type: 'percent' | 'amount'; value: number | null }

/** What a document comes to while it is written. The database adds it up again, by `add_up`, when it is stored. */
export function documentTotals(lines: PricedLine[], discount: Discount, taxRate: number | null, currency: string) {
  const priced = lines.map((line) => ({ amount: lineAmount(line, currency), tax_rate: line.tax_rate }))
  const subtotal = toCoins(
    priced.reduce((sum, { amount }) => sum + amount, 0),
    currency,
  )
  const { type, value } = discount
  const less = toCoins(type === 'percent' ? (subtotal * (value ?? 0)) / 100 : (value ?? 0), currency)
  const taxes = taxByRate(priced, less, taxRate, currency)
  const tax = toCoins(
    taxes.reduce((sum, one) => sum + one.tax, 0),
    currency,
  )
  return { subtotal, discount: less, taxes, tax, total: toCoins(subtotal - less + tax, currency) }
}
