import { documentTotals, type Discount } from '~/modules/finance/services/documentTotals'
import { coinDigits, toCoins } from '~/packages/core/coins'
import type { PricedLine } from '~/packages/core/documents/taxes'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'

type Billed = {
  items: Json
  currency: string | null
  tax_rate: number | null
  subtotal: number | null
  discount_rate: number | null
  discount_amount: number | null
  total: number | null
}
type Earlier = Pick<Billed, 'items' | 'subtotal' | 'discount_amount' | 'total'>

/** A line of an invoice with what of it can still be credited. */
export type CreditableLine = { place: number; description: string; price: number; most: number; stored: JsonObject }

/** The lines of a credit name the place at which theirs stands on the invoice. */
export function creditableLines(items: Json, earlier: Earlier[]): CreditableLine[] {
  const credited = earlier.flatMap((note) => (Array.isArray(note.items) ? note.items : [])).map(jsonObject)
  return (Array.isArray(items) ? items : []).map((item, place) => {
    const stored = jsonObject(item)
    const description = jsonText(stored.name) || jsonText(stored.description)
    const before = credited
      .filter((line) => line.invoice_line === place && line.description === stored.description)
      .reduce((sum, line) => sum + Number(line.quantity ?? 1), 0)
    const most = Math.max(0, Number((Number(stored.quantity ?? 1) - before).toFixed(4)))
    return { place, description, price: Number(stored.unit_price ?? 0), most, stored }
  })
}

export type CreditPaper = {
  items: JsonObject[]
  tax_rate: number | null
  discount_rate: number | null
  discount_amount: number
}

const priced = ({ items }: CreditPaper) => items as unknown as PricedLine[]
const discountOf = ({ discount_rate, discount_amount }: CreditPaper): Discount =>
  discount_rate === null ? { type: 'amount', value: discount_amount } : { type: 'percent', value: discount_rate }

/** What is credited of each line, by its place. The credit bears its share of the discount. */
export function creditOfLines(invoice: Billed, lines: CreditableLine[], quantities: Record<number, number | null>) {
  const currency = invoice.currency ?? 'USD'
  const items = lines.flatMap(({ place, stored }) => {
    const quantity = quantities[place] ?? 0
    return quantity > 0 ? [{ ...stored, quantity, invoice_line: place }] : []
  })
  const paper: CreditPaper = {
    items,
    tax_rate: invoice.tax_rate ?? 0,
    discount_rate: invoice.discount_rate,
    discount_amount: 0,
  }
  if (paper.discount_rate !== null || !invoice.discount_amount || !invoice.subtotal) return paper
  const { subtotal } = documentTotals(priced(paper), { type: 'amount', value: null }, paper.tax_rate, currency)
  const discount_amount = toCoins((invoice.discount_amount * subtotal) / invoice.subtotal, currency)
  return { ...paper, discount_amount }
}

/** A mere sum, with the tax in it at one rate. */
export function creditOfSum(amount: number, rate: number, description: string, currency: string): CreditPaper {
  const unit_price = toCoins(amount / (1 + rate / 100), currency)
  const line = { description, quantity: 1, unit_price, price_with_tax: amount, tax_rate: rate }
  return { items: [line], tax_rate: rate, discount_rate: null, discount_amount: 0 }
}

/** The rates of an invoice, the highest first. */
export function ratesOf({ items, tax_rate }: Pick<Billed, 'items' | 'tax_rate'>): number[] {
  const own = (Array.isArray(items) ? items : []).map((item) => Number(jsonObject(item).tax_rate ?? tax_rate ?? 0))
  return [...new Set(own.length ? own : [tax_rate ?? 0])].toSorted((one, other) => other - one)
}

const net = ({ subtotal, discount_amount }: Pick<Earlier, 'subtotal' | 'discount_amount'>) =>
  (subtotal ?? 0) - (discount_amount ?? 0)

/** What a credit comes to, and how much can be credited at all. As `keep_credit_note` has it, the last one takes what rounding leaves. */
export function creditSums(paper: CreditPaper, invoice: Billed, earlier: Earlier[]) {
  const currency = invoice.currency ?? 'USD'
  const sums = documentTotals(priced(paper), discountOf(paper), paper.tax_rate, currency)
  const open = toCoins(
    earlier.reduce((left, note) => left - (note.total ?? 0), invoice.total ?? 0),
    currency,
  )
  const openNet = earlier.reduce((left, note) => left - net(note), net(invoice))
  const coin = 10 ** -coinDigits(currency)
  const isLast =
    open > 0 &&
    Math.abs(sums.subtotal - sums.discount - openNet) < 1.5 * coin &&
    Math.abs(sums.total - open) < 10.5 * coin
  return { ...sums, total: isLast ? open : sums.total, open }
}
