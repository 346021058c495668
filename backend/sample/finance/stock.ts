/*
 * Builds the sample's stock and plays three months of trade through the database's own functions.
 * The rows set up items, prices and a recipe; then the opening stock is counted, purchase orders
 * are saved, and firings, sales and deliveries run in order of their days. Each of these sets back
 * the movements dated later than its own day, which works only while the steps run from the
 * earliest to the latest. At the end invoices are tied to their orders, and the difference between
 * stock and books is posted.
 */
import type { Sql } from '~/backend/server/database/database'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { billedOrders } from './invoices'
import { goods, itemId } from './stock/goods'

const marco = sampleId('Marco Conti')

type Item = {
  name: string
  sku: string
  category: string
  type: 'material' | 'component' | 'finished' | 'packaging'
  uom: string
  cost: number
  /**
   * Stored as zero when missing, whereas a missing reorder point is stored as null.
   */
  price?: number
  /** What there is today, as long as no order below changes it. */
  stock: number
  reorder?: number
  /**
   * Shelf life. Giving it also makes the item perishable and tracked by lot. Its opening lot
   * expires after months * 30 - 280 days, so 24 months give 440 days from the start and 12 give
   * 80.
   */
  months?: number
}

/**
 * Purchases and the recipe find an item by its name, so a new name has to be changed there as
 * well. Cobalt oxide starts at zero and receives 20 kilos, which keeps it under its reorder point
 * of 50.
 */
const materials: [
  name: string,
  category: string,
  uom: string,
  cost: number,
  stock: number,
  reorder?: number,
  months?: number,
][] = [
  ['Stoneware clay', 'Clay', 'kg', 0.62, 4200, 1500],
  ['Porcelain', 'Clay', 'kg', 1.24, 860, 400],
  ['Red earthenware', 'Clay', 'kg', 0.48, 1100, 300],
  ['Paper clay', 'Clay', 'kg', 1.1, 90],
  ['Casting slip', 'Clay', 'l', 0.9, 320, 200, 12],
  ['Grog, fine', 'Clay', 'kg', 0.7, 260],
  ['Transparent glaze', 'Glazes', 'kg', 3.46, 148, 60, 24],
  ['Celadon glaze', 'Glazes', 'kg', 6.4, 42, 40, 24],
  ['Blue glaze, cone 6', 'Glazes', 'kg', 7.1, 66, 30, 24],
  ['Matt white glaze', 'Glazes', 'kg', 4.2, 81, 40, 24],
  ['Tenmoku glaze', 'Glazes', 'kg', 5.3, 24, 10, 24],
  ['Ash glaze', 'Glazes', 'kg', 5.9, 18, 10, 24],
  ['Kiln wash', 'Glazes', 'kg', 4.8, 35, 10],
  ['Cobalt oxide', 'Oxides', 'kg', 38, 0, 50, 36],
  ['Iron oxide', 'Oxides', 'kg', 6.2, 64, 20],
  ['Copper carbonate', 'Oxides', 'kg', 19, 12, 5],
  ['Tin oxide', 'Oxides', 'kg', 44, 9, 5],
  ['Titanium dioxide', 'Oxides', 'kg', 8.1, 30, 10],
  ['Manganese dioxide', 'Oxides', 'kg', 7.4, 14],
  ['Zinc oxide', 'Oxides', 'kg', 6.9, 22, 10],
  ['Feldspar', 'Oxides', 'kg', 1.1, 410, 150],
  ['Quartz', 'Oxides', 'kg', 0.8, 380, 150],
  ['Kaolin', 'Oxides', 'kg', 0.9, 290, 100],
  ['Whiting', 'Oxides', 'kg', 0.5, 240, 80],
]
const packaging: typeof materials = [
  ['Carton for six plates', 'Packaging', 'each', 0.72, 640, 500],
  ['Carton for twelve cups', 'Packaging', 'each', 0.81, 910, 400],
  ['Carton, large', 'Packaging', 'each', 1.4, 180, 100],
  ['Tissue paper', 'Packaging', 'sheet', 0.02, 9600, 4000],
  ['Honeycomb wrap', 'Packaging', 'm', 0.31, 700, 300],
  ['Care card', 'Packaging', 'each', 0.11, 3400, 1000],
  ['Label', 'Packaging', 'each', 0.03, 8200, 2000],
  ['Tape', 'Packaging', 'roll', 1.9, 46, 20],
  ['Pallet', 'Packaging', 'each', 9.5, 22, 10],
  ['Stretch film', 'Packaging', 'roll', 6.8, 14, 5],
]
const components: typeof materials = [
  ['Cork lid, 9 cm', 'Parts', 'each', 0.9, 420, 200],
  ['Felt pad', 'Parts', 'each', 0.04, 6100, 2000],
  ['Brass handle', 'Parts', 'each', 2.6, 130, 60],
  ['Leather strap', 'Parts', 'each', 1.8, 88, 40],
  ['Wooden base', 'Parts', 'each', 3.2, 74, 30],
  ['Lamp fitting', 'Parts', 'each', 4.4, 51, 20],
  ['Kiln element', 'Spare parts', 'each', 74, 4, 4],
  ['Kiln shelf', 'Spare parts', 'each', 58, 6, 2],
  ['Thermocouple', 'Spare parts', 'each', 41, 3, 2],
  ['Wheel belt', 'Spare parts', 'each', 24, 5, 2],
]
/**
 * Makes the function that map calls with each tuple and its index. The SKU comes from the place in
 * the list: cobalt oxide, the fourteenth, is RAW-014, and a tuple put in the middle renumbers
 * those after it.
 */
