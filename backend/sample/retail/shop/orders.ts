/*
 * Makes up sixty days of finished sales and spreads each over orders, order lines and payments,
 * with one till shift per day. `pastSales` works the sales out from day and turn by plain
 * arithmetic, and `orderRows` numbers them and builds the rows. Prices and taxes come from the
 * menu through `itemOf`, and `sumsOf` is the one place where an order is added up, so order,
 * payment and till agree.
 */
import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { itemId, items, taxOf, venue } from './menu'

type Line = { name: string; quantity: number }

/**
 * Rounds to two decimals after each step, so that the tails of binary fractions don't pile up in
 * the sums.
 */
const cents = (amount: number) => Math.round(amount * 100) / 100
/**
 * An unknown name falls back to the first item instead of failing, so a misspelled line would be
 * charged as a flat white.
 */
const itemOf = (name: string) => items.find((item) => item.name === name) ?? items[0]!

/**
 * Menu prices include tax, so tax is taken out of the sum and not added to it; that is why
 * `subtotal` equals `total`. Lines are first gathered by rate, as each rate is taxed on its own
 * sum.
 */
function sumsOf(lines: Line[]) {
  const gross = new Map<number, number>()
  for (const { name, quantity } of lines) {
    const rate = taxOf(itemOf(name))
    gross.set(rate, cents((gross.get(rate) ?? 0) + itemOf(name).price * quantity))
  }
  // A mug for 19 at 25 percent holds 19 * 25 / 125 = 3.80 of tax, and two flat whites for 9 at 15
  // percent hold 9 * 15 / 115, rounded to 1.17.
  const taxes = Array.from(gross, ([rate, sum]) => ({ rate, gross: sum, tax: cents((sum * rate) / (100 + rate)) }))
  const total = cents(taxes.reduce((sum, tax) => sum + tax.gross, 0))
  return { subtotal: total, total, taxes, tax_amount: cents(taxes.reduce((sum, { tax }) => sum + tax, 0)) }
}

/** Who comes again and again, by their place in `regulars`. */
export const regulars = [
  ['Ingrid Solberg', 'ingrid@nordhem.example', 500],
  ['Lars Aas', null, 120],
  ['Hanne Moen', 'hanne.moen@mail.example', 340],
  ['Emil Foss', null, 85],
  ['Nora Vik', 'nora.vik@mail.example', 1210],
  ['Jakob Lie', null, 40],
  ['Tuva Sunde', 'tuva@sunde.example', 655],
  ['Olav Krog', null, 15],
  ['Ragnhild Nygård', 'ragnhild@mail.example', 290],
  ['Per Dahl', null, 60],
  ['Maja Strand', 'maja.strand@mail.example', 410],
  ['Stig Holm', null, 0],
] as const

export const customerId = (name: string) => sampleId(`Shop customer ${name}`)

/**
 * Sales and tills run from day -60 to day -1, so the day of the start has none.
 */
const days = 60
const sellers = ['Oskar Nyman', 'Grace Lee', 'Ben Adeyemi']

/** Some eight sales a day, different ones each time and the same after every start. */
function pastSales(start: SampleStart) {
  // Squares leave 0, 1 or 4 when divided by 5, so a day has 6, 7 or 10 sales. Squaring also
  // removes the minus sign, which `%` would otherwise keep.
  return Array.from({ length: days }, (_, index) => index - days).flatMap((day) =>
    Array.from({ length: 6 + ((day * day) % 5) }, (_, turn) => {
      // Adding `days` makes the day count from 0, so the seed can't be negative and its remainders
      // are valid indexes.
      const seed = (day + days) * 17 + turn * 29
      // One to three lines, five places apart in the menu, so they differ. Seed 17 gives items 23,
      // 4 and 9 of the 24, in quantities 2, 1 and 2.
      const lines = Array.from({ length: 1 + (seed % 3) }, (_line, place) => ({
        name: items[(seed * 7 + place * 5) % items.length]!.name,
        quantity: 1 + ((seed + place) % 2),
      }))
      // Sevenfold seeds are tested first in both `method` and `source`, so a sale paid online is
      // also one from the web: seed 28 is online, although it divides by 4 too.
      return {
        key: `${day} ${turn}`,
        at: start.at(day, `${String(9 + turn).padStart(2, '0')}:${String((seed * 13) % 60).padStart(2, '0')}`),
        day,
        lines,
        method: seed % 7 === 0 ? 'online' : seed % 4 === 0 ? 'cash' : 'card',
        source: seed % 7 === 0 ? 'web' : seed % 6 === 0 ? 'qr' : 'pos',
        customer: seed % 5 === 0 ? regulars[seed % regulars.length] : undefined,
        seller: sellers[seed % sellers.length]!,
      }
    }),
  )
}

