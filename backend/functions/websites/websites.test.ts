import { beforeAll, expect, it, vi } from 'vitest'
import { checkProtectedWorkspaceName, protectedNames } from '~/packages/core/hosts/protectedNames'
import { backendItself, callFunction, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const { client } = people.owner
const other = await newTeam('owner')
const [id, storefront] = [crypto.randomUUID(), { id: '' }]
const subdomain = `kiln-${id.slice(0, 8)}`
/** So many orders from one machine would leave none for the other tests. */
const machine = { 'x-forwarded-for': '192.0.2.18' }
const open = (path: string, { headers, ...init }: RequestInit = {}) =>
  fetch(`${process.env.TEST_BACKEND}/sites/${subdomain}/${path}`, {
    redirect: 'manual',
    headers: { ...machine, ...Object.fromEntries(new Headers(headers)) },
    ...init,
  })
const shown = async (path: string) => (await open(path)).text()
const html = (body: string) => `<html><head><title>Kiln</title></head><body>${body}</body></html>`
const publish = (words: string, by = client) =>
  callFunction(by, 'publish-website', {
    website_id: id,
    publication: crypto.randomUUID(),
    version: 1,
    language: 'en',
    pages: [
      { slug: '', document: html(`<h1>${words}</h1><a href="site:/shop#top">Shop</a>`) },
      { slug: 'shop', document: html('<div><!--products:all--></div>') },
    ],
    frame: html('<header>Kiln</header><main><!--content--></main>'),
  })
const make = (website: object, by = client) =>
  by.rpc('create_website', {
    p_id: id,
    p_workspace_id: workspaceId,
    p_name: 'Kiln',
    p_subdomain: subdomain,
    ...website,
  })

beforeAll(async () => {
  const made = await make({ p_subdomain: subdomain.toUpperCase() + ' _!' }).throwOnError()
  expect(made.data).toMatchObject({ subdomain, status: 'draft' })
})

it('refuses addresses that belong to others, or that would take people in', async () => {
  const states = await Promise.all(
    [...protectedNames, 'login', subdomain].map(async (name) => {
      const { data } = await other.people.owner.client.rpc('website_address_state', { p_subdomain: name }).single()
      return [name, data?.state]
    }),
  )
  expect(checkProtectedWorkspaceName('zorvex').isProtected).toBe(true)
  expect(states.filter(([, state]) => state !== 'protected')).toEqual([[subdomain, 'taken']])
  const theirs = { p_id: crypto.randomUUID(), p_workspace_id: other.workspaceId }
  const { error } = await make(theirs, other.people.owner.client)
  expect(error?.message).toBe(`Subdomain "${subdomain}" is already taken. Please choose another.`)
  for (const address of ['login', '!', 'brevik']) {
    expect((await client.from('websites').update({ subdomain: address }).eq('id', id)).error).not.toBeNull()
  }
})

it('gives the name of a workspace to its own sites only', async () => {
  const slug = `home-${id.slice(0, 8)}`
  await backendItself().from('workspaces').update({ slug }).eq('id', workspaceId).throwOnError()
  const stateFor = async (by: typeof client, p_workspace_id: string) =>
    (await by.rpc('website_address_state', { p_subdomain: slug, p_workspace_id }).single().throwOnError()).data.state
  expect(await stateFor(client, workspaceId)).toBe('free')
  expect(await stateFor(other.people.owner.client, other.workspaceId)).toBe('taken')
})

it('makes a site with its pages once', async () => {
  const { data } = await make({}).throwOnError()
  expect(data.id).toBe(id)
  const pages = await client.from('website_pages').select('title, slug').eq('website_id', id).throwOnError()
  expect(pages.data).toEqual([{ title: 'Home', slug: '/' }])
})

it('shows visitors what was published, and nothing that runs', async () => {
  expect((await open('')).status).toBe(404)
  expect(await publish('One', people.viewer.client)).toEqual({ refused: 403 })
  await publish('One')
  const page = await open('')
  expect(await page.text()).toContain(`<h1>One</h1><a href="/sites/${subdomain}/shop#top">`)
  const policy = page.headers.get('content-security-policy')
  expect(policy).toMatch(/^sandbox (?!.*(allow-scripts|allow-same-origin))/)
  expect(policy).toContain(`form-action 'self' http`)
  await publish('Two')
  expect(await shown('')).toContain('Two')
  expect(await shown('nowhere')).toContain('This page does not exist')
})

it('says where the company is now, whenever it was published', async () => {
  const pages = [{ slug: '', document: html('<footer><!--address--></footer>') }]
  const wish = { website_id: id, publication: crypto.randomUUID(), version: 1, language: 'no', pages, frame: '' }
  await callFunction(client, 'publish-website', wish)
  const company_details = { address_line1: 'Kai <4>', postal_code: '5003', city: 'Bergen', country: 'NO' }
  const settings = { p_workspace_id: workspaceId, p_patch: { company_details } }
  await client.rpc('patch_workspace_settings', settings).throwOnError()
  expect(await shown('')).toContain('<footer>Kai &lt;4&gt;, 5003 Bergen</footer>')
})

it('takes what visitors write in its forms once, and gives back what was wrong', async () => {
  const told = `${id}@kiln.example`
  const document = html(`<form action="mailto:${told}" method="post"><input name="name"></form>`)
  const pages = [{ slug: 'contact-連絡', document }]
  const wish = { website_id: id, publication: crypto.randomUUID(), version: 1, language: 'nb', pages, frame: '' }
  await callFunction(client, 'publish-website', wish)
  const [page] = await Promise.all([shown('contact-連絡'), shown('contact-連絡')])
  const [, action = ''] = /<form action="([^"]+)" method="post"/.exec(page) ?? []
  expect(page).toContain('Navnet ditt')
  const carried = [...page.matchAll(/type="hidden" name="(\w+)" value="([^"]+)"/g)].map(
    ([, name = '', value = '']) => [name, value] as const,
  )
  const send = async (answers: Record<string, string | File>) => {
    const body = new FormData()
    for (const [name, value] of [...carried, ...Object.entries(answers)]) body.set(name, value)
    return fetch(new URL(action.replaceAll('&amp;', '&'), process.env.TEST_BACKEND), {
      method: 'POST',
      body,
      redirect: 'manual',
    })
  }
  const answers = { 'answer-name': 'Kari', 'answer-email': 'kari@people.example', 'answer-message': 'Two "bowls"' }
  const refused = await send({ ...answers, 'answer-email': 'kari@people' })
  expect(refused.status).toBe(422)
  const again = await refused.text()
  expect(again).toContain('Two &quot;bowls&quot;</textarea>')
  expect(again.match(/role="alert"/g)).toHaveLength(1)
  const [first, second] = await Promise.all([send(answers), send(answers)])
  expect([first.status, second.status]).toEqual([303, 303])
  expect(await shown(first.headers.get('location')!.split('/').at(-1)!)).toContain('role="status"')
  await send({ ...answers, 'answer-message': 'And a jar' })
  const { data: forms } = await client.from('hub_contact_forms').select().eq('workspace_id', workspaceId).throwOnError()
  expect(forms).toHaveLength(1)
  const { data: sent } = await client.from('hub_form_submissions').select().eq('form_id', forms[0]!.id).throwOnError()
  expect(sent.map(({ data }) => data)).toContainEqual({
    name: 'Kari',
    email: 'kari@people.example',
    message: 'Two "bowls"',
  })
  expect(sent).toHaveLength(2)
  expect(sent[0]).toMatchObject({ sender_name: 'Kari', page_url: expect.stringMatching(/\/contact-/) })
  expect(sent[0]?.contact_id).toBeTruthy()
  expect(await sentTo(told)).toHaveLength(2)
  const fields = [{ id: 'photo', key: 'photo', type: 'file', label: 'Bilde' }]
  await client.from('hub_contact_forms').update({ fields }).eq('id', forms[0]!.id).throwOnError()
  await client.rpc('publish_contact_form', { p_id: forms[0]!.id }).throwOnError()
  expect(await shown('contact-連絡')).toContain('opptil 15')
  const refusedFor = async (photo: File) => (await send({ ...answers, 'answer-photo': photo })).text()
  expect(await refusedFor(new File([Buffer.alloc(16_000_000)], 'wet.jpg'))).toContain('Hver fil kan være på høyst 15')
  expect(await refusedFor(new File(['none'], 'wet.jpg'))).toContain('Filen er ikke det navnet sier')
  await publish('Two')
})

