import { expect, type Page, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const picturesOf = (page: Page) =>
  page
    .locator('img[src^="/images/editor-cards/"]')
    .evaluateAll((images: HTMLImageElement[]) =>
      images.map((image) => (image.naturalWidth > 0 ? new URL(image.currentSrc).pathname : 'missing')),
    )

test('what can be begun has its pictures, asked for ahead and there without a network', async ({ browser }) => {
  const context = await browser.newContext({ serviceWorkers: 'allow' })
  const page = await context.newPage()
  await signIn(page, 'priya', '/create')
  await expect(page.getByRole('link', { name: 'Design Posters' })).toBeVisible()
  await page.evaluate(() => navigator.serviceWorker.ready)
  await page.reload()
  await expect.poll(() => picturesOf(page)).toContain('/images/editor-cards/design.webp')
  const shown = await picturesOf(page)
  const preloaded = await page
    .locator('link[rel=preload][as=image]')
    .evaluateAll((links: HTMLLinkElement[]) => links.map(({ href }) => new URL(href).pathname))
  expect(preloaded).toEqual(shown)

  const isKept = async () => Boolean(await page.evaluate((path) => caches.match(path), shown.at(-1) ?? ''))
  await expect.poll(isKept).toBe(true)
  await context.setOffline(true)
  await page.reload()
  await expect.poll(() => picturesOf(page)).toEqual(shown)
})

test('a card says that its project is being deleted, and takes no click meanwhile', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Card kiln')
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  await client.functions.invoke('projects-api', { body: { id: crypto.randomUUID(), workspace_id, name: 'Cup', pages } })
  await signIn(page, email, '/create')
  let goOn = () => {}
  const isSeen = new Promise<void>((resolve) => (goOn = resolve))
  await page.route(/projects-api/, async (route) => {
    await isSeen
    await route.continue()
  })
  await page.getByRole('button', { name: 'More actions for Cup' }).click()
  await page.getByRole('menuitem', { name: 'Move to trash' }).click()
  await expect(page.getByText('Deleting...')).toBeVisible()
  await page.getByText('Deleting...').click()
  await expect(page).toHaveURL(/\/create$/)
  goOn()
  await expect(page.getByText('What you and your colleagues make appears here')).toBeVisible()
})
