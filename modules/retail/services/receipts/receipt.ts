/*
 * Folds the stored orders of one sale into the lines, taxes, total and payment text of one
 * receipt. It loads and draws nothing: the caller passes in the orders, a way to write money and a
 * translator. Taxes are read from stored JSON, summed by rate, and then handed to taxShares for
 * the split into named parts. Sums pass through toCoins, so that no binary remainders reach the
 * paper.
 */
import { toCoins } from '~/packages/core/coins'
import { taxShares } from '~/packages/core/documents/taxes'
import { sharesIn } from '~/packages/core/documents/taxShares'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import { jsonObject } from '~/packages/db/jsonObject'

/** An order of a sale, as it is stored. */
export type PaidOrder = {
  order_number: number
  currency: string
  total: number
  discount_amount: number
  tip_amount: number
  taxes: unknown
  items: { name: string; quantity: number; total: number }[]
  payments: { payment_method: string; amount: number; status: string }[]
}

/**
 * The stored value is unknown, so anything but a list counts as no taxes.
 */
const taxesIn = ({ taxes }: PaidOrder) =>
  (Array.isArray(taxes) ? taxes : []).map(jsonObject).map(({ rate, gross, tax, shares }) => ({
    rate: Number(rate),
    gross: Number(gross),
    tax: Number(tax),
    shares: sharesIn(shares),
  }))

const methods = {
  cash: text('letters:receipt.cash', 'Cash'),
  card: text('letters:receipt.card', 'Card'),
  online: text('letters:receipt.online', 'Online'),
}

/** Sums by a name, each to the cent. */
function sumsBy<One>(
  all: One[],
  nameOf: (one: One) => string | number,
  amountOf: (one: One) => number,
  currency: string,
) {
  // Rounding after each addition keeps 0.1 + 0.2 at 0.3. A Map keeps the order in which names
  // first came, which becomes the order on the receipt.
  const sums = new Map<string | number, number>()
  for (const one of all) sums.set(nameOf(one), toCoins((sums.get(nameOf(one)) ?? 0) + amountOf(one), currency))
  return sums
}

/** What a receipt says of a sale: what was bought, the tax in it by rate and name, and how it was paid. */
export function receiptOf(orders: PaidOrder[], writeMoney: (amount: number) => string, t: Translate) {
  // The first order sets the currency for the whole sale; nothing is converted. Without orders it
  // is EUR and the sums are 0.
  const currency = orders[0]?.currency ?? 'EUR'
  const sum = (amountOf: (order: PaidOrder) => number) =>
    toCoins(
      orders.reduce((total, order) => total + amountOf(order), 0),
      currency,
    )
  const methodOf = (name: string | number) => {
    const known = Object.entries(methods).find(([method]) => method === name)?.[1]
    return known && t(known.key, known.english)
  }
  const [discount, tip] = [sum((order) => order.discount_amount), sum((order) => order.tip_amount)]
  const taxes = orders.flatMap(taxesIn)
  // Net is gross less tax, such as 38 − 7.6 = 30.4. Both maps come from the same list, so they
  // have the same rates.
  const net = sumsBy(
    taxes,
    ({ rate }) => rate,
    ({ gross, tax }) => gross - tax,
    currency,
  )
  const tax = sumsBy(
    taxes,
    ({ rate }) => rate,
    (one) => one.tax,
    currency,
  )
  // Refunded payments stay in, because the money did come in that way; what went back is told
  // separately.
  const paid = sumsBy(
    orders.flatMap(({ payments }) => payments.filter(({ amount }) => amount > 0)),
    ({ payment_method }) => payment_method,
    ({ amount }) => amount,
    currency,
  )
  const refunded = sum(({ payments }) =>
    payments.reduce((total, { amount, status }) => (status === 'refunded' ? total + amount : total), 0),
  )
  // Amounts are written only where there are several methods or a refund: "Cash" alone, but "Cash
  // €40, Card €3".
  const ways = Array.from(paid, ([method, amount]) =>
    paid.size > 1 || refunded ? `${methodOf(method)} ${writeMoney(amount)}` : methodOf(method),
  )
  // Discount and tip become lines of their own, so the lines add up to the total: 38 + 4.35 − 0.35
  // + 1 = 43. The tip is added to the total because the totals of orders leave it out.
  return {
    currency,
    number: orders.map(({ order_number }) => order_number).join(', '),
    items: [
      ...orders.flatMap(({ items }) =>
        items.map(({ name, quantity, total }) => ({ name: quantity === 1 ? name : `${quantity} × ${name}`, total })),
      ),
      ...(discount ? [{ name: t('letters:receipt.discount', 'Discount'), total: -discount }] : []),
      ...(tip ? [{ name: t('letters:receipt.tip', 'Tip'), total: tip }] : []),
    ],
    taxes: taxShares(
      Array.from(net, ([rate, amount]) => ({
        rate: Number(rate),
        net: amount,
        tax: tax.get(rate) ?? 0,
        shares: taxes.find((one) => one.rate === rate && one.shares)?.shares,
      })),
      currency,
    ),
    total: toCoins(sum((order) => order.total) + tip, currency),
    paidBy: [
      ...ways,
      ...(refunded ? [`${t('letters:receipt.refunded', 'Refunded')} ${writeMoney(refunded)}`] : []),
    ].join(', '),
  }
}
