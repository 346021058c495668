import { beforeAll, expect, it, vi } from 'vitest'
import { newVenue } from '~/backend/schema/retail/testVenue'
import { backendItself, callFunction, newMachine, newPerson, newVisitor, runJobs } from '~/tools/testPeople'

const { workspace_id, client, venue_id, items } = await newVenue()
const guest = newVisitor(newMachine())
const id = () => crypto.randomUUID()
const always = Object.fromEntries(
  ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'].map((day) => [
    day,
    { open: '00:00', close: '00:00', closed: false },
  ]),
)
let slug = ''

const setHours = async (closed: boolean) => {
  for (const [p_day, { open: p_open, close: p_close }] of Object.entries(always)) {
    // oxlint-disable-next-line no-await-in-loop
    await client
      .rpc('set_opening_hours', { p_venue_id: venue_id, p_day, p_open, p_close, p_closed: closed })
      .throwOnError()
  }
}
const changeStore = (p_patch: object) =>
  client.rpc('change_store', { p_venue_id: venue_id, p_patch: { ...p_patch } }).throwOnError()
const order = (lines: Partial<Record<keyof typeof items, number>>, total: number, more: object = {}) => ({
  slug,
  id: id(),
  type: 'collection',
  lines: Object.entries(lines).map(([name, quantity]) => ({ item_id: items[name as keyof typeof items], quantity })),
  total,
  name: 'Henrik Dahl',
  phone: '+47 400 00 100',
  ...more,
})
const place = (wish: object) => callFunction(guest, 'place-order', wish)
const ordersOf = async (orderId: string) =>
  (
    await client
      .from('epos_orders')
      .select('order_number, status, total, discount_amount, kitchen_state, epos_payments(amount, status)')
      .eq('id', orderId)
      .throwOnError()
  ).data

beforeAll(async () => {
  const { data } = await client.from('epos_venues').select('slug').eq('id', venue_id).single().throwOnError()
  slug = data.slug ?? ''
  expect(await callFunction(guest, 'public-venue', { slug })).toEqual({ refused: 404 })
  await changeStore({ is_open: true, takes_delivery: true })
  await setHours(false)
})

it('shows guests the menu, and nothing that only the venue knows', async () => {
  const menu = await callFunction(guest, 'public-venue', { slug })
  expect(menu).toMatchObject({ name: 'Kiln café', currency: 'EUR', stripe_connected: false })
  const mug = menu.items.find((item: { name: string }) => item.name === 'Mug')
  expect(mug).toMatchObject({ price: 19, left: 2 })
  expect(Object.keys(mug)).not.toContain('cost_price')
  expect(Object.keys(menu)).not.toContain('workspace_id')
})

it('wears the colour of the company until the venue has its own', async () => {
  await client.from('workspaces').update({ brand_primary_color: '#33483f' }).eq('id', workspace_id).throwOnError()
  const color = async () => (await callFunction(guest, 'public-venue', { slug })).settings.primary_color
  expect(await color()).toBe('#33483f')
  await changeStore({ primary_color: '#b4472e' })
  expect(await color()).toBe('#b4472e')
})

it('takes an order once, at its own prices, and tells whoever has its address how far it is', async () => {
  const wish = order({ coffee: 2 }, 8.7)
  const [first, second] = await Promise.all([place(wish), place(wish)])
  expect(first).toMatchObject({ outcome: 'placed' })
  expect(second).toEqual(first)
  expect(await ordersOf(wish.id)).toMatchObject([{ status: 'pending', total: 8.7, kitchen_state: 'new' }])
  expect(await place({ ...order({ coffee: 2 }, 0.02) })).toEqual({ outcome: 'changed' })
  await client.rpc('set_kitchen_state', { p_order_id: wish.id, p_state: 'ready' }).throwOnError()
  const order_number = (await ordersOf(wish.id))[0]?.order_number
  expect(await callFunction(guest, 'venue-board', { slug })).toMatchObject({ preparing: [], ready: [order_number] })
  const tracked = await callFunction(guest, 'track-order', { key: first.key })
  expect(tracked).toMatchObject({ state: 'ready', items: [{ name: 'Coffee', quantity: 2 }] })
  expect(JSON.stringify(tracked)).not.toMatch(/Henrik|400 00/)
  expect(await callFunction(guest, 'track-order', { key: `${wish.id}.${'x'.repeat(43)}` })).toEqual({ refused: 404 })
})

