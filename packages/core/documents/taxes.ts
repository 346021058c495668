import { toCoins } from '~/packages/core/coins'
import { writePercent } from '~/packages/core/languages/writePercent'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { sharesIn, type TaxShare } from './taxShares'

export type Tax = {
  rate: number
  tax: number
  /** To what it is added, where there are several rates. */
  net?: number
  /** What a company calls it, and under which number it is registered for it. */
  name?: string
  number?: string
}
/** All that has the same rate, and what that rate consists of. */
type RateTax = { rate: number; tax: number; net: number; shares?: TaxShare[] }
/** What is sold, as far as it has a price. */
export type PricedLine = {
  quantity: number | null
  unit_price: number | null
  /** The price as somebody typed it, with tax in it. It counts as long as `unit_price` is the same without tax. */
  price_with_tax?: number | null
  discount_pct?: number | null
  /** Its own, where that is not the one of the document. */
  tax_rate?: number | null
  /** What its tax consists of, where that has names. */
  taxes?: TaxShare[]
}

type LineSums = {
  /** Without tax. */
  amount: number
  /** With it, where the price was typed so: no unit price in whole coins leads back to 149.00. */
  gross?: number
}

/** What a line comes to. `internal.line_sums` in the database does the same. */
export function lineSums(line: PricedLine, usualRate: number | null, currency: string): LineSums {
  const { quantity, unit_price, price_with_tax, discount_pct, tax_rate } = line
  const rate = tax_rate ?? usualRate ?? 0
  const pieces = (quantity ?? 1) * (1 - (discount_pct ?? 0) / 100)
  const price = unit_price ?? 0
  const isTyped =
    price_with_tax && rate > 0 && toCoins(price_with_tax / (1 + rate / 100), currency) === toCoins(price, currency)
  if (!isTyped) return { amount: toCoins(pieces * price, currency) }
  const gross = toCoins(pieces * price_with_tax, currency)
  return { gross, amount: toCoins(gross - toCoins((gross * rate) / (100 + rate), currency), currency) }
}

type Line = LineSums & Pick<PricedLine, 'tax_rate' | 'taxes'>

function ratesOf(
  lines: Line[],
  discount: number,
  usualRate: number | null,
  currency: string,
  off?: number | null,
): RateTax[] {
  const coins = (amount: number) => toCoins(amount, currency)
  const sums = new Map<number, { amount: number; untaxed: number; gross?: number; shares?: TaxShare[] }>()
  for (const { amount, gross, tax_rate, taxes } of lines) {
    const rate = tax_rate ?? usualRate ?? 0
    const sum = sums.get(rate) ?? { amount: 0, untaxed: 0 }
    sums.set(rate, {
      amount: coins(sum.amount + amount),
      untaxed: coins(sum.untaxed + (gross === undefined ? amount : 0)),
      shares: sum.shares ?? taxes,
      ...((gross ?? sum.gross) !== undefined && { gross: coins((sum.gross ?? 0) + (gross ?? 0)) }),
    })
  }
  const subtotal = [...sums.values()].reduce((all, { amount }) => all + amount, 0)
  let [counted, taken] = [0, 0]
  return [...sums]
    .toSorted(([one], [other]) => other - one)
    .map(([rate, { amount, untaxed, gross, shares = [{ name: '', rate }] }]) => {
      counted += amount
      const soFar = subtotal ? coins((discount * counted) / subtotal) : 0
      const net = coins(amount - soFar + taken)
      taken = soFar
      const part = typeof off === 'number' ? 1 - off / 100 : amount ? net / amount : 1
      const taxed = gross === undefined ? net : coins(untaxed * part)
      const added = shares.reduce((sum, share) => sum + coins((taxed * share.rate) / 100), 0)
      const above = gross === undefined ? 0 : coins(gross * part) - net + taxed
      return { rate, tax: coins(added + above), net, ...(shares[0]?.name && { shares }) }
    })
}

