import { coinDigits } from '~/packages/core/coins'

/** What is sold, as far as it has a price. */
export type PricedLine = { quantity: number | null; unit_price: number | null }

/** To the smallest coin, half a coin away from zero. What binary numbers lose on the way is not carried along. */
export function toCoins(amount: number, currency: string): number {
  const digits = coinDigits(currency)
  const coins = Number((Math.abs(amount) * 10 ** digits).toPrecision(14))
  return (Math.sign(amount) * Math.round(coins)) / 10 ** digits
}

export const lineAmount = ({ quantity, unit_price }: PricedLine, currency: string): number =>
  toCoins((quantity ?? 1) * (unit_price ?? 0), currency)

/** A part of the lines in percent, or an amount. */
export type Discount = { type: 'percent' | 'amount'; value: number | null }

/** What a document comes to while it is written. The database adds it up again, by `add_up`, when it is stored. */
export function documentTotals(lines: PricedLine[], discount: Discount, taxRate: number | null, currency: string) {
  const subtotal = toCoins(
    lines.reduce((sum, line) => sum + lineAmount(line, currency), 0),
    currency,
  )
  const { type, value } = discount
  const less = toCoins(type === 'percent' ? (subtotal * (value ?? 0)) / 100 : (value ?? 0), currency)
  const tax = toCoins(((subtotal - less) * (taxRate ?? 0)) / 100, currency)
  return { subtotal, discount: less, tax, total: toCoins(subtotal - less + tax, currency) }
}
