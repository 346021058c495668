import { documentTotals, lineAmount, type Discount } from '~/modules/finance/services/documentTotals'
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

export const tradeAmount = (line: TradeLine, currency: string): number =>
  lineAmount({ ...line, quantity: line.quantity ?? 0 }, 0, currency)

/** What an order comes to, each line with its own tax. The database adds it up again when it is stored. */
export const tradeTotals = (
  lines: TradeLine[],
  currency: string,
  discount: Discount = { type: 'amount', value: null },
) =>
  documentTotals(
    lines.map((line) => ({ ...line, quantity: line.quantity ?? 0 })),
    discount,
    0,
    currency,
  )

/** Those that say what and how much. */
export const wholeLines = (lines: TradeLine[]): TradeLine[] =>
  lines.filter(({ description, quantity }) => description.trim() !== '' && (quantity ?? 0) > 0)
