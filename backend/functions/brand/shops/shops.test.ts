import { beforeAll, expect, it } from 'vitest'
import {
  backendItself,
  callFunction,
  member,
  newMachine,
  newTeam,
  newVisitor,
  runJobs,
  sentTo,
} from '~/tools/testPeople'
import { limits } from '~/backend/server/limits'
import { printReadinessKey } from '~/packages/core/platformKeys'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const { client } = people.owner
const id = () => crypto.randomUUID()
const [shop, slug] = [id(), `restaurants-${id().slice(0, 8)}`]
const [bowl, mug, dish] = [id(), id(), id()]
const here = { portal_id: shop, workspace_id: workspaceId }
const [bowlHere, mugHere] = [id(), id()]
const visitor = () => newVisitor(newMachine())

const view = (more: object = {}, who = visitor()) =>
  callFunction(who, 'open-sales-portal', { link: slug, action: 'view', ...more })

const customer = () => ({ name: 'Kari Lunde', email: `${id()}@customer.example`, company: 'Havn' })
const shipping = { address_line_1: 'Strandkaien 2', postal_code: '5013', city: 'Bergen', country: 'Norway' }
const glazed = (Glaze: string, quantity = 1) => ({ portal_product_id: bowlHere, quantity, options: { Glaze } })
const wish = (more: object = {}) => ({
  link: slug,
  id: id(),
  lines: [glazed('Cobalt', 2), glazed('Pine')],
  // Three at 40 without tax, and 25 percent of that.
  total: 150,
  customer: customer(),
  shipping,
  ...more,
})
const order = (asked: object, who = visitor()) => callFunction(who, 'place-portal-order', asked)

beforeAll(async () => {
  const product = { workspace_id: workspaceId, type: 'product', currency: 'EUR', tax_rate: 25 }
  const choice = { id: 'glaze', label: 'Glaze', type: 'choice', options: ['Cobalt', 'Pine'] }
  const material = { id: 'material', label: 'Material', type: 'text', value: 'Stoneware' }
  const supplier = { id: 'supplier', label: 'Supplier', type: 'text', value: 'Sibelco', isInternal: true }
  await client
    .from('products')
    .insert([
      { ...product, id: bowl, name: 'Bowl', price: 50, metadata: { customFields: [choice, material, supplier] } },
      { ...product, id: mug, name: 'Mug', price: 20, tax_inclusive: true, is_active: false },
      { ...product, id: dish, name: 'Dish', price: 30, currency: 'NOK' },
    ])
    .throwOnError()
  const place = { id: shop, workspace_id: workspaceId, name: 'For restaurants', slug, currency: 'EUR' }
  await client
    .from('sales_portals')
    .insert({ ...place, fulfillment_config: { notification_emails: [`${slug}@shop.example`] } })
    .throwOnError()
  await client
    .from('sales_portal_products')
    .insert([
      { id: bowlHere, ...here, product_id: bowl, custom_name: 'Big bowl', custom_price: 40 },
      { id: mugHere, ...here, product_id: mug },
      { id: id(), ...here, product_id: dish },
    ])
    .throwOnError()
})

it('shows a shop to nobody outside before it opens, and then only what is for sale in its currency', async () => {
  expect(await view()).toEqual({ refused: 404 })
  expect(await view({}, client)).toMatchObject({ portal: { name: 'For restaurants' } })
  await client.from('sales_portals').update({ status: 'active' }).eq('id', shop).throwOnError()
  const page = await view()
  expect(page.products).toMatchObject([
    { name: 'Big bowl', price: 40, choices: [{ label: 'Glaze' }], facts: [{ label: 'Material', value: 'Stoneware' }] },
  ])
  expect(JSON.stringify(page)).not.toMatch(/notification_emails|cost|Sibelco/)
})

