import { QueryClient } from '@tanstack/react-query'
import { beforeAll, expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { newTeam, runJobs } from '~/tools/testPeople'
import { pricesQuery } from './settingsData'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
const { people: others } = await newTeam('owner')
const { client } = people.owner
const ids = { cobalt: '', plate: '', clay: '' }
const customer = { id: crypto.randomUUID(), workspace_id, name: 'Nordhem Living' }

async function newItem(name: string, fields: object = {}) {
  const id = crypto.randomUUID()
  await client
    .from('erp_inventory_items')
    .insert({ id, workspace_id, name, uom: 'kg', ...fields })
    .throwOnError()
  return id
}

beforeAll(async () => {
  await client.from('hub_companies').insert(customer).throwOnError()
  ids.cobalt = await newItem('Cobalt oxide', { reorder_point: 30, is_perishable: true, shelf_life_months: 24 })
  ids.clay = await newItem('Stoneware clay', { cost_method: 'fifo' })
  ids.plate = await newItem('Plate', { uom: 'each' })
})

const stockOf = async (item_id: string) => {
  const found = client.from('erp_item_availability_v').select('qty_on_hand, qty_committed, qty_on_order, qty_available')
  return (await found.eq('item_id', item_id).single().throwOnError()).data
}
const count = (p_item_id: string, p_quantity: number) =>
  client.rpc('correct_stock', { p_item_id, p_quantity }).throwOnError()

async function buy(item_id: string, quantity: number, unit_cost: number, currency = 'USD') {
  const p_id = crypto.randomUUID()
  const lines = [{ item_id, description: 'Cobalt oxide', quantity, unit_cost, tax_rate: 25 }]
  const order = { supplier_name: 'Glasurverket', currency, order_date: '2026-01-05' }
  await client
    .rpc('save_purchase_order', { p_workspace_id: workspace_id, p_id, p_order: order, p_lines: lines })
    .throwOnError()
  await client.rpc('set_purchase_order_status', { p_order_id: p_id, p_status: 'sent' }).throwOnError()
  const { data } = await client
    .from('erp_purchase_order_lines')
    .select('id')
    .eq('purchase_order_id', p_id)
    .throwOnError()
  return { id: p_id, line_id: data[0]!.id }
}

function sell(item_id: string, quantity: number, fields: object = {}) {
  const p_id = crypto.randomUUID()
  const order = { customer_company_id: customer.id, customer_name: customer.name, currency: 'USD', ...fields }
  const lines = [{ item_id, description: 'Plate', quantity, unit_price: 10, discount_pct: 10, tax_rate: 25 }]
  return client.rpc('save_sales_order', { p_workspace_id: workspace_id, p_id, p_order: order, p_lines: lines })
}
const setStatus = (p_order_id: string, p_status: string) =>
  client.rpc('set_sales_order_status', { p_order_id, p_status })

it('plans, buys and receives once, and pays for no more than was received', async () => {
  const plan = () => client.rpc('plan_requirements', { p_workspace_id: workspace_id }).throwOnError()
  // Thirty would still be low.
  expect((await plan()).data).toMatchObject([{ name: 'Cobalt oxide', suggested_qty: 31, action: 'buy' }])
  const order = await buy(ids.cobalt, 25, 40)
  expect(await stockOf(ids.cobalt)).toMatchObject({ qty_on_hand: 0, qty_on_order: 25 })
  const lots = [{ lot_number: 'C-7' }]
  const receipt = {
    p_order_id: order.id,
    p_receipt_id: crypto.randomUUID(),
    p_lines: [{ line_id: order.line_id, quantity: 20, lots }],
  }
  await Promise.all([client.rpc('receive_purchase_order', receipt), client.rpc('receive_purchase_order', receipt)])
  expect(await stockOf(ids.cobalt)).toMatchObject({ qty_on_hand: 20, qty_on_order: 5 })
  const { data: stored } = await client.from('erp_inventory_lots').select('lot_number, qty_on_hand').throwOnError()
  expect(stored).toEqual([{ lot_number: 'C-7', qty_on_hand: 20 }])

  const bill = { p_order_id: order.id, p_bill_id: crypto.randomUUID() }
  const { data: drafted } = await client.rpc('bill_purchase_order', bill).throwOnError()
  expect(drafted).toMatchObject({ total: 1000, items: [{ quantity: 20, unit_price: 40 }] })
  const approve = () => client.rpc('approve_bill', { p_bill_id: bill.p_bill_id }).throwOnError()
  // Changed on its line, or typed anew.
  for (const line of [(drafted.items as object[])[0], { description: 'cobalt oxide', unit_price: 40 }]) {
    const items = [{ ...line, quantity: 25 }]
    // oxlint-disable-next-line no-await-in-loop -- one way after the other
    await client.from('bills').update({ items }).eq('id', bill.p_bill_id).throwOnError()
    // oxlint-disable-next-line no-await-in-loop
    expect((await approve()).data).toEqual({
      blocked: true,
      po_number: 'PO-00001',
      variances: [{ description: 'Cobalt oxide', billed: 25, received: 20 }],
    })
  }
  await client.rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID() }).throwOnError()
  expect((await approve()).data).toMatchObject({ blocked: false })
  const { data: state } = await client.from('erp_purchase_orders').select('status').single().throwOnError()
  expect(state.status).toBe('billed')
  const whose = { p_kind: 'purchase_order', p_record_id: order.id }
  const { data: history } = await client.rpc('record_timeline', whose).throwOnError()
  expect(history[0]?.description).toBe('status: partially_received → billed')
})