const itemOf =
  (type: Item['type'], prefix: string) =>
  ([name, category, uom, cost, stock, reorder, months]: (typeof materials)[number], index: number): Item => ({
    name,
    category,
    type,
    uom,
    cost,
    stock,
    reorder,
    months,
    sku: `${prefix}-${String(index + 1).padStart(3, '0')}`,
  })
const items: Item[] = [
  ...materials.map(itemOf('material', 'RAW')),
  ...packaging.map(itemOf('packaging', 'PAC')),
  ...components.map(itemOf('component', 'PRT')),
  ...goods.map(([name, sku, cost, price, stock]): Item => ({
    name,
    sku,
    cost,
    price,
    stock,
    category: 'Tableware',
    type: 'finished',
    uom: 'each',
  })),
]

type Purchase = {
  supplier: string
  lines: [item: string, quantity: number, cost: number][]
  day: number
  /**
   * The day of delivery. Without it nothing is received, and zero counts as missing too, since the
   * code only tests for a truthy value.
   */
  came?: number
  /**
   * A draft is saved but not sent. A closed order is received, billed, paid and only then closed.
   * Left out, the order is sent and, if it came, received, with no payment.
   */
  end?: 'closed' | 'draft'
}
/**
 * The place of an order makes its id, and the one for cobalt oxide is fetched again below as
 * Purchase 7, so new orders belong at the end.
 */
const purchases: Purchase[] = [
  { supplier: 'Leirverket', lines: [['Stoneware clay', 2000, 0.61]], day: -84, came: -77, end: 'closed' },
  {
    supplier: 'Brett & Eske',
    lines: [
      ['Carton for six plates', 800, 0.7],
      ['Carton for twelve cups', 600, 0.8],
    ],
    day: -70,
    came: -63,
    end: 'closed',
  },
  { supplier: 'Glasurhuset', lines: [['Transparent glaze', 100, 3.46]], day: -52, came: -44, end: 'closed' },
  { supplier: 'Ovnservice Øst', lines: [['Kiln element', 6, 74]], day: -40, came: -31 },
  { supplier: 'Lindblom Lera', lines: [['Porcelain', 500, 1.24]], day: -26, came: -14 },
  { supplier: 'Tråd og Trykk', lines: [['Care card', 2000, 0.11]], day: -6 },
  { supplier: 'Skogholt Paller', lines: [['Pallet', 40, 9.5]], day: -1, end: 'draft' },
  { supplier: 'Oksid & Pigment', lines: [['Cobalt oxide', 25, 38.4]], day: -12, came: -3 },
]

