import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { itemId, items, menuRows, pictureFiles, venue } from './shop/menu'
import { customerId, orderRows, regulars } from './shop/orders'
import { guestFiles, queueRows, reservationRows, storeRow } from './shop/store'

const base = { workspace_id: halden, venue_id: venue }
const staffId = (name: string) => sampleId(`Shop staff ${name}`)

type Colleague = [name: string, role: string, pin: string, rate: number, email: string]

/** Their PINs are printed beside the sample sign-in. */
const staff: Colleague[] = [
  ['Oskar Nyman', 'manager', '4711', 24, 'oskar@halden.example'],
  ['Grace Lee', 'supervisor', '2102', 19, 'grace@staff.example'],
  ['Lucia Costa', 'bartender', '2103', 17.5, 'lucia@staff.example'],
  ['Ben Adeyemi', 'server', '2580', 17, 'ben@staff.example'],
  ['Mei Chen', 'chef', '2105', 21, 'mei@staff.example'],
]

type Table = [area: 'Café' | 'Terrace', number: string, seats: number, shape: string, x: number, y: number]
const tables: Table[] = [
  ['Café', '1', 2, 'round', 1, 0],
  ['Café', '2', 4, 'square', 7, 0],
  ['Café', '3', 4, 'square', 14, 0],
  ['Café', '4', 4, 'square', 1, 9],
  ['Café', '5', 6, 'rectangle', 9, 9],
  ['Café', '6', 2, 'round', 1, 18],
  ['Terrace', '7', 4, 'square', 1, 0],
  ['Terrace', '8', 4, 'square', 1, 18],
]
const tableId = (number: string) => sampleId(`Shop table ${number}`)

const counter = sampleId('Shop counter')
const device = (start: SampleStart) => ({
  'auth.users': [
    {
      id: counter,
      email: 'counter@halden.example',
      encrypted_password: start.passwordHash,
      email_confirmed_at: start.at(-30, '09:00'),
      raw_user_meta_data: { full_name: 'Shop counter' },
    },
  ],
  profiles: [
    {
      user_id: counter,
      email: 'counter@halden.example',
      display_name: 'Shop counter',
      timezone: 'Europe/Oslo',
      locale: 'en',
      onboarding_completed: true,
    },
  ],
  memberships: [
    {
      id: sampleId('Shop counter in Halden Ceramics'),
      workspace_id: halden,
      user_id: counter,
      role: 'viewer',
      module_permissions: { retail: 'contribute', assets: 'none', knowledge: 'none', projects: 'none', crm: 'none' },
    },
  ],
})

/** The week around the first day: early and late, and on Friday an evening past midnight. */
const shifts = (start: SampleStart) =>
  Array.from({ length: 14 }, (_, index) => index - 6).flatMap((day) => {
    const weekday = new Date(start.day(day)).getUTCDay()
    if (weekday === 0) return []
    const plan: [number, string, string][] = [
      [0, '08:30', '16:30'],
      [1 + (Math.abs(day) % 2), '08:30', '14:30'],
      [3, '11:00', weekday === 5 ? '00:30' : '18:00'],
      [4, '08:00', '15:00'],
    ]
    return plan.map(([who, from, to]) => ({
      ...base,
      id: sampleId(`Shop shift ${day} ${who}`),
      staff_id: staffId(staff[who]?.[0] ?? ''),
      scheduled_start: start.at(day, from),
      scheduled_end: start.at(to < from ? day + 1 : day, to),
      started_at: start.at(day, from),
      break_minutes: 30,
    }))
  })

type Waiting = [state: string, table: string | null, minutes: number, source: string, lines: [string, number][]]
const kitchen: Waiting[] = [
  [
    'ready',
    '4',
    13,
    'qr',
    [
      ['Flat white', 2],
      ['Lemon cake', 2],
      ['Tomato toast', 1],
    ],
  ],
  [
    'preparing',
    '2',
    11,
    'pos',
    [
      ['Tomato toast', 2],
      ['Filter coffee', 1],
      ['Hot chocolate', 1],
    ],
  ],
  [
    'new',
    '7',
    3,
    'qr',
    [
      ['Flat white', 2],
      ['Cinnamon bun', 1],
    ],
  ],
]

type Sold = { minutes: number; method: string; source: string; lines: [string, number][] }
/** What was sold before the first start, so that the day has begun. */
const todaysSales: Sold[] = [
  {
    minutes: 95,
    method: 'card',
    source: 'pos',
    lines: [
      ['Flat white', 2],
      ['Cinnamon bun', 2],
    ],
  },
  { minutes: 70, method: 'cash', source: 'pos', lines: [['Mug, sand', 1]] },
  {
    minutes: 48,
    method: 'online',
    source: 'web',
    lines: [
      ['Root soup', 1],
      ['Apple juice', 1],
    ],
  },
]
const priceOf = (name: string) => items.find((item) => item.name === name)?.price ?? 0