it('bills what came of an order that is closed by now, and once', async () => {
  const order = await buy(await newItem('Kaolin'), 10, 4)
  const p_lines = [{ line_id: order.line_id, quantity: 6 }]
  await client
    .rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID(), p_lines })
    .throwOnError()
  await client.rpc('set_purchase_order_status', { p_order_id: order.id, p_status: 'closed' }).throwOnError()
  const unbilled = async () => (await client.rpc('unbilled_of_purchase', { p_order_id: order.id }).throwOnError()).data
  expect(await unbilled()).toEqual([{ line_id: order.line_id, quantity: 6 }])
  const { data: bill } = await client.rpc('bill_purchase_order', { p_order_id: order.id }).throwOnError()
  expect(bill).toMatchObject({ items: [{ quantity: 6, unit_price: 4 }] })
  expect(await unbilled()).toEqual([])
})

it('takes no more serial numbers in than pieces', async () => {
  const item = await newItem('Kiln', { uom: 'each', is_serial_tracked: true })
  const order = await buy(item, 3, 900)
  const receive = (...numbers: string[]) => {
    const lots = numbers.map((serial_number) => ({ quantity: 1, serial_number }))
    const p_lines = [{ line_id: order.line_id, quantity: 3, lots }]
    return client.rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID(), p_lines })
  }
  expect((await receive('K1', 'K2', 'K3', 'K4')).error).toMatchObject({ hint: 'serials' })
  await receive('K1', 'K2').throwOnError()
  expect(await stockOf(item)).toMatchObject({ qty_on_hand: 3 })
})

it('calls low what is at its reorder point, and plans enough that it no longer is', async () => {
  const item = await newItem('Wax', { reorder_point: 2 })
  const state = async () => {
    const wish = { p_workspace_id: workspace_id, p_search: 'Wax', p_criteria: JSON.stringify({ level: ['low'] }) }
    const [low, plan] = await Promise.all([
      client.rpc('filter_items', wish, { get: true }).select('id').throwOnError(),
      client.rpc('plan_requirements', { p_workspace_id: workspace_id }).throwOnError(),
    ])
    return [low.data.length, plan.data.find(({ item_id }) => item_id === item)?.suggested_qty]
  }
  await count(item, 2)
  expect(await state()).toEqual([1, 1])
  await buy(item, 1, 5)
  expect(await state()).toEqual([0, undefined])
})

it('offers what is made in stock as a product, which is counted with it', async () => {
  const p_item_id = await newItem('Lidded jar', { sku: 'LJ-1', sale_price: 48, uom: 'each', category: 'Jars' })
  await count(p_item_id, 5)
  const p_product_id = crypto.randomUUID()
  for (const _ of ['once', 'again']) {
    // oxlint-disable-next-line no-await-in-loop -- the first answer may have been lost
    await client.rpc('offer_item', { p_item_id, p_product_id }).throwOnError()
  }
  const { data } = await client
    .from('products')
    .select('id, name, sku, price, currency, category, track_stock, stock_quantity')
    .eq('name', 'Lidded jar')
    .throwOnError()
  const facts = { sku: 'LJ-1', price: 48, currency: 'USD', category: 'Jars', track_stock: true, stock_quantity: 5 }
  expect(data).toEqual([{ id: p_product_id, name: 'Lidded jar', ...facts }])
  expect(await stockOf(p_item_id)).toMatchObject({ qty_on_hand: 5 })
})