it('says what has sold out, also to other guests than those who have it in an open order', async () => {
  const wish = order({ mug: 2 }, 38)
  expect(await place(wish)).toMatchObject({ outcome: 'placed' })
  const late = order({ mug: 1, coffee: 1 }, 23.35)
  expect(await place(late)).toEqual({ outcome: 'missing', items: [{ id: items.mug, left: 0 }] })
})

it('takes the best offer off, adds what a peak time costs, and asks the counter for the same sum', async () => {
  const promotion = { active: true, percent: 10, name: 'Midweek Deal', type: 'discount' }
  const keep = (p_id: string, more: object | null) =>
    client
      .rpc('keep_promotion', { p_venue_id: venue_id, p_id, ...(more && { p_promotion: { ...promotion, ...more } }) })
      .throwOnError()
  const all = [id(), id(), id()] as const
  await keep(all[0], {})
  await keep(all[1], { percent: 20, name: 'Flash Sale' })
  await keep(all[2], { type: 'peak', percent: 10, name: 'Peak Time' })
  // 4.35 and a tenth are 4.79; three of them 14.37, less a fifth 11.50.
  expect(await place(order({ coffee: 3 }, 13.05))).toEqual({ outcome: 'changed' })
  const wish = order({ coffee: 3 }, 11.5)
  expect(await place(wish)).toMatchObject({ outcome: 'placed' })
  expect(await ordersOf(wish.id)).toMatchObject([{ total: 11.5, discount_amount: 2.87 }])
  for (const one of all) {
    // oxlint-disable-next-line no-await-in-loop
    await keep(one, null)
  }
  const { data: session } = await client
    .rpc('verify_staff_pin', { p_venue_id: venue_id, p_pin: '4711' })
    .single()
    .throwOnError()
  const sale = { id: id(), venue_id, session: session?.session_id, lines: [], orders: [wish.id], total: 11.5 }
  const payments = [{ method: 'cash', amount: 11.5 }]
  await client.rpc('complete_sale', { p_sale: { ...sale, payments } as never }).throwOnError()
  expect(await ordersOf(wish.id)).toMatchObject([{ status: 'completed', total: 11.5 }])
})

it('takes no orders while the venue is closed', async () => {
  await setHours(true)
  expect(await place(order({ coffee: 1 }, 4.35))).toEqual({ outcome: 'closed' })
  await setHours(false)
})

it('gives a table to one of two who want it, and offers the other one what is left', async () => {
  const table = { workspace_id, venue_id, table_number: '1', name: 'Table 1', capacity: 4, is_active: true }
  // One is switched off, and one kept for larger parties.
  const others = [
    { ...table, table_number: '2', min_capacity: 1, is_active: false },
    { ...table, table_number: '3', capacity: 8, min_capacity: 5 },
  ]
  await client
    .from('epos_tables')
    .insert([{ ...table, min_capacity: 1 }, ...others])
    .throwOnError()
  const date = new Date(Date.now() + 3 * 86_400_000).toISOString().slice(0, 10)
  const book = (time: string, more = {}) =>
    callFunction(guest, 'book-table', {
      slug,
      action: 'book',
      id: id(),
      date,
      time,
      party: 2,
      name: 'Ingrid',
      phone: '+47 400 00 101',
      ...more,
    })
  const answers = await Promise.all([book('20:00'), book('20:00')])
  const refused = answers.find(({ taken }) => taken)
  expect(answers.filter(({ key }) => key)).toHaveLength(1)
  expect(refused.times).toContain('21:30')
  expect(refused.times).not.toContain('21:00')
  const { key } = answers.find((answer) => answer.key)
  expect(await callFunction(guest, 'book-table', { slug, action: 'cancel', key })).toMatchObject({
    booked: { status: 'cancelled' },
  })
  expect(await book('20:30')).toHaveProperty('key')
  expect(await book('12:00')).toHaveProperty('key')
  expect(await book('15:00')).toEqual({ isLimit: true })
  const other = (time: string) => book(time, { phone: `+47 400 01 ${time.slice(0, 2)}0` })
  expect([await other('00:30'), await other('02:30')]).toEqual([
    { key: expect.any(String) },
    { key: expect.any(String) },
  ])
  expect(await other('06:30')).toEqual({ isLimit: true })
})