it('puts a large site online once all its parts are there', async () => {
  const part = { website_id: id, publication: crypto.randomUUID(), version: 1, language: 'en' }
  const send = (wish: object) => callFunction(client, 'publish-website', { ...part, ...wish })
  const last = { pages: [{ slug: 'shop', document: html('<!--products:all-->') }], frame: html('<!--content-->') }
  expect(await send({ ...last, sent: [''] })).toEqual({ refused: 409 })
  await send({ pages: [{ slug: '', document: html('Three') }] })
  expect(await shown('')).toContain('Two')
  await send({ ...last, sent: [''] })
  await runJobs('remove-files', new Date(Date.now() + 7_200_000), workspaceId)
  expect(await shown('')).toContain('Three')
  expect(await shown('shop')).toContain('<body>')
})

it('leads visitors to a chat in which somebody answers, until it is switched off', async () => {
  const turn = (has_chat: boolean) => client.from('websites').update({ has_chat }).eq('id', id).throwOnError()
  const linkIn = (page: string) => /href="([^"]+site-chat[^"]+)"/.exec(page)?.[1] ?? ''
  expect(linkIn(await shown(''))).toBe('')
  await turn(true)
  const link = linkIn(await shown(''))
  const chat = await (await fetch(link, { headers: { 'accept-language': 'de-DE' } })).text()
  expect(chat).toContain('chat-widget.js')
  expect(chat).toContain('lang="de"')
  const visitor = newVisitor()
  const say = (messages: object[], at = workspaceId) =>
    callFunction(visitor, 'webchat-ai', {
      workspaceId: at,
      siteToken: new URL(link).searchParams.get('site'),
      messages,
    })
  expect(await say([{ role: 'user', content: 'Do you ship bowls?' }])).toMatchObject({ reply: expect.any(String) })
  expect(await say([{ role: 'user', content: 'And you?' }], other.workspaceId)).toEqual({ refused: 403 })
  const heard = await client
    .from('hub_communication_logs')
    .select('type')
    .eq('workspace_id', workspaceId)
    .throwOnError()
  expect(heard.data).toEqual([{ type: 'webchat' }])
  await turn(false)
  expect(await say([{ role: 'user', content: 'Hello?' }])).toEqual({ refused: 403 })
  expect((await fetch(link)).status).toBe(404)
})