it('dates goods that came before anybody tracked them, and takes out first what expires first', async () => {
  const p_item_id = await newItem('Slip')
  await count(p_item_id, 12)
  const date = (p_expiry: string, p_lot_id?: string) =>
    client.rpc('date_stock', { p_item_id, p_expiry, ...(p_lot_id && { p_lot_id }) }).throwOnError()
  await date('2030-01-01')
  await date('2031-01-01')
  const lots = async () =>
    (
      await client
        .from('erp_inventory_lots')
        .select('id, expiry_date, qty_on_hand')
        .eq('item_id', p_item_id)
        .throwOnError()
    ).data
  const [lot] = await lots()
  await date('2030-02-01', lot!.id)
  await count(p_item_id, 5)
  expect(await lots()).toEqual([{ id: lot!.id, expiry_date: '2030-02-01', qty_on_hand: 5 }])
})

it('reserves what there is, ships it once, and the rest when it has come', async () => {
  await count(ids.plate, 12)
  const { data: order } = await sell(ids.plate, 40).throwOnError()
  expect(order).toMatchObject({ order_number: 'SO-00001', subtotal: 360, total: 450 })
  await setStatus(order.id, 'confirmed').throwOnError()
  await client.rpc('erp_reserve_so', { p_sales_order_id: order.id }).throwOnError()
  expect(await stockOf(ids.plate)).toMatchObject({ qty_on_hand: 12, qty_committed: 12, qty_available: 0 })
  expect((await setStatus(order.id, 'shipped')).data).toMatchObject({ status: 'in_fulfillment' })
  expect((await setStatus(order.id, 'shipped')).error).toMatchObject({ hint: 'no_stock' })
  expect(await stockOf(ids.plate)).toMatchObject({ qty_on_hand: 0, qty_committed: 0 })
  await count(ids.plate, 30)
  expect(await stockOf(ids.plate)).toMatchObject({ qty_committed: 28 })
  expect((await setStatus(order.id, 'shipped')).data).toMatchObject({ status: 'shipped' })
  await setStatus(order.id, 'shipped').throwOnError()
  expect(await stockOf(ids.plate)).toMatchObject({ qty_on_hand: 2, qty_committed: 0 })
  const { data } = await client.from('erp_inventory_movements').select('qty_delta, balance').eq('item_id', ids.plate)
  expect(data?.map((move) => [move.qty_delta, move.balance]).toSorted(([a], [b]) => a! - b!)).toEqual([
    [-28, 2],
    [-12, 0],
    [12, 12],
    [30, 30],
  ])
})

it('stores nothing for a customer on credit hold', async () => {
  await client.from('hub_companies').update({ credit_hold: true }).eq('id', customer.id).throwOnError()
  expect((await sell(ids.plate, 1)).error).toMatchObject({ hint: 'credit_hold' })
  const { count: stored } = await client.from('erp_sales_orders').select('id', { count: 'exact', head: true })
  expect(stored).toBe(1)
  await client.from('hub_companies').update({ credit_hold: false }).eq('id', customer.id).throwOnError()
})

it('prices by the list of the customer and by quantity', async () => {
  const [usual, friends] = [crypto.randomUUID(), crypto.randomUUID()]
  const lists = [
    { id: usual, name: 'Shops', is_default: true },
    { id: friends, name: 'Friends', is_default: false },
  ]
  await client
    .from('erp_price_lists')
    .insert(lists.map((list) => ({ ...list, workspace_id, currency: 'USD' })))
    .throwOnError()
  const price = (price_list_id: string, min_quantity: number, unit_price: number) => ({
    workspace_id,
    price_list_id,
    item_id: ids.plate,
    min_quantity,
    unit_price,
  })
  await client
    .from('erp_price_list_items')
    .insert([price(usual, 1, 20), price(usual, 50, 18), price(friends, 10, 15)])
    .throwOnError()
  await client.from('hub_companies').update({ default_price_list_id: friends }).eq('id', customer.id).throwOnError()
  const newest = { id: crypto.randomUUID(), workspace_id, name: 'Spring', currency: 'USD', is_default: true }
  await client.from('erp_price_lists').insert(newest).throwOnError()
  await client.from('erp_price_lists').update({ is_default: true }).eq('id', usual).throwOnError()
  const ask = async (p_qty: number, p_company_id?: string) => {
    const wanted = { p_workspace_id: workspace_id, p_item_id: ids.plate, p_qty, p_company_id }
    return (await client.rpc('calculate_line_price', wanted).throwOnError()).data
  }
  expect(await Promise.all([ask(1), ask(60), ask(10, customer.id), ask(9, customer.id)])).toEqual([20, 18, 15, 20])
})