it('asks one phone, machine or table to pay before it has ordered the shop empty, and a full café for nothing', async () => {
  const cafe = newVisitor(newMachine())
  const phone = () => `+47 4${Math.random().toString().slice(2, 9)}`
  const send = (who: typeof guest, count: number, more = {}) =>
    callFunction(who, 'place-order', order({ coffee: count }, Math.round(count * 435) / 100, more))
  const outcomes = async (sent: Promise<{ outcome: string }>[]) => {
    const found = (await Promise.all(sent)).map(({ outcome }) => outcome)
    return [found.filter((one) => one === 'placed').length, found.filter((one) => one === 'unpaid').length]
  }
  expect(await send(newVisitor(newMachine()), 21, { phone: phone() })).toEqual({ outcome: 'unpaid' })
  const own = phone()
  const own4 = Array.from({ length: 4 }, () => send(newVisitor(newMachine()), 1, { phone: own.replace('+47 ', '') }))
  expect(await outcomes(own4)).toEqual([3, 1])
  const office = newVisitor(newMachine())
  expect(await outcomes(Array.from({ length: 5 }, () => send(office, 15, { phone: phone() })))).toEqual([4, 1])
  const tables = ['11', '12', '13'].map((table_number) => ({
    workspace_id,
    venue_id,
    table_number,
    name: table_number,
  }))
  await client.from('epos_tables').insert(tables).throwOnError()
  const atTable = (place: number) => send(cafe, 2, { phone: phone(), type: 'table', table: String(11 + (place % 3)) })
  expect(await outcomes(Array.from({ length: 30 }, (_, place) => atTable(place)))).toEqual([30, 0])
  expect(await atTable(0)).toEqual({ outcome: 'unpaid' })
})

it('gives each guest their place in the queue, and shows nobody else', async () => {
  const join = (name: string) =>
    callFunction(guest, 'join-queue', { slug, action: 'join', id: id(), name, phone: '', party: 2 })
  await join('Ingrid')
  const second = await join('Henrik')
  expect(second).toMatchObject({ place: { number: 2, before: 1 }, stats: { waiting: 2 } })
  expect(JSON.stringify(second)).not.toContain('Ingrid')
  const left = await callFunction(guest, 'join-queue', { slug, action: 'leave', key: second.key })
  expect(left).toMatchObject({ place: { status: 'left' }, stats: { waiting: 1 } })
  const body = { slug, action: 'join', id: id(), name: 'Claire', phone: '', party: 2 }
  await guest.functions.invoke('join-queue', { body, headers: { 'accept-language': 'fr-CH,fr;q=0.9' } })
  const { data: called } = await client.from('epos_queue_entries').select('language').eq('id', body.id).single()
  expect(called).toEqual({ language: 'fr' })
  const refusedAt = async (machine: string) => {
    const one = newVisitor(machine)
    const crowd = Array.from({ length: 31 }, () =>
      callFunction(one, 'join-queue', { slug, action: 'join', id: id(), name: 'Nobody', phone: '', party: 2 }),
    )
    return (await Promise.all(crowd)).filter(({ refused }) => refused)
  }
  expect(await refusedAt(newMachine())).toEqual([{ refused: 429 }])
  // At the door all guests use one tablet, in the network of the house.
  const door = newMachine()
  const { userId: user_id } = await newPerson('Waiter', door)
  await backendItself().from('memberships').insert({ workspace_id, user_id, role: 'viewer' }).throwOnError()
  expect(await refusedAt(door)).toEqual([])
})

