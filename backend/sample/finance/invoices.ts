import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { goods, itemId } from './stock/goods'

type Invoice = {
  number: number
  customer: string
  owner: string
  status: 'draft' | 'sent' | 'paid' | 'voided'
  /** With tax, which is a quarter of the price. */
  total: number
  issued: number
  currency?: string
  /** The one of our companies that bills. */
  seller?: string
}

/** The latest ones, which people know. All are due after thirty days, so two of them are late. */
const known: [number, string, string, Invoice['status'], number, number][] = [
  [2067, 'Nordhem Living', 'Maya Okafor', 'draft', 32_000, 0],
  [2066, 'Restaurant Aska', 'Jonas Lind', 'sent', 4100, -2],
  [2065, 'Hotel Marés', 'Aiko Maeda', 'sent', 19_250, -3],
  [2064, 'Kaffehuset Ro', 'Jonas Lind', 'paid', 7200, -6],
  [2063, 'Museum Nordhavn', 'Priya Raman', 'sent', 1860.5, -7],
  [2061, 'Lindqvist Hotels', 'Maya Okafor', 'paid', 38_400, -9],
  [2058, 'Norra Kontor', 'Samir Haddad', 'sent', 16_480, -35],
  [2057, 'Fischer & Daughters', 'Priya Raman', 'paid', 21_437.5, -36],
  [2054, 'Brevik Shipping', 'Samir Haddad', 'sent', 15_600, -42],
  [2052, 'Osteria Bruna', 'Jonas Lind', 'paid', 13_980, -45],
  [2051, 'Café Linnea', 'Maya Okafor', 'voided', 470, -47],
  [2049, 'Atelier Mori', 'Aiko Maeda', 'paid', 16_250, -50],
  [2047, 'Solvang Bad', 'Jonas Lind', 'paid', 11_575, -54],
  [2046, 'Pensjonat Fjell', 'Priya Raman', 'paid', 28_840, -55],
  [2043, 'Lumen Gallery', 'Priya Raman', 'paid', 19_960, -58],
]

const prices = [7450, 28_200, 14_100, 10_900, 42_600, 17_000, 34_050]

/** Paid in kroner at a time of which nobody knows the rates: they wait for their entry in the books. */
const kroner = [9, 29]

/** Two years of earlier business with the same customers. */
const earlier = Array.from({ length: 112 }, (_, index): Invoice => {
  const [, customer, owner] = known[(index * 4) % known.length]!
  const number = 2042 - index
  return {
    number,
    customer,
    owner,
    status: index % 28 === 27 ? 'voided' : 'paid',
    total: prices[index % prices.length]!,
    issued: -62 - index * 6,
    currency: kroner.includes(index) ? 'NOK' : 'EUR',
    // The shop sent a few bills of its own, long ago.
    seller: index > 40 && index % 30 === 0 ? 'Halden Shop AS' : undefined,
  }
})

/** What sells most: plates, bowls and cups. */
const usual = [0, 1, 2, 4, 5].map((place) => goods[place]!)

/** So many of two kinds, and what is left over for the way. */
function linesOf(number: number, total: number) {
  let left = total / 1.25
  const lines = [0.6, 1].flatMap((share, place) => {
    const [name, , , unit_price] = usual[(number + place * 2) % usual.length]!
    const quantity = Math.floor((left * share) / unit_price)
    left -= quantity * unit_price
    return quantity > 0 ? [{ description: name, item_id: itemId(name), quantity, unit_price }] : []
  })
  const delivery = Math.round(left * 100) / 100
  return [
    ...lines,
    ...(delivery > 0 ? [{ description: 'Packing and delivery', quantity: 1, unit_price: delivery }] : []),
  ]
}

function invoiceRow(
  { number, customer, owner, status, total, issued, currency = 'EUR', seller = 'Halden Ceramics AS' }: Invoice,
  start: SampleStart,
) {
  const paidAfter = Math.min(-issued, 14 + (number % 15))
  return {
    id: sampleId(`Invoice ${number}`),
    workspace_id: halden,
    invoice_number: `INV-${String(number).padStart(5, '0')}`,
    status,
    currency,
    entity_id: sampleId(seller),
    company_id: sampleId(customer),
    // Templates are shown with the latest one, and with the person there.
    contact_id: customer === 'Nordhem Living' && status === 'draft' ? sampleId('Ingrid Solberg') : null,
    issue_date: start.day(issued),
    due_date: start.day(issued + 30),
    tax_rate: 25,
    items: linesOf(number, total),
    amount_paid: status === 'paid' ? total : 0,
    ...(['sent', 'paid'].includes(status) && { sent_at: start.at(issued, '10:05') }),
    ...(status === 'paid' && { viewed_at: start.at(Math.min(issued + 1, -1), '08:40') }),
    paid_at: status === 'paid' ? start.at(issued + paidAfter, '10:00') : null,
    created_by: sampleId(owner),
    // Also the one of today was made before whoever starts the sample early makes another.
    created_at: start.at(issued, '00:00'),
  }
}

const invoices = [
  ...known.map(([number, customer, owner, status, total, issued]) => ({
    number,
    customer,
    owner,
    status,
    total,
    issued,
  })),
  ...earlier,
]

/** The orders of a quarter that these invoices ask to be paid, the first one first. */
export const billedOrders = invoices
  .filter(({ status, issued }) => ['sent', 'paid'].includes(status) && issued > -85)
  .map(({ number, customer, status, total, issued }) => ({
    invoice: sampleId(`Invoice ${number}`),
    customer,
    lines: linesOf(number, total),
    day: issued - 3,
    steps: status === 'paid' ? ['confirmed', 'shipped', 'closed'] : ['confirmed', 'shipped'],
  }))
  .toReversed()

export default sample({
  rows: (start) => ({
    document_counters: [{ workspace_id: halden, prefix: 'INV', last_number: 2067 }],
    invoices: invoices.map((invoice) => invoiceRow(invoice, start)),
    invoice_events: known
      .filter(([, , , status, , issued]) => status === 'sent' && issued < -30)
      .map(([number, , owner, , , issued]) => ({
        id: sampleId(`Reminder of invoice ${number}`),
        workspace_id: halden,
        invoice_id: sampleId(`Invoice ${number}`),
        kind: 'reminded',
        created_by: sampleId(owner),
        created_at: start.at(issued + 32, '09:30'),
      })),
  }),
  async afterwards(sql) {
    await sql.query(
      `select post_invoice_to_gl(id) from invoices where workspace_id = $1 and status = 'paid' and currency = 'EUR' order by paid_at`,
      [halden],
    )
  },
})