it('shows all prices of a list, some at a time, and finds them by the item', async () => {
  const list = { id: crypto.randomUUID(), workspace_id, name: 'By the pallet', currency: 'USD' }
  const stand = { id: crypto.randomUUID(), workspace_id, name: 'Aluminium stand', sku: 'AS-100%' }
  await client.from('erp_price_lists').insert(list).throwOnError()
  await client.from('erp_inventory_items').insert(stand).throwOnError()
  const prices = Array.from({ length: 230 }, (_, index) => ({ item_id: ids.plate, min_quantity: index + 1 }))
  await client
    .from('erp_price_list_items')
    .insert(
      [...prices, { item_id: stand.id, min_quantity: 1 }].map((price) => ({
        ...price,
        workspace_id,
        price_list_id: list.id,
        unit_price: 9,
      })),
    )
    .throwOnError()
  await backendClient.auth.setSession(people.owner.session)
  const read = async (search?: string) =>
    (await new QueryClient().fetchInfiniteQuery({ ...pricesQuery(list.id, search), pages: 9 })).pages.flat()
  const all = await read()
  expect(new Set(all.map(({ id }) => id)).size).toBe(231)
  expect(all[0]?.item.name).toBe(stand.name)
  expect((await read('as-100%')).map(({ item }) => item.id)).toEqual([stand.id])
})

it('takes off a customer’s limit what they owe, in the currency of the books, and tells others nothing', async () => {
  await client.from('hub_companies').update({ credit_limit: 1000 }).eq('id', customer.id).throwOnError()
  const ask = async (who: typeof client, more: object = {}) =>
    (await who.rpc('customer_standing', { p_company_id: customer.id, ...more }).throwOnError()).data
  const [before] = await ask(client)
  const { data: order } = await sell(ids.plate, 40).throwOnError()
  const [after] = await ask(client)
  expect(after!.credit_left).toBe(before!.credit_left - 450)
  expect((await ask(client, { p_order_id: order.id }))[0]?.credit_left).toBe(before!.credit_left)
  const invoice = { workspace_id, company_id: customer.id, currency: 'NOK', items: [{ quantity: 1, unit_price: 3000 }] }
  await client
    .from('invoices')
    .insert({ ...invoice, status: 'sent' })
    .throwOnError()
  const rate = { workspace_id, base_currency: 'USD', target_currency: 'NOK', rate: 10 }
  await client
    .from('currency_exchange_rates')
    .insert({ ...rate, effective_date: new Date().toISOString().slice(0, 10) })
    .throwOnError()
  expect((await ask(client, { p_currency: 'NOK' }))[0]).toMatchObject({
    credit_left: after!.credit_left - 300,
    worth: 0.1,
  })
  expect(await ask(others.owner.client)).toEqual([])
  await setStatus(order.id, 'cancelled').throwOnError()
})

it('makes plates of clay at what they cost, and plans the clay for more of them', async () => {
  await buy(ids.clay, 10, 2).then((order) =>
    client.rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID() }).throwOnError(),
  )
  await buy(ids.clay, 10, 3).then((order) =>
    client.rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID() }).throwOnError(),
  )
  const [bom_id, routing_id, id] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  await client.from('erp_boms').insert({ id: bom_id, workspace_id, item_id: ids.plate, quantity: 10 }).throwOnError()
  await client
    .from('erp_bom_components')
    .insert({ workspace_id, bom_id, item_id: ids.clay, quantity: 6 })
    .throwOnError()
  const circle = await client
    .from('erp_bom_components')
    .insert({ workspace_id, bom_id, item_id: ids.plate, quantity: 1 })
  expect(circle.error).toMatchObject({ hint: 'circle' })
  await client
    .from('erp_routings')
    .insert({ id: routing_id, workspace_id, item_id: ids.plate, name: 'Wheel' })
    .throwOnError()
  const step = { workspace_id, routing_id, name: 'Throwing', minutes_per_unit: 3, hourly_rate: 20 }
  await client.from('erp_routing_operations').insert(step).throwOnError()
  await client.from('erp_work_orders').insert({ id, workspace_id, item_id: ids.plate, quantity: 20 }).throwOnError()
  await client
    .from('erp_work_order_costs')
    .insert({ workspace_id, work_order_id: id, cost_type: 'energy', amount: 6 })
    .throwOnError()
  const { error } = await client.rpc('complete_work_order', { p_work_order_id: id, p_quantity: 200 })
  expect(JSON.parse(error?.details ?? '')).toEqual([{ name: 'Stoneware clay', needed: 120, there: 20 }])
  await client.rpc('complete_work_order', { p_work_order_id: id }).throwOnError()
  await client.rpc('complete_work_order', { p_work_order_id: id }).throwOnError()
  expect(await stockOf(ids.clay)).toMatchObject({ qty_on_hand: 8 })
  expect(await stockOf(ids.plate)).toMatchObject({ qty_on_hand: 22 })
  const costs = client.from('erp_work_order_costs').select('cost_type, amount').eq('work_order_id', id)
  // The oldest clay first: ten at 2, two at 3.
  expect((await costs.order('amount').throwOnError()).data).toEqual([
    { cost_type: 'energy', amount: 6 },
    { cost_type: 'labour', amount: 20 },
    { cost_type: 'material', amount: 26 },
  ])
  const { data: order } = await sell(ids.plate, 42).throwOnError()
  await setStatus(order.id, 'confirmed').throwOnError()
  const { data: plan } = await client.rpc('plan_requirements', { p_workspace_id: workspace_id }).throwOnError()
  const needs = plan.map(({ name, action, suggested_qty }) => [name, action, suggested_qty])
  expect(needs).toEqual(
    expect.arrayContaining([
      ['Plate', 'make', 20],
      ['Stoneware clay', 'buy', 4],
    ]),
  )
})