/**
 * A good is given by its place in goods, so reordering that list changes what is sold here. Empty
 * steps leave the order as it was first saved.
 */
type Sale = { customer: string; lines: [good: number, quantity: number][]; day: number; steps: string[] }
const current: Sale[] = [
  {
    customer: 'Hotel Marés',
    lines: [
      [3, 20],
      [4, 120],
    ],
    day: -8,
    steps: ['confirmed', 'shipped'],
  },
  {
    customer: 'Nordhem Living',
    lines: [
      [0, 240],
      [1, 240],
      [5, 120],
    ],
    day: -5,
    steps: ['confirmed'],
  },
  { customer: 'Restaurant Aska', lines: [[2, 60]], day: -4, steps: ['confirmed'] },
  { customer: 'Osteria Bruna', lines: [[7, 24]], day: -3, steps: ['confirmed'] },
  { customer: 'Kaffehuset Ro', lines: [[5, 48]], day: -2, steps: ['cancelled'] },
  {
    customer: 'Lindqvist Hotels',
    lines: [
      [4, 300],
      [0, 120],
    ],
    day: -1,
    steps: [],
  },
  { customer: 'Museum Nordhavn', lines: [[14, 12]], day: 0, steps: [] },
]

/** Runs as Marco, and gives what it moved the time at which it happened. */
async function happen(sql: Sql, at: string, id: string, query: string, values: unknown[]) {
  // The query goes first because the update looks for what it left behind. Only later movements
  // are set back, so those of an earlier step keep their time, and none is ever moved forward.
  await sql.query(query, values)
  await sql.query('update erp_inventory_movements set occurred_at = $2 where ref_id = $1 and occurred_at > $2', [
    id,
    at,
  ])
}

const buy = async (sql: Sql, start: SampleStart, { supplier, lines, day, end }: Purchase, id: string) => {
  const order = {
    company_id: sampleId(supplier),
    supplier_name: supplier,
    currency: 'EUR',
    order_date: start.day(day),
    expected_date: start.day(day + 10),
  }
  const ordered = lines.map(([name, quantity, unit_cost]) => ({
    item_id: itemId(name),
    description: name,
    quantity,
    unit_cost,
    tax_rate: 25,
  }))
  await sql.query('select save_purchase_order($1, $2, $3, $4)', [
    halden,
    id,
    JSON.stringify(order),
    JSON.stringify(ordered),
  ])
  // Closed orders too are just sent here, as their goods come later in the run.
  if (end !== 'draft') await sql.query(`select set_purchase_order_status($1, 'sent')`, [id])
}

const linesOf = (lines: Sale['lines']) =>
  lines.map(([good, quantity]) => {
    // Takes the price from goods and not from a price list. A place outside goods would throw
    // here.
    const [description, , , unit_price] = goods[good]!
    return { item_id: itemId(description), description, quantity, unit_price }
  })
/**
 * The billed orders must come first: their index here is then also their index in billedOrders, by
 * which invoices find their sales at the end.
 */
const orders = [...billedOrders, ...current.map((sale) => ({ ...sale, lines: linesOf(sale.lines) }))]

const sell = async (
  sql: Sql,
  start: SampleStart,
  { customer, lines, day, steps }: (typeof orders)[number],
  id: string,
) => {
  const order = {
    customer_company_id: sampleId(customer),
    customer_name: customer,
    currency: 'EUR',
    order_date: start.day(day),
    expected_ship_date: start.day(day + 7),
  }
  const sold = lines.map((line) => ({ ...line, tax_rate: 25 }))
  await sql.query('select save_sales_order($1, $2, $3, $4)', [halden, id, JSON.stringify(order), JSON.stringify(sold)])
  // The steps share one time, two days after the order: one of day -8 is confirmed and shipped on
  // day -6.
  for (const step of steps) {
    // oxlint-disable-next-line no-await-in-loop -- an order takes one step after the other
    await happen(sql, start.at(day + 2, '13:00'), id, 'select set_sales_order_status($1, $2)', [id, step])
  }
}

