/*
 * Checks what becomes of work and cached data when the connection or the server goes away. Two
 * tests queue a tick on a task while the browser is offline: one has it sent after the page was
 * closed, the other has it refused because a colleague was quicker. A third cuts off only the
 * backend, and the last makes sure that one person's cached projects do not show to the next on
 * the same browser. Tasks get a random title, by which the page and the colleague's client find
 * the same row.
 */
import { expect, test, type Page } from '@playwright/test'
import '~/tools/socket.mjs'
import { member } from '~/tools/testPeople'
import { signIn, signInByForm, signOut } from './signIn'

const work = '/essentials/flow/dashboard'

/** Signs somebody in on their tasks, and adds one. */
async function addTask(page: Page, name: string): Promise<string> {
  const title = `Count the shelves ${crypto.randomUUID()}`
  await signIn(page, name, work)
  await page.getByRole('textbox', { name: 'New Task' }).fill(title)
  // Waiting starts before Enter is pressed, or a quick answer could be missed.
  const sent = page.waitForResponse(
    (response) => response.request().method() === 'POST' && response.url().includes('hub_tasks'),
  )
  await page.keyboard.press('Enter')
  // The task must be on the server before a test goes offline; otherwise its creation would be
  // queued as well and the count of changes would not be 1.
  await sent
  return title
}

const tickOf = (page: Page, title: string) => page.getByRole('checkbox', { name: `Done: ${title}` })

test('a task edited without a connection outlives the page, is sent once, and reaches a colleague', async ({
  page,
  context,
}) => {
  const title = await addTask(page, 'elin')
  // Measured while online, to compare with once the offline notice has appeared.
  const place = await tickOf(page, title).boundingBox()
  await context.setOffline(true)
  await expect(page.getByText("You're offline — changes will sync when you reconnect")).toBeVisible()
  // Nothing moves away under a pointer.
  expect(await tickOf(page, title).boundingBox()).toEqual(place)
  await tickOf(page, title).check({ force: true })
  await expect(page.getByText("You're offline — 1 change(s) queued")).toBeVisible()
  await expect(page.getByRole('link', { name: '1 pending change(s) queued for sync' })).toBeVisible()

  // Closed while still offline, so the change can survive only in what the browser context stores.
  await page.close()
  await context.setOffline(false)
  const changes: string[] = []
  // Listens on the whole context, and before the tabs open, so a PATCH from either of them is
  // counted.
  context.on('request', (request) => {
    if (request.method() === 'PATCH') changes.push(request.url())
  })
  // Two tabs find the same queue at once; between them they may send the change one time.
  const tabs = [await context.newPage(), await context.newPage()]
  await Promise.all(tabs.map((tab) => tab.goto(work)))
  for (const tab of tabs) await expect(tickOf(tab, title)).toBeChecked()
  const colleague = await member('maya')
  const read = () => colleague.from('hub_tasks').select('status').eq('title', title).single()
  // Read through a colleague's own client, which shows that the change reached the server and not
  // just this browser's cache.
  await expect.poll(async () => (await read()).data?.status).toBe('done')
  expect(changes).toHaveLength(1)
})

test('a change that was refused is named, and goes through when the person insists', async ({ page, context }) => {
  const title = await addTask(page, 'tomas')
  await context.setOffline(true)
  await tickOf(page, title).check({ force: true })
  await expect(page.getByText("You're offline — 1 change(s) queued")).toBeVisible()
  const colleague = await member('maya')
  // The colleague alters the same task while the tick waits in the queue, so what the tick was
  // based on is out of date by the time it is sent.
  await colleague.from('hub_tasks').update({ status: 'blocked' }).eq('title', title).throwOnError()
  await context.setOffline(false)

  await page.getByRole('link', { name: /1 refused/ }).click()
  const refused = page.getByRole('region', { name: 'Refused changes' })
  await expect(refused.getByText(title)).toBeVisible()
  // Retry puts the person's choice above the colleague's "blocked"; the fresh load below must show
  // the task ticked.
  await refused.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('All changes synced')).toBeVisible()
  await expect(refused).toBeHidden()
  await page.goto(work)
  await expect(tickOf(page, title)).toBeChecked()
})

test('what the server left unanswered goes on when it is back, without a reload', async ({ page }) => {
  await signIn(page, 'maya', '/settings/offline')
  const download = page.getByRole('button', { name: 'Download workspace' })
  await expect(download).toBeVisible()
  const backend = /\/(rest|functions)\/v1\//
  // What the frame asks meanwhile must not tell the page that it is offline before the download has begun.
  const hasBegun = page.waitForRequest(/projects_in_folder/)
  // Requests are held until the download has asked for its projects, then broken off. The browser
  // itself stays online, so the page has to learn of the outage from failing requests.
  await page.route(backend, async (route) => {
    await hasBegun
    await route.abort()
  })
  await download.click()
  const notice = page.getByText("You're offline — changes will sync when you reconnect")
  await expect(notice).toBeVisible()
  // Nothing is pressed after this: the download has to pick itself up again.
  await page.unroute(backend)
  await expect(page.getByText('Workspace downloaded for offline use.')).toBeVisible({ timeout: 15_000 })
  await expect(notice).toBeHidden()
})

test('the list of projects never shows to the next person', async ({ page }) => {
  await signIn(page, 'jonas', '/create/projects')
  // Whichever is the newest: others make projects meanwhile.
  const address = await page.getByRole('list', { name: 'Projects' }).getByRole('link').first().getAttribute('href')
  // Found by its address, as names of projects may repeat.
  const project = page.locator(`a[href="${address}"]`)
  const folder = page.getByRole('link', { name: 'Spring fair', exact: true })
  await expect(folder).toBeVisible()

  await page.goto('/home')
  await signOut(page)
  // Whatever the list can show now comes from this browser.
  await page.route(/projects_in_folder|rest\/v1\/folders/, () => undefined)
  await signInByForm(page, 'priya')
  await page.getByRole('link', { name: 'Create', exact: true }).click()
  await page.getByRole('link', { name: 'My Projects' }).click()
  // The heading is awaited first, since the two checks below would also pass on a page that has
  // not been drawn yet.
  await expect(page.getByRole('heading', { name: 'My Projects' })).toBeVisible()
  await expect(project).toBeHidden()
  await expect(folder).toBeHidden()
})