it('shares out what is left after a loss, so that the first order can still be shipped', async () => {
  const item = await newItem('Bowl')
  await count(item, 10)
  const orders = []
  for (const expected_ship_date of ['2026-03-02', '2026-03-01']) {
    // oxlint-disable-next-line no-await-in-loop -- both want the same goods
    const { data } = await sell(item, 5, { expected_ship_date }).throwOnError()
    // oxlint-disable-next-line no-await-in-loop
    await setStatus(data.id, 'confirmed').throwOnError()
    orders.push(data.id)
  }
  await count(item, 5)
  expect(await stockOf(item)).toMatchObject({ qty_on_hand: 5, qty_committed: 5 })
  expect((await setStatus(orders[0]!, 'shipped')).error).toMatchObject({ hint: 'no_stock' })
  expect((await setStatus(orders[1]!, 'shipped')).data).toMatchObject({ status: 'shipped' })
  await setStatus(orders[0]!, 'cancelled').throwOnError()
})

it('expects no more of an item that was taken off a sent order, and bills lines of several tax rates as ordered', async () => {
  const [salt, sand] = [await newItem('Salt'), await newItem('Sand')]
  const order = await buy(salt, 4, 10)
  const save = (p_lines: object[]) =>
    client
      .rpc('save_purchase_order', {
        p_workspace_id: workspace_id,
        p_id: order.id,
        p_order: { supplier_name: 'Glasurverket', currency: 'USD' },
        p_lines: p_lines as Record<string, string>[],
      })
      .throwOnError()
  const { data: changed } = await save([
    { item_id: sand, description: 'Sand', quantity: 3, unit_cost: 33.33, tax_rate: 25 },
    { description: 'Books', quantity: 1, unit_cost: 47, tax_rate: 0 },
  ])
  expect([await stockOf(salt), await stockOf(sand)]).toMatchObject([{ qty_on_order: 0 }, { qty_on_order: 3 }])
  await client.rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID() }).throwOnError()
  const { data: bill } = await client.rpc('bill_purchase_order', { p_order_id: order.id }).throwOnError()
  expect(bill).toMatchObject({ tax_amount: changed.tax_amount, total: changed.total })
})

it('keeps the goods of a cancelled order for the one that waits for them', async () => {
  const item = await newItem('Jug')
  await count(item, 5)
  const [first, second] = [await sell(item, 5).throwOnError(), await sell(item, 4).throwOnError()]
  await setStatus(first.data.id, 'confirmed').throwOnError()
  await setStatus(second.data.id, 'confirmed').throwOnError()
  expect(await stockOf(item)).toMatchObject({ qty_committed: 5 })
  await setStatus(first.data.id, 'cancelled').throwOnError()
  expect(await stockOf(item)).toMatchObject({ qty_committed: 4 })
})