it('shows guests what they have ordered, booked and queued for also once the store is closed', async () => {
  const siv = newVisitor(newMachine())
  const { key: ordered } = await callFunction(
    siv,
    'place-order',
    order({ coffee: 1 }, 4.35, { phone: '+47 400 00 177' }),
  )
  const day = new Date(Date.now() + 3 * 86_400_000).toISOString().slice(0, 10)
  const wish = { date: day, time: '12:00', party: 2, name: 'Siv', phone: '+47 400 00 177' }
  const { key: booked } = await callFunction(siv, 'book-table', {
    slug,
    action: 'book',
    id: id(),
    ...wish,
  })
  const queued = { slug, action: 'join', id: id(), name: 'Siv', phone: '', party: 2 }
  const { key: waiting } = await callFunction(guest, 'join-queue', queued)
  const look = async (keys: { ordered?: string; booked?: string; waiting?: string }) => {
    const answers = await Promise.all([
      callFunction(guest, 'venue-board', { slug, key: keys.ordered }),
      callFunction(guest, 'book-table', { slug, action: 'times', party: 2, key: keys.booked }),
      callFunction(guest, 'join-queue', { slug, action: 'see', key: keys.waiting }),
    ])
    return answers.map(({ venue, refused }) => venue?.name ?? refused)
  }
  const open = ['Kiln café', 'Kiln café', 'Kiln café']
  await changeStore({ takes_bookings: false, takes_queue: false })
  expect(await look({})).toEqual(['Kiln café', 404, 404])
  expect(await look({ ordered, booked, waiting })).toEqual(open)
  await changeStore({ is_open: false })
  expect(await look({})).toEqual([404, 404, 404])
  expect(await look({ ordered, booked, waiting })).toEqual(open)
  // Once they have left they are nobody's guest.
  await callFunction(guest, 'join-queue', { slug, action: 'leave', key: waiting })
  expect(await look({ ordered, booked, waiting })).toEqual(['Kiln café', 'Kiln café', 404])
  await changeStore({ is_open: true, takes_bookings: true, takes_queue: true })
})

it('charges a card once, for what the cart holds in the end', async () => {
  await callFunction(client, 'omnar-sdk-connections', {
    scope: 'secrets',
    action: 'save',
    tenant_id: workspace_id,
    integration_type: 'stripe',
    credentials: { restricted_api_key: 'rk_test_kilnkilnkiln4f2a' },
  })
  const wish = order({ coffee: 1 }, 4.35)
  const [first, second] = await Promise.all([place(wish), place(wish)])
  expect(first).toMatchObject({ outcome: 'pay' })
  expect(second.payAt).toBe(first.payAt)
  expect(await ordersOf(wish.id)).toEqual([])
  expect(await callFunction(guest, 'track-order', { key: first.key })).toMatchObject({ state: 'unpaid' })
  // Back from paying with another wish: the former payment must not go through any more.
  const more = { ...wish, lines: [{ item_id: items.coffee, quantity: 2 }], total: 8.7 }
  const changed = await place(more)
  expect(changed.payAt).not.toBe(first.payAt)
  expect(await (await fetch(first.payAt)).text()).toContain('expired')
  expect(await (await fetch(changed.payAt)).text()).toContain('870 eur')
  await fetch(changed.payAt, { method: 'POST' })
  await vi.waitFor(async () => {
    await runJobs('take-guest-payment')
    expect(await ordersOf(wish.id)).toMatchObject([
      { status: 'completed', total: 8.7, kitchen_state: 'new', epos_payments: [{ amount: 8.7 }] },
    ])
  }, 10_000)
  expect(await place(more)).toMatchObject({ outcome: 'placed' })
  await runJobs('settle-guest-order', new Date(Date.now() + 3_600_000))
  expect(await ordersOf(wish.id)).toMatchObject([{ epos_payments: [{ amount: 8.7, status: 'completed' }] }])
})