it.each([
  ['deleted', { deleted_at: new Date().toISOString() }],
  ['suspended', { is_suspended: true }],
])('takes the site offline while its workspace is %s', async (_, closed) => {
  const change = (state: { deleted_at?: string | null; is_suspended?: boolean }) =>
    backendItself().from('workspaces').update(state).eq('id', workspaceId).throwOnError()
  await change(closed)
  expect((await open('')).status).toBe(404)
  await change({ deleted_at: null, is_suspended: false })
  expect((await open('')).status).toBe(200)
})

it('sells each piece once, at the price of the shop', async () => {
  const { data: shop } = await client.rpc('enable_website_storefront', { p_website_id: id }).throwOnError()
  storefront.id = shop.id
  const bowl = {
    workspace_id: workspaceId,
    storefront_id: shop.id,
    name: 'Bowl',
    slug: ' ',
    price_cents: 2850,
    status: 'active',
  }
  const rows = [
    { ...bowl, track_inventory: true, inventory_count: 2 },
    { ...bowl, price_cents: 900, track_inventory: false, inventory_count: null },
  ]
  const { data: products } = await client.from('storefront_products').insert(rows).select('slug').throwOnError()
  expect(products.map(({ slug }) => slug)).toEqual(['bowl', 'bowl-2'])
  await callFunction(client, 'stripe-connection', {
    action: 'save-key',
    workspace_id: workspaceId,
    api_key: 'rk_test_kilnkilnkiln4f2a',
  })
  expect(await shown('shop')).toContain('$28.50')
  const inGerman = await open('shop', { headers: { 'accept-language': 'de-DE,de;q=0.9' } })
  expect(await inGerman.text()).toContain('In den Warenkorb')
  const shared = await shown('products/bowl')
  expect(shared).toMatch(/og:title" content="Bowl"[^]*og:description" content="\$28\.50"/)
  expect(shared).not.toContain('noindex')
  // In our chat, too, where websites stand at our own address, of which nothing else is told.
  const previewOf = (path: string) =>
    callFunction(client, 'link-preview', { url: `${process.env.TEST_BACKEND}/${path}` })
  expect(await previewOf(`sites/${subdomain}/products/bowl`)).toMatchObject({ title: 'Bowl', description: '$28.50' })
  expect(await previewOf('auth/login')).not.toHaveProperty('title')
  const cart = await shown('checkout/cart?cart=bowl.2_bowl-2.1')
  expect(cart).toContain('$66.00')
  const order = /name="order" value="([^"]+)"/.exec(cart)?.[1] ?? ''
  const sent = { order, goods: 'bowl.2_bowl-2.1', name: 'Kari', email: 'kari@people.example', address: 'Oslo' }
  const send = (change = {}) =>
    open('checkout/order', { method: 'POST', body: new URLSearchParams({ ...sent, ...change }) })
  // What is typed counts, and nobody pays a sum that they have not read.
  expect(await (await send({ 'count.bowl': '1' })).text()).toMatch(/\$37\.50[^]*the new total[^]*value="Kari"/)
  const goneOn = await send({ change: 'goOn', 'count.bowl': '1' })
  expect(goneOn.headers.get('location')).toMatch(/\/shop\?cart=bowl\.1_bowl-2\.1$/)
  const [first, second] = await Promise.all([send(), send()])
  const payAt = first.headers.get('location') ?? ''
  expect(second.headers.get('location')).toBe(payAt)
  expect(await (await fetch(payAt)).text()).toContain('6600 usd')
  expect(await (await send({ order: crypto.randomUUID() })).text()).toContain('Sold out: Bowl')
  expect(await shown('shop')).toContain('Sold out')

  await fetch(payAt, { method: 'POST' })
  expect(await shown(`checkout/order?id=${order}`)).toMatch(/Your order number is WEB-\d+/)
  // Known so far by what they wrote in a form.
  const buyer = async () =>
    (await client.from('hub_contacts').select('first_name, lead_status').eq('email', sent.email).throwOnError()).data
  expect(await buyer()).toEqual([{ first_name: 'Kari', lead_status: 'customer' }])
  expect(await shown(`checkout/order?id=${order}`)).toMatch(/Your order number is WEB-\d+/)
  await runJobs('thank-buyer')
  const [mail, ...others] = await sentTo('kari@people.example')
  expect(others).toEqual([])
  expect(mail?.text).toMatch(/2 × Bowl: \$57\.00[^]*\$66\.00[^]*Oslo/)
  const told = await client.from('notifications').select('link').eq('type', 'website_order').throwOnError()
  expect(told.data).toEqual([{ link: `/customers/websites/${id}?tab=shop&part=orders&order=${order}` }])
  const orders = () => client.from('storefront_orders').select('status, total_cents').eq('id', order).throwOnError()
  expect((await orders()).data).toEqual([{ status: 'paid', total_cents: 6600 }])

  // Cancelled among the orders it is so here, and its goods can be bought again.
  const cancelled = { p_order_id: order, p_status: 'cancelled' }
  await client.rpc('set_sales_order_status', cancelled).throwOnError()
  expect((await orders()).data).toEqual([{ status: 'cancelled', total_cents: 6600 }])
  // They have bought nothing else.
  expect(await buyer()).toMatchObject([{ lead_status: 'new' }])
  expect(await shown(`checkout/order?id=${order}`)).toContain('Your order is cancelled')
  expect(await stock()).toBe(2)
  // Its money goes back, and leaves the books.
  await runJobs('refund-website-order')
  await runJobs('thank-buyer')
  const posted = client.from('journal_entries').select('total_debit, is_reversed').eq('source_id', order)
  expect((await posted.throwOnError()).data).toEqual([{ total_debit: 66, is_reversed: true }])
  const texts = (await sentTo('kari@people.example')).map(({ text }) => text)
  expect(texts.filter((text) => text?.includes('You get $66.00 back'))).toHaveLength(1)
})