it('makes one sales order of a cart, by its own prices, and tells both sides', async () => {
  const asked = wish()
  const [first, second] = await Promise.all([order(asked), order(asked)])
  expect(first).toMatchObject({ outcome: 'placed', total: 150 })
  expect(second).toEqual(first)
  const { data } = await client
    .from('erp_sales_orders')
    .select(
      'status, total, tax_amount, sales_portal_id, shipping_address, contact:hub_contacts(email, address), company:hub_companies(name, address), erp_sales_order_lines(description)',
    )
    .eq('workspace_id', workspaceId)
    .throwOnError()
  const address = { street: 'Strandkaien 2', postal_code: '5013', city: 'Bergen', country: 'NO' }
  expect(data).toMatchObject([
    {
      status: 'confirmed',
      total: 150,
      tax_amount: 30,
      sales_portal_id: shop,
      // Their invoice needs both.
      company: { name: 'Havn', address },
      contact: { email: asked.customer.email, address },
    },
  ])
  expect(data?.[0]?.shipping_address).toBe('Strandkaien 2\n5013 Bergen\nNorway')
  expect(data?.[0]?.erp_sales_order_lines).toContainEqual({ description: 'Big bowl, Glaze: Cobalt' })
  const mails = await sentTo(asked.customer.email)
  expect(mails).toHaveLength(1)
  expect(mails[0]?.text).toContain('2 × Big bowl, Glaze: Cobalt')
  expect(mails[0]?.text).not.toContain('Kari')
  expect(await sentTo(`${slug}@shop.example`)).toHaveLength(1)
  expect(await order({ ...asked, lines: [glazed('Pine')], total: 50 })).toMatchObject({ outcome: 'earlier' })
})

it.each([
  ['another total', () => wish({ total: 1 })],
  ['a glaze that there is not', () => wish({ lines: [glazed('Gold')], total: 50 })],
  ['a product that is no longer sold', () => wish({ lines: [{ portal_product_id: mugHere, quantity: 1 }], total: 20 })],
])('refuses %s', async (_, asked) => expect(await order(asked())).toEqual({ outcome: 'changed' }))

it('asks for the password before it says anything, for a week, and forgets it when the shop opens to all', async () => {
  const close = { access_type: 'password' }
  await client.from('sales_portals').update(close).eq('id', shop).throwOnError()
  expect(await view()).toEqual({ refused: 404 })
  await callFunction(client, 'link-address', { kind: 'shop', id: shop, password: 'stoneware' })
  expect(await view()).toEqual({ refused: 401 })
  expect(await order(wish())).toEqual({ refused: 401 })
  expect(
    await callFunction(visitor(), 'track-portal-event', { link: slug, place: 'shop', event_type: 'visit' }),
  ).toEqual({ refused: 401 })
  const open = async (p_password: string) =>
    (await visitor().rpc('open_link', { p_kind: 'shop', p_address: slug, p_password })).data as { grant?: string }
  expect(await open('earthenware')).toMatchObject({ code: 'wrong_password' })
  const { grant } = await open('stoneware')
  const days = (Number(grant?.split('.')[0]) * 1000 - Date.now()) / 86_400_000
  expect(days).toBeCloseTo(7, 1)
  expect(await view({ grant })).toMatchObject({ products: [{ name: 'Big bowl' }] })
  await client.from('sales_portals').update({ access_type: 'public' }).eq('id', shop).throwOnError()
  expect(await view()).toMatchObject({ products: [{ name: 'Big bowl' }] })
  await client.from('sales_portals').update(close).eq('id', shop).throwOnError()
  expect(await view({ grant })).toEqual({ refused: 404 })
})

it('opens a shop for invited customers by the link in their mail alone', async () => {
  await client.from('sales_portals').update({ access_type: 'invitation' }).eq('id', shop).throwOnError()
  expect(await view()).toEqual({ refused: 403 })
  const email = `${id()}@invited.example`
  expect(await callFunction(people.viewer.client, 'portal-send-invitation', { portalId: shop, email })).toEqual({
    refused: 403,
  })
  await callFunction(client, 'portal-send-invitation', { portalId: shop, email })
  const [mail] = await sentTo(email)
  const link = mail?.link.href.split('/brand/portals/shop/')[1]
  expect(await view({ link })).toMatchObject({ products: [{ name: 'Big bowl' }] })
  expect(await order(wish({ link }))).toMatchObject({ outcome: 'placed' })
  await client.from('sales_portals').update({ access_type: 'public' }).eq('id', shop).throwOnError()
})

