import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a website begins with a template, goes online, and sells until nothing is left', async ({ page, browser }) => {
  test.slow()
  const name = `Kiln shop ${crypto.randomUUID().slice(0, 6)}`
  const { email } = await newOwner(page.request, 'Kiln of shops')
  await signIn(page, email, '/customers/websites?new')
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Retail', exact: true }).first().click()
  // Whoever is quicker than the look at the address reads at its field that somebody has it.
  await dialog.getByLabel('Name').fill('Halden Shop Online')
  await dialog.getByRole('button', { name: 'Create website' }).click()
  await expect(dialog.getByText(/is already taken/)).toBeVisible()
  await dialog.getByLabel('Name').fill(name)
  await expect(dialog.getByText(/is free/)).toBeVisible()
  await dialog.getByRole('button', { name: 'Create website' }).click()
  const site = page.frameLocator('.gjs-frame')
  await expect(site.getByRole('heading', { name: 'Things worth keeping' })).toBeVisible()

  await page.getByRole('banner').getByRole('button', { name: 'Shop', exact: true }).click()
  await page.getByRole('button', { name: 'Switch the shop on' }).click()
  await page.getByRole('button', { name: 'New Product' }).click()
  await page.getByLabel('Name').fill('Bowl')
  await page.getByLabel('Price with tax').fill('28.50')
  await page.getByLabel('Count the stock').click()
  await page.getByRole('button', { name: 'Add product' }).click()
  await expect(page.getByText('1 in stock')).toBeVisible()
  await page.getByRole('tab', { name: 'Payments' }).click()
  await page.getByRole('button', { name: /Connect Stripe|Replace key/ }).click()
  await page.getByLabel('Restricted key').fill('rk_test_kilnkilnkiln4f2a')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Stripe connected', { exact: true })).toBeVisible()
  await page.getByRole('tab', { name: 'Overview' }).click()
  await page.getByRole('button', { name: 'Publish', exact: true }).click()
  const link = page.getByLabel('Link to the website')
  await expect(link).toHaveValue(/\/sites\/kiln-shop/)

  const stranger = await browser.newPage()
  await stranger.goto(await link.inputValue())
  await stranger.getByRole('link', { name: 'Visit the shop' }).click()
  await stranger.getByRole('button', { name: 'Add to cart: Bowl' }).click()
  await stranger.getByLabel('Name').fill('Kari Lunde')
  await stranger.getByLabel('Email address').fill('kari@people.example')
  await stranger.getByLabel('Delivery address').fill('Bakkegata 12, Oslo')
  await stranger.getByRole('button', { name: 'Go to payment' }).click()
  await stranger.getByRole('button', { name: 'Pay' }).click()
  await stranger.getByRole('link', { name: 'Back to the shop' }).click()
  await expect(stranger.getByText(/Your order number is WEB-/)).toBeVisible()
  await stranger.goto(`${await link.inputValue()}shop`)
  await expect(stranger.getByText('Sold out')).toBeVisible()

  await page.goto(`${page.url().split('?')[0]}?tab=shop&part=orders`)
  await expect(page.getByText(/WEB-\d+ · Kari Lunde/)).toBeVisible()

  // In the list of projects nothing tells that customers stand before it.
  await page.goto('/create/projects?view=pictures')
  await page.getByRole('button', { name: `More actions for ${name}` }).click()
  await page.getByRole('menuitem', { name: 'Move to trash' }).click()
  await expect(page.getByText('Take the website offline?')).toBeVisible()
  await page.getByRole('button', { name: 'Move to trash' }).click()
  await expect(page.getByText('Project moved to Trash')).toBeVisible()
})

test('AI writes a part of a page as it was described, and one step back takes it away', async ({ page }) => {
  const content = '```html\n<section class="site-section"><h2>Cups that last</h2></section>\n```'
  await page.route('**/functions/v1/ai-proxy', (route) => {
    const { _action } = route.request().postDataJSON()
    const answer = { id: 'chat', choices: [{ message: { content } }] }
    return route.fulfill({ json: _action === 'status' ? { is_connected: true } : answer })
  })
  await signIn(page, 'maya', '/customers/websites?new')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name').fill(`Cups ${crypto.randomUUID().slice(0, 6)}`)
  await expect(dialog.getByText(/is free/)).toBeVisible()
  await dialog.getByRole('button', { name: 'Create website' }).click()
  await page.getByRole('button', { name: 'Generate with AI' }).click()
  await dialog.getByRole('button', { name: 'Generate' }).click()
  await expect(dialog.getByText('Please enter a description')).toBeVisible()
  await dialog.getByLabel('Description').fill('Why our cups last')
  await dialog.getByRole('button', { name: 'Generate' }).click()
  const added = page.frameLocator('.gjs-frame').getByRole('heading', { name: 'Cups that last' })
  await expect(added).toBeVisible()
  await page.getByRole('button', { name: /^Undo/ }).click()
  await expect(added).toHaveCount(0)
})

test('a text of a website is mended on a phone, by one tap after the other', async ({ browser }) => {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  const page = await context.newPage()
  await signIn(page, 'maya', '/create/website-editor?mode=blank')
  await page.getByRole('button', { name: 'Opening' }).tap()
  const title = page.frameLocator('.gjs-frame').getByRole('heading')
  await title.tap({ position: { x: 10, y: 10 } })
  await expect(title).toHaveClass(/gjs-selected/)
  // So far from the first that it is no double tap.
  await title.tap({ position: { x: 150, y: 20 } })
  await expect(title).toBeFocused()
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.type('Kiln Street 4')
  await expect(title).toHaveText('Kiln Street 4')
})

test('one step back takes back one change, whatever somebody chose meanwhile', async ({ page }) => {
  await signIn(page, 'maya', '/create/website-editor?mode=blank')
  await page.getByRole('button', { name: 'Opening' }).last().click()
  const frame = page.frameLocator('.gjs-frame')
  const [title, link] = [frame.getByRole('heading'), frame.getByRole('link')]
  await title.click()
  await page.getByRole('spinbutton', { name: 'Size' }).fill('40')
  await page.keyboard.press('Enter')
  await expect(title).toHaveCSS('font-size', '40px')
  await link.click()
  await title.click()
  const undo = page.getByRole('button', { name: /^Undo/ })
  await undo.click()
  await expect(title).toHaveCSS('font-size', '64px')
  await link.click()
  await page.getByRole('button', { name: /^Redo/ }).click()
  await expect(title).toHaveCSS('font-size', '40px')
  // Another brand is for what comes next.
  await page.getByRole('navigation', { name: 'Panels' }).getByRole('button', { name: 'Brand' }).click()
  const looks = page.waitForResponse(/font_families/)
  await page.getByRole('switch', { name: 'Use Halden Shop in every editor' }).click()
  await looks
  await expect(title).toHaveCSS('font-size', '40px')
})