const bowls = () => client.from('storefront_products')
const setStock = (inventory_count: number) =>
  bowls().update({ inventory_count }).eq('slug', 'bowl').eq('storefront_id', storefront.id).throwOnError()
const stock = async () =>
  (await bowls().select('inventory_count').eq('slug', 'bowl').single().throwOnError()).data.inventory_count
const order = (goods: string, email = 'k@people.example') => {
  const form = { order: crypto.randomUUID(), goods, name: 'Kari', email, address: 'Oslo' }
  return open('checkout/order', { method: 'POST', body: new URLSearchParams(form) })
}

it('gives back the money for what was never sent of a closed order', async () => {
  await setStock(2)
  const to = 'part@people.example'
  const payAt = (await order('bowl.2', to)).headers.get('location') ?? ''
  const { data } = await client.from('storefront_orders').select('id').eq('customer_email', to).single().throwOnError()
  await fetch(payAt, { method: 'POST' })
  await shown(`checkout/order?id=${data.id}`)
  const line = client.from('erp_sales_order_lines').select('id').eq('sales_order_id', data.id).single()
  const sent = { p_order_id: data.id, p_status: 'shipped', p_shipped: { [(await line.throwOnError()).data.id]: 1 } }
  await client.rpc('set_sales_order_status', sent).throwOnError()
  await client.rpc('set_sales_order_status', { p_order_id: data.id, p_status: 'closed' }).throwOnError()
  await runJobs('refund-website-order')
  await runJobs('thank-buyer')
  const [mail] = await sentTo(to)
  expect(mail?.subject).toMatch(/^Part of your order is cancelled: WEB-/)
  expect(mail?.text).toMatch(/You get \$28\.50 back[^]*1 × Bowl/)
  const posted = client.from('journal_entries').select('source_part, total_debit').eq('source_id', data.id)
  expect((await posted.order('source_part').throwOnError()).data).toEqual([
    { source_part: '', total_debit: 57 },
    { source_part: 'unsent', total_debit: 28.5 },
  ])
})