it('sells to an invited company at the prices of its list, whatever address is typed, and nothing while it is on hold', async () => {
  await client.from('sales_portals').update({ access_type: 'invitation' }).eq('id', shop).throwOnError()
  const row = { workspace_id: workspaceId }
  const [company, list, item_id] = [id(), id(), id()]
  const email = `${id()}@company.example`
  await client
    .from('erp_price_lists')
    .insert({ ...row, id: list, name: 'Hotels', currency: 'EUR' })
    .throwOnError()
  await client
    .from('erp_inventory_items')
    .insert({ ...row, id: item_id, name: 'Bowl', product_id: bowl })
    .throwOnError()
  const price = (min_quantity: number, unit_price: number) => ({
    ...row,
    price_list_id: list,
    item_id,
    min_quantity,
    unit_price,
  })
  await client
    .from('erp_price_list_items')
    .insert([price(1, 36), price(10, 32)])
    .throwOnError()
  const place = { street: 'Torget 1', postal_code: '5014', city: 'Bergen', country: 'NO' }
  const hotel = { ...row, id: company, name: 'Hotel Norge', email, address: place, default_price_list_id: list }
  await client.from('hub_companies').insert(hotel).throwOnError()
  await callFunction(client, 'portal-send-invitation', { portalId: shop, email })
  const link = (await sentTo(email))[0]?.link.href.split('/brand/portals/shop/')[1]
  expect(await view({ link })).toMatchObject({
    products: [{ price: 36, steps: [{ from: 10, price: 32 }] }],
    customer: { email, company: 'Hotel Norge', address_line_1: 'Torget 1', postal_code: '5014', country: 'NO' },
  })
  expect(await view({}, client)).not.toHaveProperty('customer')
  await client.rpc('correct_stock', { p_item_id: item_id, p_quantity: 4 }).throwOnError()
  // Ten at 32 and one at 36, and 25 percent of that.
  const asked = wish({ link, lines: [glazed('Cobalt', 10), glazed('Pine')], total: 445 })
  const missing = [
    { description: 'Big bowl, Glaze: Cobalt', quantity: 6 },
    { description: 'Big bowl, Glaze: Pine', quantity: 1 },
  ]
  expect(await order(asked)).toMatchObject({ outcome: 'placed', total: 445, missing })
  expect((await sentTo(asked.customer.email))[0]?.text).toContain('here:\n6 × Big bowl, Glaze: Cobalt\n1 × Big')
  const orders = client.from('erp_sales_orders').select('contact:hub_contacts(email, company_id)')
  const { data } = await orders.eq('customer_company_id', company).throwOnError()
  expect(data).toEqual([{ contact: { email: asked.customer.email, company_id: company } }])
  await client.from('hub_companies').update({ credit_hold: true }).eq('id', company).throwOnError()
  expect(await order(wish({ link, total: 135 }))).toEqual({ refused: 409 })
  await client.from('sales_portals').update({ access_type: 'public' }).eq('id', shop).throwOnError()
})

it('takes documents and logos from whoever sells, and hands out only what was stored for this shop', async () => {
  const { client: seller, userId } = people.viewer
  const store = (bucket: string, path: string) =>
    seller.storage.from(bucket).upload(`${workspaceId}/${path}`, 'Prices', { upsert: true, contentType: 'text/plain' })
  const file = `shops/${shop}/${id()}.txt`
  expect((await store('assets', file)).error).toMatchObject({ statusCode: '403' })
  await backendItself()
    .from('memberships')
    .update({ module_permissions: { sales: 'contribute', assets: 'none' } })
    .match({ workspace_id: workspaceId, user_id: userId })
    .throwOnError()
  expect((await store('assets', file)).error).toBeNull()
  expect((await store('brand-assets', `portals/shop-logo-${id()}.txt`)).error).toBeNull()
  expect((await store('assets', `contracts/${id()}.txt`)).error).toMatchObject({ statusCode: '403' })
  const [prices, foreign] = [id(), id()]
  await seller
    .from('sales_portal_documents')
    .insert([
      { id: prices, ...here, name: 'Prices', file_url: `${workspaceId}/${file}` },
      { id: foreign, ...here, name: 'Contract', file_url: `${workspaceId}/contracts/secret.txt` },
    ])
    .throwOnError()
  const open = (document: string) => view({ action: 'document', id: document })
  expect(await open(prices)).toMatchObject({ name: 'Prices.txt' })
  expect(await open(foreign)).toEqual({ refused: 404 })
})

it.each([
  ['waits for an approval', { share_rule: 'require_approval' }],
  ['is never published', { publish_rule: 'deny' }],
])('hands out no file of the library that %s', async (_, restrictions) => {
  const row = { workspace_id: workspaceId, name: 'Contract', restrictions }
  const file = await backendItself().from('assets').insert(row).select('id').single().throwOnError()
  const added = client.from('sales_portal_documents').insert({ ...here, name: 'Contract', asset_id: file.data.id })
  expect((await added).error?.message).toBe('This file may not be shared')
})