/** What the kilns made for the orders of a month. */
const firings = [-90, -60, -30].map((from) => {
  const pieces = new Map<string, number>()
  for (const { day, steps, lines } of orders) {
    // Each firing covers thirty days from its own day, without the last, so no order falls into
    // two: day -60 belongs to the second firing. The pieces are therefore made before the goods
    // leave. Orders that have not shipped add nothing.
    if (!steps.includes('shipped') || day < from || day >= from + 30) continue
    for (const line of lines)
      if ('item_id' in line) pieces.set(line.item_id, (pieces.get(line.item_id) ?? 0) + line.quantity)
  }
  return { day: from, pieces }
})

/**
 * Takes an object of item ids and quantities. The join drops an id that is not among the items,
 * without an error.
 */
const fromKilns = `
  select internal.bring_in(i.id, made.value::numeric, i.standard_cost, 'production_in', null, null, note => 'From the kilns')
  from jsonb_each_text($1) made join erp_inventory_items i on i.id = made.key::uuid`

/** The bill for what has come, paid two weeks later. */
async function payDelivery(sql: Sql, start: SampleStart, order: string, came: number) {
  const bill = sampleId(`Bill for ${order}`)
  await sql.query('select bill_purchase_order($1, $2)', [order, bill])
  // The dates are set before approval and posting, so both find them in place. Goods that came on
  // day -77 are due and paid on day -63.
  await sql.query('update bills set issue_date = $2::date, due_date = $3::date, created_at = $2::date where id = $1', [
    bill,
    start.day(came),
    start.day(came + 14),
  ])
  await sql.query('select approve_bill($1)', [bill])
  await sql.query('select post_bill_to_gl(id, total, $2, $3) from bills where id = $1', [
    bill,
    sampleId(`Payment for ${order}`),
    start.day(came + 14),
  ])
}

