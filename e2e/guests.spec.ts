/*
 * Browser tests that order from a store's public page as a guest with no account, while a
 * signed-in client prepares the data and, where needed, reads the result back. The first test uses
 * the existing shop halden-shop and plays two sides at once: a guest on a phone-sized page and a
 * member who works through the kitchen. The other two call beginStore for a new company and venue,
 * so their dish and orders belong to them alone. Opening hours are set before a guest orders, so
 * the time of the run doesn't decide the outcome.
 */
import { expect, test, type APIRequestContext } from '@playwright/test'
import { buildStoreEmbedSnippet } from '~/packages/core/hosts/storeEmbed'
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { weekdayNames } from '~/packages/core/ordering/openingHours'
import { member } from '~/tools/testPeople'
import { openSite } from './openSite'
import { newOwner } from './people'
import { signIn } from './signIn'

type Client = Awaited<ReturnType<typeof member>>

/** Opens a venue around the clock, as nobody knows when the roads are walked. */
async function openAlways(client: Client, p_venue_id: string) {
  // Opening and closing at the same time stands for the full day here, and p_closed keeps it apart
  // from a day off.
  const always = { p_venue_id, p_open: '00:00', p_close: '00:00', p_closed: false }
  // The weekdays don't depend on one another, so their calls run together. A refused call rejects
  // and stops the setup here, before a guest meets a closed store.
  await Promise.all(
    weekdayNames.map(async (p_day) => client.rpc('set_opening_hours', { ...always, p_day }).throwOnError()),
  )
}

/** An open store of a company that has nothing else, with one dish. */
async function beginStore(request: APIRequestContext) {
  const { client, workspace_id } = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  // The id is chosen here, so the dish, the hours and the patch can name the venue without reading
  // it back first.
  const venue = crypto.randomUUID()
  const begin = { p_id: venue, p_workspace_id: workspace_id, p_name: 'Kiln café', p_currency: 'EUR', p_pin: '4711' }
  await client.rpc('begin_venue', begin).throwOnError()
  const dish = { workspace_id, venue_id: venue, name: 'Root soup', price: 10 }
  await client.from('epos_menu_items').insert(dish).throwOnError()
  await openAlways(client, venue)
  // The store opens last, once it has a dish and its hours.
  await client.rpc('change_store', { p_venue_id: venue, p_patch: { is_open: true } }).throwOnError()
  // The slug was not among the values sent above, so it is read back. single() together with
  // throwOnError fails unless exactly one row matches, which is why data needs no null check.
  const { data } = await client.from('epos_venues').select('slug').eq('id', venue).single().throwOnError()
  return { client, venue, slug: data.slug }
}

test('a guest at table 4 orders without an account, and sees how far the kitchen is', async ({ page, browser }) => {
  const maya = await member('maya')
  const { data: shop } = await maya.from('epos_venues').select('id').eq('slug', 'halden-shop').single().throwOnError()
  await openAlways(maya, shop.id)
  // A context of its own shares no cookies or storage with page, so the guest stays without an
  // account even after maya signs in there.
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const phone = await context.newPage()
  await phone.goto('/order/halden-shop?table=4')
  await expect(phone.getByRole('heading', { name: 'Halden Shop' })).toBeVisible()
  await expect(phone.getByRole('button', { name: 'Kiln salad' })).toBeVisible()
  await phone.getByRole('button', { name: 'Diet and allergens' }).click()
  // Without exact the name would match as a substring, so a label such as "Peanuts" would count
  // too, and check() refuses two matches.
  await phone.getByRole('checkbox', { name: 'Nuts', exact: true }).check()
  await expect(phone.getByRole('button', { name: 'Kiln salad' })).toBeHidden()
  await phone.getByRole('button', { name: 'Add Root soup' }).click()
  // The order outlives a reload.
  await phone.reload()
  await phone.getByRole('button', { name: 'View order' }).click()
  // The first try goes out without a name and must be refused. The same order is sent again below,
  // so the refusal must not empty it.
  await phone.getByRole('button', { name: 'Place order' }).click()
  await expect(phone.getByText('Name is required')).toBeVisible()
  // The shop isn't made for this test and may hold other orders, so a random name marks the one to
  // look for.
  const name = `Guest ${crypto.randomUUID().slice(0, 8)}`
  await phone.getByLabel('Name').fill(name)
  await phone.getByLabel('Phone').fill('+47 400 00 100')
  await phone.getByRole('button', { name: 'Place order' }).click()
  await expect(phone.getByRole('heading', { name: 'Received' })).toBeVisible()
  // Only the digits are kept: "Order 127" gives 127, which finds the kitchen ticket as "No. 127".
  const number = /\d+/.exec(await phone.getByText(/^Order \d+$/).innerText())?.[0] ?? ''

  await signIn(page, 'maya', '/retail/ordering')
  await expect(page.getByRole('listitem').filter({ hasText: name })).toContainText('Root soup')
  await page.goto('/retail/kitchen')
  const ticket = page.getByRole('article').filter({ hasText: `No. ${number}` })
  await ticket.getByRole('button', { name: 'Start' }).click()
  // The phone is not reloaded, so the new state has to reach it by itself, for which it gets up to
  // 20 seconds.
  await expect(phone.getByRole('heading', { name: 'Preparing' })).toBeVisible({ timeout: 20_000 })
  await ticket.getByRole('button', { name: 'Ready' }).click()
  await ticket.getByRole('button', { name: 'Served' }).click()
  await context.close()
})