it('takes away no lines that a colleague has written meanwhile', async () => {
  const p_id = crypto.randomUUID()
  const price = { unit_price: 10.005, unit_cost: 10.005 }
  const before = [{ description: 'Plate', quantity: 2, ...price }]
  const mine = [{ description: 'Plate', quantity: 3, ...price }]
  for (const procedure of ['save_sales_order', 'save_purchase_order'] as const) {
    const save = (p_lines: object[], order: object = { lines_before: before }) =>
      client.rpc(procedure, {
        p_workspace_id: workspace_id,
        p_id,
        p_order: { ...order },
        p_lines: p_lines as Record<string, string>[],
      })
    // oxlint-disable no-await-in-loop -- one after the other
    // Offers bring texts that end with an empty line. This currency has three decimals.
    await save([{ ...before[0], description: 'Plate\n' }], { currency: 'KWD', notes: 'Ring first' }).throwOnError()
    // The second time after a lost answer.
    await save(mine).throwOnError()
    expect((await save(mine).throwOnError()).data).toMatchObject({ subtotal: 30.015, notes: 'Ring first' })
    expect((await save([...before, ...before])).error).toMatchObject({ hint: 'changed' })
    // oxlint-enable no-await-in-loop
  }
})

it('corrects by what was counted, once, and leaves out what has left meanwhile', async () => {
  const p_item_id = await newItem('Glaze')
  await count(p_item_id, 12)
  // Somebody sees 12 and counts 11, while a colleague takes two.
  await count(p_item_id, 10)
  const wish = { p_item_id, p_quantity: 11, p_before: 12, p_id: crypto.randomUUID() }
  await client.rpc('correct_stock', wish).throwOnError()
  await client.rpc('correct_stock', wish).throwOnError()
  expect((await stockOf(p_item_id)).qty_on_hand).toBe(9)
})

it('lets colleagues in sales keep the stock, and neither viewers nor strangers', async () => {
  const p_item_id = ids.clay
  await people.editor.client.rpc('correct_stock', { p_item_id, p_quantity: 9 }).throwOnError()
  for (const { client: other } of [people.viewer, others.owner]) {
    // oxlint-disable-next-line no-await-in-loop -- two people, one after the other
    expect((await other.rpc('correct_stock', { p_item_id, p_quantity: 1 })).error).toMatchObject({ code: '42501' })
    // oxlint-disable-next-line no-await-in-loop
    expect((await other.from('erp_inventory_items').select('id').throwOnError()).data).toEqual([])
  }
  const { error } = await client.from('erp_inventory_items').update({ qty_on_hand: 5 }).eq('id', p_item_id)
  expect(error).toMatchObject({ code: '42501' })
})

it('keeps a product that is counted in stock as one item, with its name, number and price', async () => {
  const id = crypto.randomUUID()
  const product = { id, workspace_id, name: 'Stool', sku: 'ST-1', price: 125, tax_rate: 25, tax_inclusive: true }
  await client
    .from('products')
    .insert({ ...product, track_stock: true, stock_quantity: 12 })
    .throwOnError()
  const inStock = async () => {
    const found = client.from('erp_inventory_items').select('id, name, sku, sale_price, qty_on_hand')
    return (await found.eq('product_id', id).single().throwOnError()).data
  }
  const item = await inStock()
  expect(item).toMatchObject({ name: 'Stool', sku: 'ST-1', sale_price: 100, qty_on_hand: 12 })
  await client.from('products').update({ price: 150, name: 'Stool, oak' }).eq('id', id).throwOnError()
  await client.from('erp_inventory_items').update({ sale_price: 3, uom: 'piece' }).eq('id', item.id).throwOnError()
  expect(await inStock()).toMatchObject({ name: 'Stool, oak', sale_price: 120 })

  await count(item.id, 9)
  const { data } = await client.from('products').select('stock_quantity').eq('id', id).single().throwOnError()
  expect(data).toEqual({ stock_quantity: 9 })
  const typed = await client.from('products').update({ stock_quantity: 3 }).eq('id', id)
  expect(typed.error).toMatchObject({ code: '42501' })
  const second = { workspace_id, name: 'Stool, birch', product_id: id }
  expect((await client.from('erp_inventory_items').insert(second)).error).toMatchObject({ hint: 'in_stock' })
  const twin = { workspace_id, name: 'Other', sku: 'st-1' }
  expect((await client.from('products').insert(twin)).error).toMatchObject({ hint: 'sku' })
})

it('takes the usual tax for the one that a price includes, where a product names none', async () => {
  const p_patch = { document_defaults: { default_tax_rate: 25 } }
  await client.rpc('patch_workspace_settings', { p_workspace_id: workspace_id, p_patch }).throwOnError()
  const tray = { workspace_id, name: 'Tray', price: 125, tax_inclusive: true, track_stock: true }
  const { data } = await client.from('products').insert(tray).select('id, tax_rate').single().throwOnError()
  expect(data.tax_rate).toBe(25)
  const item = client.from('erp_inventory_items').select('sale_price').eq('product_id', data.id)
  expect((await item.throwOnError()).data).toEqual([{ sale_price: 100 }])
})