it('hands out a file that somebody has to agree to once they have', async () => {
  const restrictions = { publish_rule: 'require_approval' }
  const row = { workspace_id: workspaceId, name: 'Price list', restrictions }
  const file = await client.from('assets').insert(row).select('id').single().throwOnError()
  const add = () =>
    client
      .from('sales_portal_documents')
      .insert({ ...here, name: 'Price list', asset_id: file.data.id, is_public: true })
  expect((await add()).error).toMatchObject({ message: 'This file may not be shared', hint: 'file_share' })
  const asked = { workspace_id: workspaceId, entity_type: 'file_share', approval_type: 'file_share' }
  await backendItself()
    .from('workflow_approvals')
    .insert({ ...asked, entity_id: file.data.id, status: 'approved' })
    .throwOnError()
  expect((await add()).error).toBeNull()
})

it('counts what visitors look at, and not what colleagues do', async () => {
  const track = (who: ReturnType<typeof visitor>, event: object) =>
    callFunction(who, 'track-portal-event', { link: slug, place: 'shop', session_id: 'one', ...event })
  await track(visitor(), { event_type: 'visit' })
  await track(visitor(), { event_type: 'view', thing_id: bowl })
  await track(client, { event_type: 'view', thing_id: bowl })
  const { data } = await client.rpc('sales_portal_statistics', { p_portal_id: shop }).single().throwOnError()
  expect(data).toMatchObject({ visits: 1, visitors: 1, orders: 3, views: { [bowl]: 1 } })
})

it('keeps a category together when it gets another name', async () => {
  const category = id()
  await client.from('products').update({ category: 'Bowls' }).eq('id', bowl).throwOnError()
  await client
    .from('sales_portal_categories')
    .insert({ id: category, ...here, name: 'Bowls' })
    .throwOnError()
  await client.from('sales_portal_categories').update({ name: 'For soup' }).eq('id', category).throwOnError()
  expect(await view()).toMatchObject({ categories: ['For soup'], products: [{ category: 'For soup' }] })
})