export default sample({
  rows(start) {
    const { lastNumber, ...orders } = orderRows(start)
    return {
      ...device(start),
      ...menuRows(),
      ...orders,
      document_counters: [{ workspace_id: halden, prefix: `order ${venue}`, last_number: lastNumber }],
      epos_venues: [
        {
          id: venue,
          workspace_id: halden,
          name: 'Halden Shop',
          currency: 'EUR',
          location_id: sampleId('Halden Shop, Oslo'),
        },
      ],
      epos_store_settings: [storeRow],
      epos_queue_entries: queueRows(start),
      epos_staff: staff.map(([name, role, , hourly_rate, email]) => ({
        ...base,
        id: staffId(name),
        name,
        role,
        hourly_rate,
        email,
        user_id: role === 'manager' ? sampleId(name) : null,
      })),
      epos_shifts: shifts(start),
      epos_areas: ['Café', 'Terrace'].map((name, sort_order) => ({
        ...base,
        id: sampleId(`Shop area ${name}`),
        name,
        sort_order,
      })),
      epos_tables: tables.map(([area, number, capacity, shape, position_x, position_y]) => ({
        ...base,
        id: tableId(number),
        area_id: sampleId(`Shop area ${area}`),
        name: `Table ${number}`,
        table_number: number,
        capacity,
        shape,
        position_x,
        position_y,
      })),
      epos_reservations: reservationRows(start),
      epos_customers: regulars.map(([name, email, loyalty_points], index) => ({
        ...base,
        id: customerId(name),
        name,
        email,
        contact_id: index === 0 ? sampleId(name) : null,
        loyalty_points,
        loyalty_tier: 'bronze',
        total_spend: loyalty_points,
        wants_offers_since: email && index % 4 === 0 ? start.at(-20, '12:00') : null,
        visit_count: Math.ceil(loyalty_points / 25),
        last_visit_at: start.at(-1 - index, '12:10'),
      })),
      epos_loyalty_transactions: regulars.flatMap(([name, , points], index) =>
        points === 0
          ? []
          : [
              {
                customer_id: customerId(name),
                points: points - 10,
                type: 'purchase',
                created_at: start.at(-1 - index, '12:10'),
              },
              { customer_id: customerId(name), points: 10, type: 'signup', created_at: start.at(-55, '10:00') },
            ].map((movement) => ({ ...base, ...movement, id: sampleId(`Points ${name} ${movement.type}`) })),
      ),
      epos_earning_rules: [
        { trigger: 'spend', points: 1 },
        { trigger: 'signup', points: 10 },
        { trigger: 'birthday', points: 50 },
      ].map((rule) => ({ ...base, ...rule, id: sampleId(`Shop rule ${rule.trigger}`) })),
    }
  },
  files: () => [...pictureFiles, ...guestFiles],
  async afterwards(sql) {
    await sql.query('select internal.seed_roles($1)', [venue])
    for (const [name, , pin] of staff) {
      // oxlint-disable-next-line no-await-in-loop -- each looks whether somebody has that PIN already
      await sql.query('select internal.keep_pin(s, $2) from epos_staff s where id = $1', [staffId(name), pin])
    }
    await sql.query('select internal.post_till(id) from epos_till_shifts where venue_id = $1 order by closed_at', [
      venue,
    ])
    await sql.query(`select open_till($1, $2, 200, $3)`, [sampleId('Shop till today'), venue, staffId('Oskar Nyman')])
    for (const [state, table, minutes, source, lines] of kitchen) {
      const id = sampleId(`Shop order at table ${table}`)
      const order = {
        id,
        venue_id: venue,
        table_id: table && tableId(table),
        created_at: new Date(Date.now() - minutes * 60_000),
        lines: lines.map(([name, quantity]) => ({ item_id: itemId(name), quantity })),
      }
      // oxlint-disable-next-line no-await-in-loop -- in the order in which the guests came
      await sql.query('select park_order($1)', [order])
      // oxlint-disable-next-line no-await-in-loop
      await sql.query('select set_kitchen_state($1, $2)', [id, state])
      // oxlint-disable-next-line no-await-in-loop
      await sql.query(
        `update epos_orders set source = $2, order_type = case when $2 = 'qr' then 'table' end, customer_name = case when $2 = 'qr' then $3 end,
           customer_phone = case when $2 = 'qr' then '+47 400 00 108' end where id = $1`,
        [id, source, table === '4' ? 'Ragnhild' : 'Stig Holm'],
      )
    }
    for (const sale of todaysSales) {
      const id = sampleId(`Shop sale today ${sale.minutes}`)
      const lines = sale.lines.map(([name, quantity]) => ({ item_id: itemId(name), quantity }))
      const amount = sale.lines.reduce((sum, [name, quantity]) => sum + priceOf(name) * quantity, 0)
      const created_at = new Date(Date.now() - sale.minutes * 60_000)
      const payments = [{ method: sale.method, amount: Number(amount.toFixed(2)) }]
      const staff = sampleId('Shop staff Grace Lee')
      // oxlint-disable-next-line no-await-in-loop -- in the order in which they came
      await sql.query('select complete_sale($1)', [{ id, venue_id: venue, created_at, lines, payments }])
      // oxlint-disable-next-line no-await-in-loop
      await sql.query(
        `update epos_orders set source = $2, kitchen_state = 'served', staff_id = $3, staff_name = 'Grace Lee', completed_at = created_at where id = $1`,
        [id, sale.source, staff],
      )
    }
    // Guests who have not ordered yet.
    await sql.query(`update epos_tables set status = 'occupied' where id = $1`, [tableId('5')])
    await sql.query(`update epos_tables set occupied_at = now() - interval '16 minutes' where id = $1`, [tableId('5')])
    await sql.query('select internal.watch_tables(id) from workspaces')
  },
})