it.each([
  ['number', { name: 'Bench, old', sku: 'BE-1' }, { name: 'Bench', sku: 'BE-1' }],
  ['name, where the product has no number,', { name: 'Shelf', sku: 'SH-1' }, { name: 'Shelf' }],
  ['name, where the item has no number,', { name: 'Bowl rack' }, { name: 'Bowl rack', sku: 'BR-1' }],
])('takes the item that has the %s of a product', async (_by, { name, ...stored }, known) => {
  const item = await newItem(name, { ...stored, sale_price: 60 })
  const product = { id: crypto.randomUUID(), workspace_id, ...known, price: 80, track_stock: true }
  await client.from('products').insert(product).throwOnError()
  const { data } = await client
    .from('erp_inventory_items')
    .select('name, sale_price, product_id')
    .eq('id', item)
    .single()
  expect(data).toEqual({ name: known.name, sale_price: 80, product_id: product.id })
})

it('gives each number to one item, and sends what nobody counts whatever lies there', async () => {
  const product = { workspace_id, track_stock: true }
  const [jug, vase] = [crypto.randomUUID(), crypto.randomUUID()]
  await client
    .from('products')
    .insert({ ...product, id: jug, name: 'Jug' })
    .throwOnError()
  await client.from('erp_inventory_items').update({ sku: 'v-1' }).eq('product_id', jug).throwOnError()
  await client
    .from('products')
    .insert({ ...product, id: vase, name: 'Vase', sku: 'V-1' })
    .throwOnError()
  const items = client.from('erp_inventory_items').select('id, sku').in('product_id', [jug, vase]).order('name')
  const { data } = await items.throwOnError()
  expect(data.map(({ sku }) => sku)).toEqual(['v-1', null])

  await client.from('products').update({ track_stock: false }).eq('id', jug).throwOnError()
  const { data: sold } = await sell(data[0]!.id, 3).throwOnError()
  await setStatus(sold.id, 'confirmed').throwOnError()
  expect((await setStatus(sold.id, 'shipped')).data).toMatchObject({ status: 'shipped' })
})

it('takes goods in without a rate of exchange, and gives what is left of them their own cost with it', async () => {
  const [known, fresh] = [await newItem('Grog', { standard_cost: 10 }), await newItem('Frit')]
  for (const item of [known, fresh]) {
    // oxlint-disable-next-line no-await-in-loop -- one order after the other
    const order = await buy(item, 4, 12, 'CHF')
    const receipt = { p_order_id: order.id, p_receipt_id: crypto.randomUUID() }
    // oxlint-disable-next-line no-await-in-loop
    await client.rpc('receive_purchase_order', receipt).throwOnError()
  }
  const worth = async (item: string) =>
    (await client.from('erp_inventory_items').select('stock_value').eq('id', item).single().throwOnError()).data
      .stock_value
  expect([await worth(known), await worth(fresh)]).toEqual([40, 0])
  const unvalued = await client.rpc('get_unvalued_goods', { p_workspace_id: workspace_id }).throwOnError()
  expect(unvalued.data).toMatchObject([{ name: 'Frit', currency: 'CHF' }])
  await count(known, 3)
  const effective_date = new Date().toISOString().slice(0, 10)
  const rate = { workspace_id, base_currency: 'CHF', target_currency: 'USD', rate: 2, effective_date }
  await client.from('currency_exchange_rates').insert(rate).throwOnError()
  await runJobs('post-waiting-payments')
  expect([await worth(known), await worth(fresh)]).toEqual([72, 96])
})

it('knows what goods are worth to the last piece, however little one costs', async () => {
  const item = await newItem('Beads')
  const worth = async () =>
    (await client.from('erp_inventory_items').select('stock_value').eq('id', item).single().throwOnError()).data
      .stock_value
  const order = await buy(item, 150_000, 0.00106667)
  await client.rpc('receive_purchase_order', { p_order_id: order.id, p_receipt_id: crypto.randomUUID() }).throwOnError()
  await count(item, 1000)
  expect(await worth()).toBeCloseTo(1.07)
  await count(item, 0)
  expect(await worth()).toBe(0)
})