it('hands a print order to its printer, and mails what that cannot take', async () => {
  const [template, offer] = [id(), id()]
  const [said, phone] = ['+47 00 00 00 00', '+47 22 00 00 00']
  const words = { id: 'phone', type: 'text', text: said, brandAssetSnapshot: said, companyField: 'phone' }
  const pages = [{ id: id(), name: 'Front', width: 100, height: 100, elements: [words] }]
  const badge = { id: template, workspace_id: workspaceId, name: 'Badge', scope: 'tenant', status: 'published' }
  await client
    .from('design_templates')
    .insert({ ...badge, project_type: 'design', pages })
    .throwOnError()
  const offered = { id: offer, ...here, template_id: template, template_name: 'Badge', currency: 'EUR' }
  await client
    .from('sales_portal_template_products')
    .insert({
      ...offered,
      fixed_price: 1.5,
      provider_products: { gelato: 'cards_a5', cloudprinter: 'flyer_a5', printify: '9/5/17887' },
    })
    .throwOnError()
  const [own, url] = [{ workspace_id: workspaceId, family_id: id() }, '/kiln.woff2']
  const family = { id: own.family_id, workspace_id: workspaceId, name: 'Kiln Sans' }
  await client.from('font_families').insert(family).throwOnError()
  await client
    .from('font_variants')
    .insert({ ...own, weight: 700, original_file_url: url })
    .throwOnError()
  const opened = await callFunction(visitor(), 'open-sales-portal', { link: slug, action: 'template', id: offer })
  // It is printed in them, too.
  expect(opened.fonts).toEqual([{ name: 'Kiln Sans', url, weight: '700', style: 'normal' }])
  await client
    .from('sales_portals')
    .update({ fulfillment_config: { type: 'provider', notification_emails: [`${slug}@print.example`] } })
    .eq('id', shop)
    .throwOnError()
  const facts = { p_workspace_id: workspaceId, p_patch: { company_details: { phone } } }
  await client.rpc('patch_workspace_settings', facts).throwOnError()
  const shown = await view({ action: 'template', id: offer })
  expect(shown.pages[0].elements).toMatchObject([{ text: phone }])
  expect(shown.placeholders.pages[0].placeholders).toEqual([])
  const send = (more: object) =>
    callFunction(visitor(), `submit-portal-print-order?link=${slug}`, {
      id: id(),
      template_product_id: offer,
      copies: 100,
      total: 150,
      provider: 'gelato',
      customer: { ...customer(), phone: '+47 55 00 00 00' },
      shipping,
      fill_values: { elementPlaceholders: {}, tagVariables: {} },
      pages: [0],
      file: Buffer.from('%PDF-1.7').toString('base64'),
      ...more,
    })
  expect(await send({ total: 15 })).toEqual({ refused: 409 })
  expect(await send({ file: Buffer.from('<html>').toString('base64') })).toEqual({ refused: 400 })
  const pictures = [Buffer.from([255, 216, 255, 224]).toString('base64')]
  const cases: [wish: object, status: string, number: string | null, problem?: string][] = [
    [{}, 'submitted', 'gelato-100'],
    [{ provider: 'cloudprinter' }, 'submitted', 'itself'],
    [{ provider: 'printify', pictures }, 'submitted', 'printify-100'],
    [{ provider: 'printify' }, 'mailed', null],
    [{ provider: 'flyeralarm' }, 'mailed', null],
    [{ shipping: { ...shipping, country: 'Atlantis' } }, 'mailed', null],
    [{ copies: 6000, total: 9000 }, 'failed', null, 'At most 5000 copies'],
    [
      { provider: 'printify', pictures, copies: 6000, total: 9000 },
      'failed',
      null,
      'Validation failed. At most 5000 copies',
    ],
  ]
  const orders: string[] = []
  for (const [wish] of cases) orders.push((await send(wish)).order.id)
  await runJobs('hand-over-print-order')
  const { data } = await client
    .from('print_orders')
    .select('id, status, provider_order_id, fulfilment_error')
    .eq('workspace_id', workspaceId)
    .throwOnError()
  expect(orders.map((one) => data.find((row) => row.id === one))).toEqual(
    cases.map(([, status, number, problem = null], index) => ({
      id: orders[index],
      status,
      provider_order_id: number === 'itself' ? orders[index] : number,
      fulfilment_error: problem,
    })),
  )
  expect(await sentTo(`${slug}@print.example`)).toHaveLength(cases.length)
  // What was printed only has to be billed.
  const { data: sold } = await client
    .from('erp_sales_orders')
    .select('id, status, total')
    .in('id', orders)
    .throwOnError()
  expect(orders.map((one) => sold.find((row) => row.id === one))).toEqual(
    cases.map(([wish, status], index) => ({
      id: orders[index],
      status: status === 'submitted' ? 'shipped' : 'confirmed',
      total: 'total' in wish ? wish.total : 150,
    })),
  )

  const switches = backendItself().from('platform_credentials')
  const off = { credential_key: printReadinessKey('cloudprinter'), credential_value: 'false', is_secret: false }
  await switches.insert(off).throwOnError()
  const { order } = await send({ provider: 'cloudprinter' })
  await switches.delete().eq('credential_key', off.credential_key).throwOnError()
  await runJobs('hand-over-print-order')
  const written = client.from('print_orders').select('status').eq('id', order.id).single()
  expect((await written).data?.status).toBe('mailed')

  // Beyond a day's share somebody of the shop looks at what nobody has paid yet.
  const many: { order: { id: string } }[] = []
  while (many.length < 2 * limits.printsInDay.company) {
    // oxlint-disable-next-line no-await-in-loop -- a busy machine refuses some of so many at once
    many.push(...(await Promise.all(Array.from({ length: 4 }, () => send({})))))
  }
  await runJobs('hand-over-print-order')
  const states = client
    .from('print_orders')
    .select('status')
    .in(
      'id',
      many.map((one) => one.order.id),
    )
  const mailed = (await states.throwOnError()).data.filter(({ status }) => status === 'mailed')
  expect(mailed.length).toBeGreaterThanOrEqual(limits.printsInDay.company)
  expect(mailed.length).toBeLessThan(many.length)

  // Where the shop names nobody, its seller gets the print file.
  await client.from('sales_portals').update({ fulfillment_config: {} }).eq('id', shop).throwOnError()
  expect((await send({})).order.status).toBe('mailed')
  const news = (await sentTo(people.owner.email)).map(({ subject }: { subject: string }) => subject)
  expect(news).toContainEqual(expect.stringContaining('100 × Badge'))
})

