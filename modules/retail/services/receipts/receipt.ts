import { toCoins } from '~/packages/core/coins'

/** An order of a sale, as it is stored. */
export type PaidOrder = {
  order_number: number
  currency: string
  total: number
  discount_amount: number
  tip_amount: number
  taxes: unknown
  items: { name: string; quantity: number; total: number }[]
  payments: { payment_method: string; amount: number }[]
}

type Tax = { rate: number; gross: number; tax: number }
const taxesIn = ({ taxes }: PaidOrder) => (Array.isArray(taxes) ? (taxes as Tax[]) : [])

const methods: Record<string, string> = { cash: 'Cash', card: 'Card', online: 'Online' }

/** Sums by a name, each to the cent. */
function sumsBy<One>(
  all: One[],
  nameOf: (one: One) => string | number,
  amountOf: (one: One) => number,
  currency: string,
) {
  const sums = new Map<string | number, number>()
  for (const one of all) sums.set(nameOf(one), toCoins((sums.get(nameOf(one)) ?? 0) + amountOf(one), currency))
  return sums
}

/** What a receipt says of a sale: what was bought, the tax in it by rate, and how it was paid. Papers are English. */
export function receiptOf(orders: PaidOrder[], writeMoney: (amount: number) => string) {
  const currency = orders[0]?.currency ?? 'EUR'
  const sum = (amountOf: (order: PaidOrder) => number) =>
    toCoins(
      orders.reduce((total, order) => total + amountOf(order), 0),
      currency,
    )
  const [discount, tip] = [sum((order) => order.discount_amount), sum((order) => order.tip_amount)]
  const taxes = orders.flatMap(taxesIn)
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
  const paid = sumsBy(
    orders.flatMap(({ payments }) => payments),
    ({ payment_method }) => payment_method,
    ({ amount }) => amount,
    currency,
  )
  return {
    currency,
    number: orders.map(({ order_number }) => order_number).join(', '),
    items: [
      ...orders.flatMap(({ items }) =>
        items.map(({ name, quantity, total }) => ({ name: quantity === 1 ? name : `${quantity} × ${name}`, total })),
      ),
      ...(discount ? [{ name: 'Discount', total: -discount }] : []),
      ...(tip ? [{ name: 'Tip', total: tip }] : []),
    ],
    taxes: Array.from(net, ([rate, amount]) => ({ rate: Number(rate), net: amount, tax: tax.get(rate) ?? 0 })),
    total: toCoins(sum((order) => order.total) + tip, currency),
    paidBy: Array.from(paid, ([method, amount]) =>
      paid.size > 1 ? `${methods[method]} ${writeMoney(amount)}` : methods[method],
    ).join(', '),
  }
}