it('writes a recipe over none that a colleague has changed meanwhile, and the same one twice', async () => {
  const p_item_id = await newItem('Cup', { uom: 'each' })
  const withClay = (quantity: number) => ({
    quantity: 4,
    components: [{ item_id: ids.clay, quantity }],
    operations: [{ name: 'Throwing', work_center: null, setup_minutes: 0, minutes_per_unit: 2.5, hourly_rate: 20 }],
  })
  const save = (wanted: number, p_before: Json) => {
    const { quantity: p_quantity, components: p_components, operations: p_operations } = withClay(wanted)
    const wish = { p_workspace_id: workspace_id, p_item_id, p_quantity, p_components, p_operations, p_before }
    return client.rpc('save_recipe', wish)
  }
  await save(1, { quantity: 1, components: [], operations: [] }).throwOnError()
  await save(2, withClay(1)).throwOnError()
  await save(2, withClay(1)).throwOnError()
  expect((await save(3, withClay(1))).error).toMatchObject({ hint: 'changed' })
})

it('ships less than there is, once, and keeps the rest for the same customer', async () => {
  const item = await newItem('Chair')
  await count(item, 24)
  const { data: order } = await sell(item, 24).throwOnError()
  await setStatus(order.id, 'confirmed').throwOnError()
  const { data: line } = await client.from('erp_sales_order_lines').select('id').eq('sales_order_id', order.id).single()
  const shipLines = (p_shipped: Record<string, number>) =>
    client.rpc('set_sales_order_status', { p_order_id: order.id, p_status: 'shipped', p_shipped })
  const ship = (quantity: number) => shipLines({ [line!.id]: quantity })
  expect((await shipLines({})).error).toMatchObject({ hint: 'none_chosen' })
  await ship(16).throwOnError()
  expect((await ship(16).throwOnError()).data).toMatchObject({ status: 'in_fulfillment' })
  expect(await stockOf(item)).toMatchObject({ qty_on_hand: 8, qty_committed: 8 })
  expect((await ship(24).throwOnError()).data).toMatchObject({ status: 'shipped' })
})

it('ships what stands in no stock day by day, and bills what has left', async () => {
  const lines = [{ description: 'Roll', quantity: 360, unit_price: 0.32, tax_rate: 6 }]
  const p_order = { customer_name: 'Hotel', order_date: '2026-12-03' }
  const wish = { p_workspace_id: workspace_id, p_id: crypto.randomUUID(), p_order, p_lines: lines }
  const { data: order } = await client.rpc('save_sales_order', wish).throwOnError()
  await setStatus(order.id, 'confirmed').throwOnError()
  const { data: line } = await client.from('erp_sales_order_lines').select('id').eq('sales_order_id', order.id).single()
  for (const left of [120, 240]) {
    const p_shipped = { [line!.id]: left }
    const step = { p_order_id: order.id, p_status: 'shipped', p_shipped }
    // oxlint-disable-next-line no-await-in-loop -- one morning after the other
    expect((await client.rpc('set_sales_order_status', step).throwOnError()).data.status).toBe('in_fulfillment')
  }
  const { data: invoice } = await client.rpc('bill_sales_order', { p_order_id: order.id }).throwOnError()
  expect(invoice).toMatchObject({ subtotal: 76.8, total: 81.41 })
})

it('takes credited goods back once, at what they cost when they left', async () => {
  const item = await newItem('Stool', { standard_cost: 8 })
  await count(item, 4)
  const { data: order } = await sell(item, 4).throwOnError()
  await setStatus(order.id, 'confirmed').throwOnError()
  await setStatus(order.id, 'shipped').throwOnError()
  const { data: invoice } = await client.rpc('bill_sales_order', { p_order_id: order.id }).throwOnError()
  const [line] = invoice.items as { [key: string]: Json }[]
  const credit = async (quantity: number) => {
    const id = crypto.randomUUID()
    const paper = { id, workspace_id, invoice_id: invoice.id, tax_rate: invoice.tax_rate }
    await client
      .from('credit_notes')
      .insert({ ...paper, items: [{ ...line, quantity, invoice_line: 0 }] })
      .throwOnError()
    return id
  }
  const takeBack = (p_credit_note_id: string) => client.rpc('take_goods_back', { p_credit_note_id }).throwOnError()
  const stool = await credit(1)
  const goods = () => client.rpc('get_goods_of_credit', { p_credit_note_id: stool }).throwOnError()
  expect((await goods()).data).toMatchObject([{ name: 'Stool', quantity: 1 }])
  await takeBack(stool)
  await takeBack(stool)
  expect((await goods()).data).toEqual([])
  await takeBack(await credit(3))
  const { data: stock } = await client
    .from('erp_inventory_items')
    .select('qty_on_hand, stock_value')
    .eq('id', item)
    .single()
  expect(stock).toEqual({ qty_on_hand: 4, stock_value: 32 })
})