export default sample({
  rows: () => ({
    erp_settings: [{ workspace_id: halden, has_item_tracking: true }],
    erp_inventory_locations: [
      { id: sampleId('Location Warehouse'), workspace_id: halden, name: 'Warehouse', code: 'WH' },
      { id: sampleId('Location Kiln hall'), workspace_id: halden, name: 'Kiln hall', code: 'KH' },
    ],
    erp_inventory_items: items.map(({ name, sku, category, type, uom, cost, price, reorder, months }) => ({
      id: itemId(name),
      workspace_id: halden,
      name,
      sku,
      category,
      uom,
      item_type: type,
      standard_cost: cost,
      sale_price: price ?? 0,
      reorder_point: reorder ?? null,
      is_lot_tracked: months !== undefined,
      is_perishable: months !== undefined,
      shelf_life_months: months ?? null,
      created_by: marco,
    })),
    erp_price_lists: [
      {
        id: sampleId('Price list Retailers'),
        workspace_id: halden,
        name: 'Retailers',
        currency: 'EUR',
        is_default: true,
      },
      { id: sampleId('Price list Nordhem'), workspace_id: halden, name: 'Nordhem Living', currency: 'EUR' },
    ],
    erp_price_list_items: goods.flatMap(([name, , , price]) =>
      [
        { list: 'Retailers', from: 1, share: 1 },
        { list: 'Retailers', from: 100, share: 0.9 },
        { list: 'Nordhem', from: 1, share: 0.8 },
      ].map(({ list, from, share }) => ({
        workspace_id: halden,
        price_list_id: sampleId(`Price list ${list}`),
        item_id: itemId(name),
        min_quantity: from,
        unit_price: Math.round(price * share * 100) / 100,
      })),
    ),
    erp_boms: [
      { id: sampleId('BOM Dinner plate'), workspace_id: halden, item_id: itemId('Dinner plate, 27 cm'), quantity: 10 },
    ],
    erp_bom_components: (
      [
        ['Stoneware clay', 9],
        ['Transparent glaze', 1.2],
        ['Felt pad', 10],
      ] as const
    ).map(([name, quantity], index) => ({
      workspace_id: halden,
      bom_id: sampleId('BOM Dinner plate'),
      line_no: index + 1,
      item_id: itemId(name),
      quantity,
    })),
    erp_routings: [
      {
        id: sampleId('Routing Dinner plate'),
        workspace_id: halden,
        item_id: itemId('Dinner plate, 27 cm'),
        name: 'Dinner plate',
      },
    ],
    erp_routing_operations: (
      [
        ['Throwing', 'Wheels', 15, 4, 32],
        ['Glazing', 'Glaze room', 10, 1.5, 28],
        ['Firing', 'Kiln 2', 60, 0.5, 18],
      ] as const
    ).map(([name, work_center, setup_minutes, minutes_per_unit, hourly_rate], index) => ({
      workspace_id: halden,
      routing_id: sampleId('Routing Dinner plate'),
      sequence: index + 1,
      name,
      work_center,
      setup_minutes,
      minutes_per_unit,
      hourly_rate,
    })),
  }),
  async afterwards(sql, start) {
    // The claims last until the transaction ends, so the calls below have to share one. Passing
    // null clears them.
    const actAs = (claims: object | null) =>
      sql.query(`select set_config('request.jwt.claims', $1, true)`, [claims ? JSON.stringify(claims) : ''])
    await actAs({ sub: marco, role: 'service_role' })
    const began = start.at(-95, '08:00')
    // What was delivered after the first count. An item may stand in only one delivered order,
    // since a second would replace the quantity in the map and not add to it.
    const bought = new Map(
      purchases.flatMap(({ lines, came }) => (came ? lines.map(([name, quantity]) => [name, quantity]) : [])),
    )
    // Counts back from today's stock: 4200 kilos of stoneware clay less 2000 delivered make 2200.
    // Where more came than there is today, the count is held at one, as for the kiln element with
    // 4 - 6. Cobalt oxide alone may begin at zero.
    const opening = items.map(({ name, stock, cost, months }) => ({
      id: itemId(name),
      quantity: Math.max(stock - (bought.get(name) ?? 0), name === 'Cobalt oxide' ? 0 : 1),
      cost,
      expiry: months ? start.day(months * 30 - 280) : null,
    }))
    // Zero quantities are left out, so cobalt oxide has no movement before its delivery.
    await sql.query(
      `select internal.bring_in((o ->> 'id')::uuid, (o ->> 'quantity')::numeric, (o ->> 'cost')::numeric, 'adjustment', null, null, $2,
         case when o ->> 'expiry' is null then '[]' else jsonb_build_array(jsonb_build_object('lot_number', 'A-1', 'expiry_date', o ->> 'expiry')) end, 'First count')
       from jsonb_array_elements($1) o where (o ->> 'quantity')::numeric > 0`,
      [JSON.stringify(opening), sampleId('Location Warehouse')],
    )
    // Filters by workspace alone, so it must run before there are other movements, or it would
    // date those back as well.
    await sql.query('update erp_inventory_movements set occurred_at = $2 where workspace_id = $1', [halden, began])

    const ordered = purchases.map((order, index) => ({ id: sampleId(`Purchase ${index}`), order }))
    for (const { id, order } of ordered) {
      // oxlint-disable-next-line no-await-in-loop -- numbers follow the order of the list
      await buy(sql, start, order, id)
    }
    const made = firings.map(({ day, pieces }) => ({
      day,
      // The update reaches all production movements later than this firing, whichever firing made
      // them. Run in reverse order, the firing of day -90 would drag the two later ones back with
      // it.
      run: async () => {
        await sql.query(fromKilns, [JSON.stringify(Object.fromEntries(pieces))])
        await sql.query(
          `update erp_inventory_movements set occurred_at = $1 where movement_type = 'production_in' and occurred_at > $1`,
          [start.at(day, '16:00')],
        )
      },
    }))
    const sales = orders.map((sale, index) => ({
      day: sale.day,
      run: () => sell(sql, start, sale, sampleId(`Sale ${index}`)),
    }))
    const receipts = ordered.flatMap(({ id, order: { came, end, lines } }, index) => {
      if (!came) return []
      const isPart = lines[0]![0] === 'Cobalt oxide'
      return {
        day: came,
        run: async () => {
          const [line] = await sql.query<{ id: string }>(
            'select id from erp_purchase_order_lines where purchase_order_id = $1',
            [id],
          )
          // Only the cobalt oxide order says what came: 20 of its 25 kilos, under their own lot
          // number. This names the first line found, so that order must keep to a single line.
          const given = isPart
            ? JSON.stringify([{ line_id: line!.id, quantity: 20, lots: [{ lot_number: 'C-204' }] }])
            : null
          await happen(sql, start.at(came, '10:00'), id, 'select receive_purchase_order($1, $2, $3, $4)', [
            id,
            sampleId(`Receipt ${index}`),
            given,
            sampleId('Location Warehouse'),
          ])
          if (end !== 'closed') return
          await payDelivery(sql, start, id, came)
          await sql.query(`select set_purchase_order_status($1, 'closed')`, [id])
        },
      }
    })
    // The sort is stable, so on the same day firings come before sales, and sales before
    // deliveries.
    for (const { run } of [...made, ...sales, ...receipts].toSorted((one, other) => one.day - other.day)) {
      // oxlint-disable-next-line no-await-in-loop -- what comes and goes does so one after the other
      await run()
    }
    // The supplier asks for all 25 kilos, of which 20 have come.
    const [bill] = await sql.query<{ id: string }>('select (bill_purchase_order($1, $2)).id', [
      sampleId('Purchase 7'),
      sampleId('Bill blocked'),
    ])
    // Changes one quantity in the JSON of the bill, which is neither approved nor posted here. At
    // 38.40 a kilo, 25 come to 960, against 768 for the 20 received.
    await sql.query(`update bills set items = jsonb_set(items, '{0,quantity}', '25') where id = $1`, [bill!.id])
    await sql.query(
      `insert into erp_work_orders (workspace_id, item_id, quantity, status, due_date) select $1, $2, (w ->> 0)::numeric, w ->> 1, (w ->> 2)::date
       from jsonb_array_elements($3) w`,
      [
        halden,
        itemId('Dinner plate, 27 cm'),
        JSON.stringify([
          [60, 'in_progress', start.day(2)],
          [120, 'released', start.day(6)],
          [200, 'planned', start.day(14)],
        ]),
      ],
    )
    // Each product takes the item with its number.
    await sql.query('update products set track_stock = true where workspace_id = $1', [halden])
    await sql.query('update hub_companies set default_price_list_id = $2 where id = $1', [
      sampleId('Nordhem Living'),
      sampleId('Price list Nordhem'),
    ])
    // Set after the sales have run, so none of their steps meets the hold.
    await sql.query('update hub_companies set credit_hold = true where id = $1', [sampleId('Café Linnea')])
    // Pairs each invoice with the sale of the same index. Index 0 is the oldest, invoice 2039,
    // ordered on day -83.
    await sql.query(
      'update invoices set sales_order_id = (o ->> 0)::uuid from jsonb_array_elements($1) o where id = (o ->> 1)::uuid',
      [JSON.stringify(billedOrders.map(({ invoice }, index) => [sampleId(`Sale ${index}`), invoice]))],
    )
    await actAs(null)
  },
  async atLast(sql, start) {
    // Compares stock and books, so it has to follow the movements and postings above. Where they
    // agree, the filter leaves nothing to post.
    await sql.query(
      'select post_stock_value($1, $2, difference, gen_random_uuid()) from get_stock_in_books($1, $2) where difference <> 0',
      [halden, start.day(0)],
    )
    // The call above is given no author, so one is filled in here, for all stock value entries of
    // the workspace.
    await sql.query(
      `update journal_entries set created_by = $2 where workspace_id = $1 and source_type = 'stock_value'`,
      [halden, sampleId('Elin Berg')],
    )
  },
})