test('an offer ends while a guest types their name, and they see the new total before they order', async ({
  page,
  request,
}) => {
  const { client, venue, slug } = await beginStore(request)
  // The offer's times are read on the store's clock, and the machine that runs the test may be in
  // another zone.
  const { data: store } = await client.functions.invoke('public-venue', { body: { slug } })
  // Gives a time of day at the store, counted in minutes from now: at 14:00 there, -120 gives
  // 12:00 and 60 gives 15:00.
  const clockIn = (minutes: number) => dateToZonedWallTime(new Date(Date.now() + minutes * 60_000), store.zone).time
  const endOffer = (minutes: number) => {
    const times = { start_time: clockIn(-120), end_time: clockIn(minutes) }
    const offer = { name: 'Happy Hour', type: 'discount', percent: 20, active: true, ...times }
    // The venue's id serves as the promotion's id as well, so a second call changes the same offer
    // instead of adding one. With 60 it still runs for an hour, with -1 it ended a minute ago.
    return client.rpc('keep_promotion', { p_venue_id: venue, p_id: venue, p_promotion: offer }).throwOnError()
  }
  await endOffer(60)

  // The clock has to be installed before the page loads, so that the page's own timers run on it
  // and can be moved forward below.
  await page.clock.install()
  await page.goto(`/order/${slug}`)
  await page.getByRole('button', { name: 'Add Root soup' }).click()
  await page.getByRole('button', { name: 'View order' }).click()
  await expect(page.getByText('Happy Hour, 20% off')).toBeVisible()
  await page.getByLabel('Name').fill('Henrik Dahl')
  await page.getByLabel('Phone').fill('+47 400 00 100')
  // The page still shows the price with 20% off, €8.00 for a dish of 10, while the offer is
  // already over. The next tap must therefore bring the new total and no order.
  await endOffer(-1)
  await page.getByRole('button', { name: 'Place order' }).click()
  await expect(page.getByRole('alert')).toContainText('The total is €10.00 now')
  // Nobody has read a total that changes while they tap.
  await page.clock.fastForward('00:02')
  await page.getByRole('button', { name: 'Place order' }).click()
  await expect(page.getByRole('heading', { name: 'Received' })).toBeVisible()
  // single() fails on two rows as well, so this also shows that the first tap left no order
  // behind.
  const { data: order } = await client.from('epos_orders').select('total').eq('venue_id', venue).single().throwOnError()
  expect(order.total).toBe(10)
})

test('a guest orders on the website of a venue, where its store stands in a frame', async ({
  page,
  request,
  baseURL,
}) => {
  const { slug } = await beginStore(request)
  // The frame needs the full address of the store, since a relative one would be resolved against
  // the site that holds the frame.
  const site = await openSite(() => buildStoreEmbedSnippet({ theme: 'dark' }, `${baseURL}/order/${slug}`))
  await page.goto(site.address)
  // Locators of the page don't look into frames, so every step inside the store goes through this
  // one.
  const store = page.frameLocator('iframe')
  // The theme given to the snippet has to arrive at the document within the frame.
  await expect(store.locator('html')).toHaveClass(/dark/)
  await store.getByRole('button', { name: 'Add Root soup' }).click()
  await store.getByRole('button', { name: 'View order' }).click()
  await store.getByLabel('Name').fill('Henrik Dahl')
  await store.getByLabel('Phone').fill('+47 400 00 100')
  await store.getByRole('button', { name: 'Place order' }).click()
  await expect(store.getByRole('heading', { name: 'Received' })).toBeVisible()
  // Everything that opens there may be framed, too.
  await store.getByRole('link', { name: 'Order something else' }).click()
  await expect(store.getByRole('button', { name: 'Add Root soup' })).toBeVisible()
  site.close()
})
