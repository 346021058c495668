import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { itemId, items, venue } from './shop/menu'

const base = { workspace_id: halden, venue_id: venue }

const suppliers = [
  ['Fjord Coffee Roasters', 'orders@fjordcoffee.example', '+47 22 55 01 10'],
  ['Bakehouse Nord', 'hello@bakehousenord.example', '+47 22 55 01 24'],
  ['Halden kiln hall', 'marco@halden.example', null],
] as const
const supplierId = (name: string) => sampleId(`Shop supplier ${name}`)

/** What the pieces cost that the shop sells for their price. */
const costOf = (price: number) => Math.round(price * 38) / 100
const priceOf = (name: string) => items.find((item) => item.name === name)?.price ?? 0

const orderOf = (number: string, lines: [name: string, quantity: number][]) => {
  const written = lines.map(([name, quantity]) => ({
    item_id: itemId(name),
    name,
    quantity,
    unit_cost: costOf(priceOf(name)),
  }))
  const total = Math.round(written.reduce((sum, { quantity, unit_cost }) => sum + quantity * unit_cost, 0) * 100) / 100
  const supplier_id = supplierId('Halden kiln hall')
  return {
    ...base,
    id: sampleId(`Shop ${number}`),
    po_number: number,
    supplier_id,
    currency: 'EUR',
    total,
    subtotal: total,
    items: written,
  }
}

const wheel = sampleId('Shop pottery wheel')
export default sample({
  rows: (start) => ({
    business_locations: [
      {
        id: sampleId('Halden Shop, Oslo'),
        workspace_id: halden,
        name: 'Halden Shop, Oslo',
        location_type: 'shop',
        country_code: 'NO',
        currency: 'EUR',
        timezone: 'Europe/Oslo',
        phone: '+47 22 55 01 00',
        entity_id: sampleId('Halden Shop AS'),
      },
    ],
    epos_suppliers: suppliers.map(([name, email, phone]) => ({ ...base, id: supplierId(name), name, email, phone })),
    document_counters: [{ workspace_id: halden, prefix: `purchase order ${venue}`, last_number: 2 }],
    epos_purchase_orders: [
      {
        ...orderOf('PO-000001', [
          ['Mug, pine', 24],
          ['Soup bowl', 12],
        ]),
        status: 'received',
        created_at: start.at(-24, '10:15'),
        expected_date: start.day(-18),
        received_date: start.at(-18, '11:30'),
      },
      {
        ...orderOf('PO-000002', [
          ['Dinner plate', 24],
          ['Cobalt bottle', 6],
          ['Terracotta jar', 6],
        ]),
        status: 'ordered',
        created_at: start.at(-2, '14:20'),
        expected_date: start.day(1),
        notes: 'Comes with the van from the kiln hall',
      },
    ],
    epos_rental_items: [
      {
        ...base,
        id: wheel,
        name: 'Pottery wheel',
        category: 'Throwing',
        description: 'With bat pins and splash pan',
        price_per_day: 40,
        quantity_available: 2,
        deposit_amount: 150,
        requires_deposit: true,
      },
    ],
    epos_rental_bookings: [
      { key: 'past', from: -9, to: -7, status: 'completed', deposit_paid: true, notes: 'Hanne Moen, +47 22 55 01 31' },
      { key: 'now', from: -1, to: 1, status: 'active', deposit_paid: true, notes: 'Emil Foss, +47 22 55 01 42' },
      { key: 'next', from: 5, to: 7, status: 'pending', deposit_paid: false, notes: 'Tuva Sunde, tuva@sunde.example' },
    ].map(({ key, from, to, ...booking }) => ({
      ...base,
      ...booking,
      id: sampleId(`Shop rental ${key}`),
      rental_item_id: wheel,
      items: [{ id: wheel, name: 'Pottery wheel' }],
      start_datetime: start.at(from, '09:00'),
      end_datetime: start.at(to, '17:00'),
      currency: 'EUR',
      subtotal: 120,
      total: 120,
      deposit_amount: 150,
    })),
  }),
})