const base = { workspace_id: halden, venue_id: venue }
/**
 * Must cover the same days as `pastSales`, or payments would point at a shift that has no row.
 */
const tillDays = Array.from({ length: days }, (_, index) => index - days)
const tillId = (day: number) => sampleId(`Shop till ${day}`)

/**
 * Ids come from the relative day and the turn, so they stay the same while the dates move with the
 * start. Sales arrive in order of time, which makes the order numbers rise with it; `lastNumber`
 * is the highest one given.
 */
export function orderRows(start: SampleStart) {
  const sales = pastSales(start).map((sale, index) => ({
    ...sale,
    id: sampleId(`Shop order ${sale.key}`),
    number: index + 1,
  }))
  // Only cash lies in the till, so sales by card and online don't count towards what it should
  // hold.
  const cashOn = (day: number) =>
    sales
      .filter((sale) => sale.day === day && sale.method === 'cash')
      .reduce((sum, { lines }) => sum + sumsOf(lines).total, 0)
  // Cash received is the total rounded up to the next ten: 23.40 is paid with 30, and exactly 20
  // with 20. Each till starts with 200, and the count matches what is expected except on day -2,
  // when 2.50 is short.
  return {
    epos_orders: sales.map(({ id, number, at, lines, customer, seller, source }) => ({
      ...base,
      ...sumsOf(lines),
      id,
      sale_id: id,
      order_number: number,
      status: 'completed',
      source,
      currency: 'EUR',
      customer_id: customer ? customerId(customer[0]) : null,
      customer_name: customer?.[0] ?? null,
      staff_id: sampleId(`Shop staff ${seller}`),
      staff_name: seller,
      created_at: at,
      completed_at: at,
    })),
    epos_order_items: sales.flatMap(({ id, at, lines }) =>
      lines.map(({ name, quantity }, place) => ({
        workspace_id: halden,
        order_id: id,
        menu_item_id: itemId(name),
        name,
        quantity,
        unit_price: itemOf(name).price,
        total: cents(itemOf(name).price * quantity),
        tax_rate: taxOf(itemOf(name)),
        prep_time_minutes: itemOf(name).minutes ?? null,
        sort_order: place,
        created_at: at,
      })),
    ),
    epos_payments: sales.map(({ id, at, lines, method, day }) => ({
      workspace_id: halden,
      order_id: id,
      amount: sumsOf(lines).total,
      received: method === 'cash' ? Math.ceil(sumsOf(lines).total / 10) * 10 : null,
      payment_method: method,
      // Paid at the card service, which has to give it back.
      charge_id: method === 'online' ? `pi_sample_${id.slice(0, 8)}` : null,
      till_shift_id: tillId(day),
      created_at: at,
    })),
    epos_till_shifts: tillDays.map((day) => ({
      ...base,
      id: tillId(day),
      staff_id: sampleId('Shop staff Oskar Nyman'),
      staff_name: 'Oskar Nyman',
      currency: 'EUR',
      opening_float: 200,
      opened_at: start.at(day, '08:50'),
      closed_at: start.at(day, '18:05'),
      expected: cents(200 + cashOn(day)),
      counted: cents(200 + cashOn(day) - (day === -2 ? 2.5 : 0)),
    })),
    lastNumber: sales.length,
  }
}
