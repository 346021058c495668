import { toCoins } from '~/packages/core/coins'
import { taxByRate } from '~/packages/core/documents/taxes'
import { newLine, type DocumentLine } from './documentLine'

/** A line of a bill or an order. Those of orders name the item that is delivered, and show it. */
export type TradeLine = DocumentLine & {
  item_name?: string
  /** What the picked item costs by itself, in the currency of the books. */
  usual_price?: number | null
  /** The tax of its product. */
  usual_tax?: number | null
}

export const newTradeLine = (taxRate: number | null = 0): TradeLine => ({ ...newLine(), tax_rate: taxRate })

export const tradeAmount = ({ quantity, unit_price, discount_pct }: TradeLine, currency: string): number =>
  toCoins((quantity ?? 0) * (unit_price ?? 0) * (1 - (discount_pct ?? 0) / 100), currency)

/** What an order comes to, each line with its own tax. The database adds it up again when it is stored. */
export function tradeTotals(lines: TradeLine[], currency: string) {
  const priced = lines.map((line) => ({ amount: tradeAmount(line, currency), tax_rate: line.tax_rate }))
  const sum = (amounts: number[]) =>
    toCoins(
      amounts.reduce((all, amount) => all + amount, 0),
      currency,
    )
  const subtotal = sum(priced.map(({ amount }) => amount))
  const tax = sum(taxByRate(priced, 0, 0, currency).map((one) => one.tax))
  return { subtotal, tax, total: toCoins(subtotal + tax, currency) }
}

/** Those that say what and how much. */
export const wholeLines = (lines: TradeLine[]): TradeLine[] =>
  lines.filter(({ description, quantity }) => description.trim() !== '' && (quantity ?? 0) > 0)