it('takes no tax for goods that leave the country', async () => {
  const seller = backendItself()
    .from('equity_entities')
    .update({ address: { country: 'NO' } })
  await seller.eq('workspace_id', workspaceId).throwOnError()
  const abroad = { shipping: { ...shipping, country: 'Japan' } }
  expect(await order(wish(abroad))).toEqual({ outcome: 'changed' })
  expect(await order(wish({ ...abroad, total: 120 }))).toMatchObject({ outcome: 'placed', total: 120 })
  expect(await order(wish())).toMatchObject({ outcome: 'placed', total: 150 })
})

it('puts aside no more for one stranger than a shelf can miss, until a colleague confirms the order', async () => {
  const clay = { id: id(), workspace_id: workspaceId, name: 'Clay', price: 1, currency: 'EUR', tax_rate: 0 }
  await client
    .from('products')
    .insert({ ...clay, type: 'product', track_stock: true, stock_quantity: 500 })
    .throwOnError()
  const offer = { id: id(), ...here, product_id: clay.id }
  await client.from('sales_portal_products').insert(offer).throwOnError()
  const one = visitor()
  const states = []
  for (const quantity of [80, 80, 20]) {
    const asked = wish({ lines: [{ portal_product_id: offer.id, quantity }], total: quantity })
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    expect(await order(asked, one)).toMatchObject({ outcome: 'placed' })
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    states.push((await client.from('erp_sales_orders').select('status').eq('id', asked.id).single()).data?.status)
  }
  expect(states).toEqual(['confirmed', 'draft', 'confirmed'])
  const news = (await sentTo(people.owner.email)).filter(({ text }) => text.includes('Clay'))
  expect(news.map(({ text }) => text)).toEqual([expect.stringContaining('Confirm the order')])
  const { data: shelf } = await client
    .from('erp_inventory_items')
    .select('qty_committed')
    .eq('product_id', clay.id)
    .single()
  expect(shelf).toEqual({ qty_committed: 100 })
})

it('lets members of the sample read its shop', async () => {
  const { data } = await (await member('jonas')).from('sales_portals').select('name').throwOnError()
  expect(data).toEqual([{ name: 'Halden for restaurants' }])
})

it('takes the taxes of the state in which an invited person lives', async () => {
  const { workspaceId: workspace_id, people: sellers } = await newTeam('owner')
  const seller = sellers.owner.client
  const taxes = [
    { rate: 18, shares: ['CGST', 'SGST'].map((name) => ({ name, rate: 9 })) },
    { rate: 18, shares: [{ name: 'IGST', rate: 18 }], between_states: true },
  ]
  const settings = {
    company_details: { country: 'IN', state: 'Maharashtra' },
    document_defaults: { default_tax_rate: 18, taxes },
  }
  await backendItself().from('workspaces').update({ settings }).eq('id', workspace_id).throwOnError()
  const [portal_id, product_id, portal_product_id, email] = [id(), id(), id(), `${id()}@person.example`]
  const product = {
    id: product_id,
    workspace_id,
    type: 'product',
    name: 'Cup',
    currency: 'INR',
    price: 10.05,
    tax_rate: 18,
  }
  await seller.from('products').insert(product).throwOnError()
  const place = {
    id: portal_id,
    workspace_id,
    name: 'Friends',
    currency: 'INR',
    access_type: 'invitation',
    status: 'active',
  }
  await seller.from('sales_portals').insert(place).throwOnError()
  await seller
    .from('sales_portal_products')
    .insert({ id: portal_product_id, portal_id, workspace_id, product_id })
    .throwOnError()
  const address = { city: 'Bengaluru', state: 'Karnataka', country: 'IN' }
  await seller.from('hub_contacts').insert({ workspace_id, first_name: 'Asha', email, address }).throwOnError()
  await callFunction(seller, 'portal-send-invitation', { portalId: portal_id, email })
  const link = (await sentTo(email))[0]?.link.href.split('/brand/portals/shop/')[1]
  expect(await view({ link })).toMatchObject({ portal: { taxes: [{ rate: 18, shares: [{ name: 'IGST' }] }] } })
  // Two halves would be 1.80.
  const lines = [{ portal_product_id, quantity: 1, options: {} }]
  const asked = wish({ link, lines, total: 11.86, shipping: { ...shipping, country: 'India' } })
  expect(await order(asked)).toMatchObject({ outcome: 'placed', total: 11.86 })
})