/** The shares of each rate by themselves. What has the same name and rate is one tax, as that on books and on pens in Québec. */
export function taxShares(rates: RateTax[], currency: string): (Tax & { net: number })[] {
  const found = new Map<string, Tax & { net: number }>()
  for (const { shares, ...whole } of rates) {
    let rest = whole.tax
    for (const [index, share] of (shares ?? [whole]).entries()) {
      // The last one takes what is left of prices with tax.
      const isLast = !shares || index === shares.length - 1
      const tax = toCoins(isLast ? rest : (whole.net * share.rate) / 100, currency)
      rest -= tax
      const key = JSON.stringify([shares && share, share.rate])
      const same = found.get(key)
      const sum = {
        tax: toCoins(tax + (same?.tax ?? 0), currency),
        net: toCoins(whole.net + (same?.net ?? 0), currency),
      }
      found.set(key, { ...share, ...sum })
    }
  }
  return [...found.values()]
}

const inShares = (rates: RateTax[], currency: string): Tax[] =>
  taxShares(rates, currency).map(({ net, ...tax }) => (rates.length > 1 ? { ...tax, net } : tax))

/**
 * The tax on lines by its rates, the highest first. A line has the usual rate unless it names its own, and bears its share of the
 * discount. Each rate, and each share of one, is rounded by itself, as papers and returns name it. Of prices with tax the tax is what is
 * left above the net amount; a discount in percent (`off`) is taken off them as they are. `tax_by_rate` in the database does the same.
 */
export const taxByRate = (...lines: Parameters<typeof ratesOf>): Tax[] => inShares(ratesOf(...lines), lines[3])

/** "GST 9%" for a tax with a name; nothing for a mere number. */
export const taxName = ({ name, rate }: Pick<Tax, 'name' | 'rate'>, locale: string): string | undefined =>
  name && `${name} ${writePercent(rate, locale)}`

/** "TPS 5% + TVQ 9.975%" */
export const writeShares = (shares: TaxShare[], locale: string): string =>
  shares.map((share) => taxName(share, locale)).join(' + ')

/** The same for customers: with the number under which the company is registered for it, and the amount to which it is added where there are several. */
export function taxOnPaper(
  tax: Tax,
  locale: string,
  of?: { word: string; write: (amount: number) => string },
): string | undefined {
  const { net, number } = tax
  const ofNet = net !== undefined && of && `${of.word} ${of.write(net)}`
  return tax.name && [taxName(tax, locale), ofNet, number && `(${number})`].filter(Boolean).join(' ')
}

type Stored = {
  items?: Json
  discount?: number | null
  /** In percent, where it was given so. */
  discount_rate?: number | null
  tax_rate?: number | null
  tax_amount?: number | null
  currency?: string | null
}

/** What a stored document names as its taxes, which together are what is stored. Of rates that bring none nothing is said. */
export function taxesOf({ items, discount, discount_rate, tax_rate, tax_amount, currency }: Stored): Tax[] {
  const lines = (Array.isArray(items) ? items : []).map((item) => {
    const fields = jsonObject(item ?? null)
    const line = {
      quantity: Number(fields.quantity ?? 1),
      unit_price: Number(fields.unit_price ?? 0),
      price_with_tax: Number(fields.price_with_tax ?? 0),
      discount_pct: Number(fields.discount_pct ?? 0),
      tax_rate: typeof fields.tax_rate === 'number' ? fields.tax_rate : null,
    }
    const sums = lineSums(line, tax_rate ?? 0, currency ?? 'USD')
    const taxes = sharesIn(fields.taxes)
    return { ...sums, amount: Number(fields.amount ?? sums.amount), tax_rate: line.tax_rate, taxes }
  })
  const stored = tax_amount ?? 0
  const isPlain = lines.every((line) => line.tax_rate === null && !line.taxes)
  if (isPlain) return stored ? [{ rate: tax_rate ?? 0, tax: stored }] : []
  const taxes = ratesOf(lines, discount ?? 0, tax_rate ?? 0, currency ?? 'USD', discount_rate)
  const rest = taxes.reduce((sum, one) => sum - one.tax, stored)
  const whole = taxes.map((one, index) =>
    index === 0 ? { ...one, tax: toCoins(one.tax + rest, currency ?? 'USD') } : one,
  )
  return inShares(whole, currency ?? 'USD').filter(({ tax }) => tax !== 0)
}
