import { expect, test, type Page } from '@playwright/test'
import { signIn } from './signIn'

/** The ground that the page document paints before any stylesheet or script of the release has arrived. */
async function firstGround(page: Page): Promise<string> {
  let release: () => void = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/assets/**', (route) => released.then(() => route.fulfill()))
  await page.goto('/auth/login', { waitUntil: 'commit' })
  await page.locator('#root-loading').waitFor({ state: 'attached' })
  const ground = await page.evaluate(() => getComputedStyle(document.body).backgroundColor)
  release()
  return ground
}

for (const [colorScheme, ground] of [
  ['dark', 'rgb(15, 23, 42)'],
  ['light', 'rgb(255, 255, 255)'],
] as const) {
  test(`a ${colorScheme} system opens on a ${colorScheme} page from the first frame`, async ({ browser }) => {
    const page = await browser.newPage({ colorScheme })
    expect(await firstGround(page)).toBe(ground)
    await page.close()
  })
}

/** Counts how often the document is asked for. One that leaves at once never tells that it was loaded. */
function countLoads(page: Page): () => number {
  let loads = 0
  page.on('request', (request) => (loads += Number(request.isNavigationRequest())))
  return () => loads
}

test('a page that asks for scripts of an older release starts after one reload', async ({ page }) => {
  const loads = countLoads(page)
  await page.route('**/assets/index-*.js', (route) =>
    loads() === 1 ? route.fulfill({ status: 404 }) : route.continue(),
  )
  await page.goto('/auth/login')
  await expect(page.getByRole('heading', { name: 'Sign in' })).toBeVisible()
  expect(loads()).toBe(2)
  await expect(page).toHaveURL(/\/auth\/login$/)
})

test('a release that cannot start ends in a calm screen, not in endless reloads', async ({ page }) => {
  await page.clock.install()
  const loads = countLoads(page)
  await page.route('**/assets/index-*.js', (route) => route.fulfill({ status: 404 }))
  await page.goto('/auth/login')
  await expect.poll(loads).toBe(4)
  await page.clock.runFor(8000)
  await expect(page.getByRole('heading', { name: 'Zorvex is being updated' })).toBeVisible()
})

test('the bare address leads a visitor to the sign-in, and a member home in every new tab; others say that nothing is there', async ({
  page,
  context,
}) => {
  await page.goto('/')
  await expect(page).toHaveURL(/\/auth\/login$/)
  await signIn(page)
  const tab = await context.newPage()
  await tab.goto('/')
  await expect(tab).toHaveURL('/home')
  await tab.goto('/auth/nothing')
  await expect(tab.getByRole('heading', { name: 'Oops! Page not found' })).toBeVisible()
})