it('gives back what nobody paid', async () => {
  await setStock(1)
  await order('bowl.1')
  expect(await stock()).toBe(0)
  await vi.waitFor(() => runJobs('settle-storefront-order', new Date(Date.now() + 3_600_000)), {
    timeout: 30_000,
  })
  expect(await stock()).toBe(1)
})

it('lets whoever goes back from paying put their address right, or buy something else', async () => {
  await setStock(1)
  const sent = { order: crypto.randomUUID(), goods: 'bowl.1', name: 'Kari', email: 'back@people.example' }
  const send = (change: object) =>
    open('checkout/order', { method: 'POST', body: new URLSearchParams({ ...sent, address: 'Olso', ...change }) })
  const payAt = (await send({})).headers.get('location')
  expect((await send({ address: 'Oslo' })).headers.get('location')).toBe(payAt)
  const kept = client.from('storefront_orders').select('address').eq('id', sent.order)
  expect((await kept.throwOnError()).data).toEqual([{ address: 'Oslo' }])
  expect(await (await send({ 'count.bowl': '2' })).text()).toContain('Only 1 left: Bowl')
  // The page from before still has the cart.
  expect(await (await send({})).text()).toMatch(/\$28\.50[^]*nothing was charged[^]*value="Kari"/)
  expect(await stock()).toBe(1)
  const order = crypto.randomUUID()
  await send({ order })
  const left = `checkout/cart?cart=bowl.1&left=${order}`
  expect(await shown(left)).toContain('value="Kari"')
  // Nobody else reads that by the same address.
  expect((await open(left)).status).toBe(303)
  expect(await stock()).toBe(1)
})

it('leads whoever has paid to their order, whatever page they come back to', async () => {
  await setStock(5)
  const sent = { goods: 'bowl.1', name: 'Kari', email: 'once@people.example', address: 'Oslo' }
  const pay = async (step: string) => {
    const order = crypto.randomUUID()
    const send = (change: object) =>
      open('checkout/order', { method: 'POST', body: new URLSearchParams({ ...sent, order, ...change }) })
    await fetch(`${(await send({})).headers.get('location')}${step}`, { method: 'POST' })
    return { order, send }
  }
  for (const step of ['', '/transfer']) {
    const { order, send } = await pay(step)
    const back = () => open(`checkout/cart?cart=bowl.1&left=${order}`)
    // The first one hears of the payment, the others know it.
    const answers = [await back(), await back(), await send({ 'count.bowl': '2' }), await send({ change: 'goOn' })]
    for (const { headers } of answers)
      expect(headers.get('location')).toMatch(new RegExp(`/checkout/order\\?id=${order}$`))
  }
  expect(await stock()).toBe(3)
})

