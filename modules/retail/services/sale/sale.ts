import { coinDigits, toCoins } from '~/packages/core/coins'

export type SaleLine = { itemId: string; name: string; price: number; taxRate: number; quantity: number }

/** An order that waited on a table or under a name, and is paid with this sale. It stays as it is. */
export type WaitingOrder = {
  id: string
  number: number
  tableNumber: string | null
  lines: SaleLine[]
  /** What a guest was promised when they ordered. */
  discount?: number
}

export type Customer = { id: string; name: string; email: string; loyalty_points: number }

export type Payment = { method: 'cash' | 'card'; amount: number; received?: number }

/** What is being rung up. The device keeps it until it is paid or parked; its id lets the backend take it once. */
export type Sale = {
  id: string
  /** The parked order that the lines are from. */
  orderId?: string
  /** With which it was taken to the counter. */
  linesBefore?: SaleLine[]
  lines: SaleLine[]
  orders: WaitingOrder[]
  customer: Customer | null
  /** What the customer pays with points, as far as there is something left to pay. */
  points: number
  /** What was allowed at the counter: comps, and what a new price takes away, which is a discount. */
  allowed: { amount: number; reason: string; isDiscount?: boolean }[]
  payments: Payment[]
}

/** How many points are worth one unit of the currency. */
export const pointsPerUnit = 100

export const newSale = (): Sale => ({
  id: crypto.randomUUID(),
  lines: [],
  orders: [],
  customer: null,
  points: 0,
  allowed: [],
  payments: [],
})

export const isEmpty = (sale: Sale): boolean => sale.lines.length === 0 && sale.orders.length === 0

export const countItems = ({ lines, orders }: Sale): number =>
  [...lines, ...orders.flatMap((order) => order.lines)].reduce((sum, { quantity }) => sum + quantity, 0)

type Sold = { id: string; name: string; price: number; tax_rate: number | null; is_taxable: boolean }

const taxRateOf = ({ is_taxable, tax_rate }: Sold) => (is_taxable ? (tax_rate ?? 0) : 0)

/** One more of an item. */
export function addItem(sale: Sale, item: Sold): Sale {
  const known = sale.lines.find(({ itemId }) => itemId === item.id)
  if (known) return setQuantity(sale, item.id, known.quantity + 1)
  const line = { itemId: item.id, name: item.name, price: item.price, taxRate: taxRateOf(item), quantity: 1 }
  return { ...sale, lines: [...sale.lines, line] }
}

export const setQuantity = (sale: Sale, itemId: string, quantity: number): Sale =>
  ended({
    ...sale,
    lines: sale.lines
      .map((line) => (line.itemId === itemId ? { ...line, quantity } : line))
      .filter((line) => line.quantity > 0),
  })

export const putBack = (sale: Sale, orderId: string): Sale =>
  ended({ ...sale, orders: sale.orders.filter(({ id }) => id !== orderId) })

/** Where nothing is left the next thing begins another sale: what was allowed or sent for this one is none of its. */
const ended = (sale: Sale): Sale => (isEmpty(sale) ? { ...newSale(), customer: sale.customer } : sale)

type Known = { items: Sold[]; orders: WaitingOrder[]; allowed: Sale['allowed'] }

/** The sale as the backend knows it: at the prices of today, with the orders as they are now and what was allowed. */
export function corrected(sale: Sale, { items, orders, allowed }: Known): Sale {
  const known = new Map(items.map((item) => [item.id, item]))
  const lines = sale.lines.map((line) => {
    const item = known.get(line.itemId)
    return item ? { ...line, price: item.price, taxRate: taxRateOf(item) } : line
  })
  const waiting = new Map(orders.map((order) => [order.id, order]))
  return { ...sale, lines, allowed, orders: sale.orders.flatMap(({ id }) => waiting.get(id) ?? []) }
}

/** Sums in whole coins: binary numbers cannot hold 4.35. */
const coinsIn = (amount: number, currency: string) => Math.round(toCoins(amount, currency) * 10 ** coinDigits(currency))

/** Points that pay for a sum, and what they are worth: never more than there is to pay, and always whole coins. */
export function redeem(wanted: number, balance: number, due: number, currency: string) {
  const scale = 10 ** coinDigits(currency)
  const most = Math.min(wanted, balance, Math.floor((coinsIn(due, currency) * pointsPerUnit) / scale))
  const coins = Math.max(0, Math.floor((most * scale) / pointsPerUnit))
  return { points: Math.ceil((coins * pointsPerUnit) / scale), value: coins / scale }
}

/** The tax that a sum of lines contains, for each rate after the discount. The last rate takes what is left of that. */
function taxIn(lines: SaleLine[], subtotal: number, discount: number, currency: string): number {
  const gross = new Map<number, number>()
  for (const { taxRate, price, quantity } of lines) {
    gross.set(taxRate, (gross.get(taxRate) ?? 0) + coinsIn(price * quantity, currency))
  }
  let discountLeft = discount
  return [...gross]
    .sort(([one], [other]) => one - other)
    .reduce((sum, [rate, coins], index, all) => {
      const part = index === all.length - 1 ? discountLeft : Math.round((discount * coins) / subtotal)
      discountLeft -= part
      return sum + Math.round(((coins - part) * rate) / (100 + rate))
    }, 0)
}

