import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('the website is read before any script has run, and weighs little', async ({ browser, baseURL }) => {
  const context = await browser.newContext({ javaScriptEnabled: false, baseURL, viewport: { width: 390, height: 780 } })
  const page = await context.newPage()
  const sizes: Promise<number>[] = []
  page.on('requestfinished', (request) => {
    if (['document', 'stylesheet', 'font'].includes(request.resourceType()))
      sizes.push(request.sizes().then(({ responseBodySize }) => responseBodySize))
  })
  await page.goto('/en')
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('One program for the whole company')
  await expect(page.getByRole('link', { name: 'Start free' }).last()).toBeVisible()
  await page.waitForLoadState('networkidle')
  const weight = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
  expect(weight).toBeLessThan(60_000)
  await context.close()
})

test('a visitor finds the page of a product, asks for something missing, and writes a message that operators read', async ({
  page,
  browser,
}) => {
  await page.goto('/auth/login')
  await page.getByRole('link', { name: 'About Zorvex' }).click()
  await expect(page).toHaveURL('/en')
  const search = page.getByPlaceholder('Search pages')
  // The page is read before its script is here.
  await expect(async () => {
    await page.keyboard.press('ControlOrMeta+k')
    await expect(search).toBeVisible({ timeout: 2000 })
  }).toPass()
  await search.fill('invo')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/products/invoicing')
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Invoices that know the order')

  await page.goto('/everything')
  await page.getByRole('searchbox').fill('can it do invocing for a shop')
  await expect(page.locator('main li a').first()).toHaveText('Invoicing')
  const wish = `Glaze calculator ${crypto.randomUUID()}`
  await page.getByLabel('What do you miss?').fill(wish)
  await page.getByLabel('Email').fill('ase@people.example')
  await page.getByRole('button', { name: 'Send request' }).click()
  await expect(page.getByText('Your request has arrived')).toBeVisible()

  await page.goto('/contact')
  const name = `Åse ${crypto.randomUUID()}`
  await page.getByLabel('Name').fill(name)
  await page.getByLabel('Email').fill('ase@people.example')
  await page.context().setOffline(true)
  await page.getByRole('button', { name: 'Send message' }).click()
  await expect(page.getByText('Something went wrong')).toBeVisible()
  await expect(page.getByLabel('Name')).toHaveValue(name)
  await page.context().setOffline(false)
  await page.getByRole('button', { name: 'Send message' }).click()
  await expect(page.getByRole('main').getByText('Message sent!')).toBeVisible()

  const operator = await browser.newPage()
  await signIn(operator, 'operator@zorvex.example', '/super-admin/demo-leads')
  await expect(operator.getByText(name, { exact: true })).toBeVisible()
  await operator.getByRole('tab', { name: 'Feature requests' }).click()
  await expect(operator.getByText(wish, { exact: true })).toBeVisible()
  await operator.close()
})

test('a reader changes the language at the same place, comes by old links, and is told when nothing is there', async ({
  page,
}) => {
  await page.goto('/de/compare?x=1#faq')
  await expect(page.getByRole('heading', { name: 'Fragen' })).toBeInViewport()
  const french = page.getByRole('menu').getByText('Français', { exact: true })
  // The page can be read before its script is here.
  await expect(async () => {
    await page.getByRole('button', { name: 'Sprache wechseln' }).click()
    await expect(french).toBeVisible({ timeout: 1000 })
  }).toPass()
  await french.click()
  await expect(page).toHaveURL('/fr/compare?x=1#faq')
  await page.getByRole('link', { name: 'Essayer gratuitement' }).first().click()
  await page.getByRole('link', { name: 'À propos de Zorvex' }).click()
  await expect(page).toHaveURL('/fr')
  await page.goto('/he/compare')
  await expect(page.locator('html')).toHaveAttribute('dir', 'rtl')

  await page.goto('/sv/jamfor/helpdesk/shared-inbox-vs-zorvex')
  await expect(page).toHaveURL('/sv/compare/helpdesk/shared-inbox-vs-zorvex')
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(/ Zorvex$/)
  await page.goto('/vs/shared-inbox')
  await expect(page).toHaveURL('/compare/helpdesk/shared-inbox-vs-zorvex')

  await page.goto('/comparee')
  await expect(page.getByRole('heading', { name: 'Page not found' })).toBeVisible()
  await page.setViewportSize({ width: 390, height: 844 })
  await page.getByRole('button', { name: 'Search the website' }).click()
  await expect(page.getByRole('dialog')).toBeInViewport()
})