it('waits for a transfer until the bank has decided, though nobody tells of it', async () => {
  await setStock(2)
  const [kept, lost] = [await order('bowl.1', 'l@people.example'), await order('bowl.1', 'm@people.example')]
  const pay = (one: Response, step: string) => fetch(`${one.headers.get('location')}/${step}`, { method: 'POST' })
  const later = (hours: number) => runJobs('settle-storefront-order', new Date(Date.now() + hours * 3_600_000))
  await pay(kept, 'transfer')
  await pay(lost, 'transfer')
  await later(1)
  expect(await stock()).toBe(0)
  // The provider hears only so many questions, whoever opens the page how often.
  const found = client.from('storefront_orders').select('id').eq('customer_email', 'l@people.example').single()
  const address = `checkout/order?id=${(await found.throwOnError()).data.id}`
  for (let times = 0; times < 10; times++) await shown(address)
  await pay(kept, 'arrives')
  await pay(lost, 'bounces')
  expect(await shown(address)).toContain('still on its way')
  await later(8)
  expect(await shown(address)).toMatch(/Your order number is WEB-/)
  expect(await stock()).toBe(1)
  const paid = client
    .from('storefront_orders')
    .select('status')
    .in('customer_email', ['l@people.example', 'm@people.example'])
  expect((await paid.order('customer_email').throwOnError()).data).toEqual([
    { status: 'paid' },
    { status: 'cancelled' },
  ])
})

it('keeps so much for orders that nobody pays that others can still buy', async () => {
  await setStock(99)
  const large = await order('bowl.99')
  expect(await stock()).toBe(99)
  for (const name of ['a', 'a', 'a', 'b', 'c'])
    await order(name === 'a' ? 'bowl.6' : 'bowl.20', `${name}@people.example`)
  expect(await stock()).toBe(41)
  expect(await (await order('bowl.1', 'A@people.example')).text()).toContain('waiting for payment')
  expect((await order('bowl.3', 'd@people.example')).status).toBe(200)
  expect(await stock()).toBe(41)
  // Whoever pays has the goods, and what others never pay for is not sold twice.
  const payAt = large.headers.get('location') ?? ''
  await fetch(payAt, { method: 'POST' })
  await runJobs('settle-storefront-order', new Date(Date.now() + 3_600_000))
  expect(await stock()).toBe(0)
})

it('tells visitors that a site is offline', async () => {
  await client.rpc('unpublish_website', { p_id: id }).throwOnError()
  expect(await shown('')).toContain('This website is offline')
  const files = await backendItself().storage.from('published-sites').list(`${workspaceId}/${id}`)
  expect(files.error).toBeNull()
})

it('takes a site offline with its project, and ends it when that is deleted for good', async () => {
  const [project, site] = [crypto.randomUUID(), crypto.randomUUID()]
  const row = { id: project, workspace_id: workspaceId, name: 'Short', project_type: 'website' }
  const projects = () => client.from('workspace_website_projects')
  await projects().insert(row).throwOnError()
  const address = `short-${site.slice(0, 8)}`
  await make({ p_id: site, p_subdomain: address, p_design_id: project }).throwOnError()
  const pages = [{ slug: '', document: 'Still here' }]
  const wish = { website_id: site, publication: crypto.randomUUID(), version: 1, language: 'en', pages, frame: '' }
  await callFunction(client, 'publish-website', wish)
  const read = async () => (await fetch(`${process.env.TEST_BACKEND}/sites/${address}/`)).text()
  expect(await read()).toBe('Still here')
  const bin = (trashed_at: string | null) => projects().update({ trashed_at }).eq('id', project).throwOnError()
  await bin(new Date().toISOString())
  expect(await read()).toContain('offline')
  await bin(null)
  expect(await read()).toBe('Still here')
  await backendItself().from('workspace_website_projects').delete().eq('id', project).throwOnError()
  expect(await read()).toContain('There is no website here')
})