export function totalsOf(sale: Sale, currency: string) {
  const scale = 10 ** coinDigits(currency)
  const lines = [...sale.lines, ...sale.orders.flatMap((order) => order.lines)]
  const subtotal = lines.reduce((sum, { price, quantity }) => sum + coinsIn(price * quantity, currency), 0)
  const sumOf = (amounts: number[]) => amounts.reduce((sum, amount) => sum + coinsIn(amount, currency), 0)
  const promised = Math.min(subtotal, sumOf(sale.orders.map(({ discount = 0 }) => discount)))
  const allowed = Math.min(subtotal, promised + sumOf(sale.allowed.map(({ amount }) => amount)))
  const free = Math.min(allowed, sumOf(sale.allowed.map(({ amount, isDiscount }) => (isDiscount ? 0 : amount))))
  const balance = sale.customer?.loyalty_points ?? 0
  const redeemed = redeem(sale.points, balance, (subtotal - allowed) / scale, currency)
  const discount = allowed + coinsIn(redeemed.value, currency)
  const total = subtotal - discount
  const paid = sale.payments.reduce((sum, { amount }) => sum + coinsIn(amount, currency), 0)
  return {
    subtotal: subtotal / scale,
    allowed: allowed / scale,
    /** The part of it that was given for free. The rest is a discount, also what guests were promised when they ordered. */
    free: free / scale,
    redeemed,
    tax: taxIn(lines, subtotal, discount, currency) / scale,
    total: total / scale,
    /** Still to pay. */
    due: (total - paid) / scale,
  }
}

/** The notes of currencies. */
const notesOf: Record<string, number[] | undefined> = {
  EUR: [5, 10, 20, 50, 100, 200],
  USD: [5, 10, 20, 50, 100],
  GBP: [5, 10, 20, 50],
  NOK: [50, 100, 200, 500, 1000],
  SEK: [20, 50, 100, 200, 500, 1000],
  DKK: [50, 100, 200, 500],
  CHF: [10, 20, 50, 100, 200, 1000],
  ISK: [500, 1000, 2000, 5000, 10_000],
  PLN: [10, 20, 50, 100, 200, 500],
  CZK: [100, 200, 500, 1000, 2000, 5000],
  HUF: [500, 1000, 2000, 5000, 10_000, 20_000],
  CAD: [5, 10, 20, 50, 100],
  AUD: [5, 10, 20, 50, 100],
  NZD: [5, 10, 20, 50, 100],
  JPY: [1000, 5000, 10_000],
}

/** Sums that people hand over: the exact one, and the next ones that notes of the currency come to. */
export function cashChoices(due: number, currency: string): number[] {
  const unit = coinDigits(currency) === 0 ? 100 : 1
  const notes = notesOf[currency] ?? [5, 10, 20, 50, 100].map((note) => note * unit)
  const round = notes.map((note) => Math.ceil(Number((due / note).toPrecision(12))) * note).filter((sum) => sum > due)
  return [due, ...[...new Set(round)].sort((one, other) => one - other)].slice(0, 6)
}

/** The sale once some money is added. More cash than is due gives change, more by card is a tip. */
export function pay(sale: Sale, currency: string, method: Payment['method'], given: number): Sale {
  const { due } = totalsOf(sale, currency)
  const amount = method === 'cash' ? Math.min(given, due) : given
  return { ...sale, payments: [...sale.payments, { method, amount, ...(method === 'cash' && { received: given }) }] }
}

/** A sale on the way to be paid, with the money that was given before. What no longer fits goes back. */
export function keepPayments(sale: Sale, currency: string): Sale {
  const { total } = totalsOf(sale, currency)
  const payments = sale.payments.filter((_, index, all) => {
    const paid = all.slice(0, index + 1).reduce((sum, { amount }) => sum + coinsIn(amount, currency), 0)
    return paid <= coinsIn(total, currency)
  })
  return payments.length === sale.payments.length ? sale : { ...sale, payments }
}

const requestedLine = ({ itemId, taxRate, ...line }: SaleLine) => ({ ...line, item_id: itemId, tax_rate: taxRate })

/** What goes to the backend. It reads the prices itself; those here count for sales without a connection. */
export function saleRequest(sale: Sale, currency: string) {
  const { total, due, redeemed } = totalsOf(sale, currency)
  return {
    id: sale.id,
    ...(sale.orderId && { order_id: sale.orderId }),
    ...(sale.linesBefore && { lines_before: sale.linesBefore.map(requestedLine) }),
    lines: sale.lines.map(requestedLine),
    orders: sale.orders.map(({ id }) => id),
    customer_id: sale.customer?.id ?? null,
    points: redeemed.points,
    total,
    tip: Math.max(0, -due),
    payments: sale.payments,
  }
}
