import type { BrowserContext, Locator, Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'

/** It stands still, nothing covers it, and the page answers. A click would count as the first touch. */
const isReady = (content: Locator) => content.hover({ trial: true })
const isSeen = (content: Locator) => content.waitFor()
const design = `/create/editor?design=${sampleId('Autumn glazes')}`

/** What people open a page for. */
const pages: [name: string, path: string, content: (page: Page) => Locator, isThere?: typeof isReady][] = [
  ['Home', '/home', (page) => page.getByRole('heading', { level: 1 })],
  ['Contacts', '/customers/contacts', (page) => page.locator('main a[href^="/customers/contacts/"]')],
  ['Deals board', '/customers/deals?view=board', (page) => page.locator('[data-card]')],
  ['My Projects', '/create/projects', (page) => page.getByRole('link', { name: 'Autumn glazes' })],
  ['A design', design, (page) => page.locator('[data-element-id]'), isSeen],
  ['The tools of its editor', design, (page) => page.locator('[data-element-id]')],
]

/** After this long nothing of a page moves any more because of its opening. */
const patience = 1500

/** In milliseconds, from a question to its answer. */
const latency = 150

/** Of the screen; a smaller shift, such as of a number beside its label, is not seen. */
const smallestShift = 0.001

/** From the click on an address until its first content can be used and nothing moves any more, in milliseconds. */
async function feltTime(
  context: BrowserContext,
  path: string,
  content: (page: Page) => Locator,
  isThere = isReady,
): Promise<number> {
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const speed = { latency, downloadThroughput: 200_000, uploadThroughput: 100_000, offline: false }
  await session.send('Network.emulateNetworkConditions', speed)
  await page.addInitScript((visible) => {
    new PerformanceObserver((list) => {
      for (const shift of list.getEntries() as (PerformanceEntry & { value: number })[]) {
        if (shift.value >= visible) Object.assign(window, { lastShift: shift.startTime })
      }
    }).observe({ type: 'layout-shift', buffered: true })
  }, smallestShift)
  await page.goto(path, { waitUntil: 'commit' })
  await isThere(content(page).first())
  const shown = await page.evaluate(() => performance.now())
  await page.waitForTimeout(patience)
  const moved = await page.evaluate(() => (window as { lastShift?: number }).lastShift ?? 0)
  // The worker answers the next visit, as it does for people. What it asks for itself is not slowed down here.
  const hasWorker = await page.evaluate(async () => {
    const { controller, ready } = navigator.serviceWorker
    await ready
    return controller !== null
  })
  await page.close()
  return Math.max(shown, moved) + (hasWorker ? latency : 0)
}

export default bench(async ({ browser, address }) => {
  const phone = { baseURL: address, viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }
  const door = await browser.newContext(phone)
  const first = await door.newPage()
  await signIn(first)
  // Everybody has seen Home once, and the browser has kept who they are.
  await first.getByRole('heading', { level: 1 }).waitFor()
  const storageState = await door.storageState()
  await door.close()
  const lines: Record<string, string> = {}
  for (const [name, path, content, isThere] of pages) {
    const context = await browser.newContext({ ...phone, storageState })
    const first = await feltTime(context, path, content, isThere)
    // What else the machine does only adds to it.
    const again = [0, 0, 0]
    for (const turn of again.keys()) again[turn] = await feltTime(context, path, content, isThere)
    const seconds = [first, Math.min(...again)].map((time) => `${(time / 1000).toFixed(1)} s`)
    // The tools follow the design.
    const limits = path === design && !isThere ? '' : ' (at most 3.5 and 1.5)'
    lines[`${name} on a slow phone, first and again${limits}`] = seconds.join(', ')
    await context.close()
  }
  return lines
})
