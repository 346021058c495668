import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

/** One pixel. */
const picture = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
    'base64',
  ),
})

test('a product with pictures is sold on an invoice', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of plates')
  await signIn(page, email, '/customers/products')
  await page.getByRole('heading', { name: 'No products yet' }).waitFor()
  await page.getByRole('button', { name: 'Add Product' }).click()
  const form = page.getByRole('dialog', { name: 'Add Product' })
  await form.getByLabel('Name').first().fill('Tasting plate')
  await form.locator('input[type=file]').setInputFiles([picture('front.png'), picture('back.png')])
  await form.getByLabel('Price', { exact: true }).fill('1,250.50')
  await form.getByLabel('Number', { exact: true }).fill('TP-24')
  await form.getByRole('button', { name: 'Add field' }).click()
  await page.getByTestId('add-field-type-text').click()
  await form.getByLabel('Name of the field').fill('Glaze')
  await form.getByLabel('Glaze', { exact: true }).fill('Celadon')
  await expect(form.getByRole('img', { name: 'Image 2' })).toBeVisible()
  await form.getByRole('button', { name: 'Add product' }).click()
  await page.getByRole('link', { name: 'Tasting plate' }).click()
  await expect(page.getByText('Celadon')).toBeVisible()

  await page.goto('/customers/invoices/new')
  await page.getByRole('combobox', { name: 'Add from the catalog' }).fill('TP-24')
  await page.getByRole('option', { name: /Tasting plate/ }).click()
  await expect(page.getByLabel('Unit price')).toHaveValue('1,250.50')
})

test('somebody outside books a visit, and pays by a link until it is switched off', async ({ page, browser }) => {
  await signIn(page, 'maya', '/settings/connections')
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Stripe' })
    .getByRole('button', { name: /Connect/ })
    .first()
    .click()
  await page.getByLabel('Restricted key').fill('rk_test_kilnkilnkiln4f2a')
  await page.keyboard.press('Enter')
  await expect(page.getByText('rk_test...4f2a').first()).toBeVisible()
  await page.goto('/customers/payment-links?new')
  await page.getByLabel('What is paid for').fill('Glaze course')
  await page.getByLabel('Amount', { exact: true }).fill('120.50')
  await page.getByRole('button', { name: 'Create payment link' }).click()
  const href = await page.getByRole('link', { name: 'Glaze course' }).getAttribute('href')
  const visitor = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await visitor.goto(href!)
  await expect(visitor.getByText('12050 eur')).toBeVisible()
  await page.getByRole('switch', { name: 'Glaze course takes payments' }).click()
  await expect(page.getByRole('switch', { name: 'Glaze course takes payments' })).not.toBeChecked()
  await visitor.reload()
  await expect(visitor.getByText('no longer active')).toBeVisible()

  await page.goto('/customers/bookings?view=types')
  const type = page.getByRole('row').filter({ hasText: 'Studio visit' })
  await visitor.goto((await type.getByRole('link', { name: 'Open the page' }).getAttribute('href'))!)
  await visitor.locator('main li button').first().click()
  await visitor.getByLabel('Name').fill('Kari Lunde')
  await visitor.getByLabel('Email').fill('kari@lunde.example')
  await visitor.getByRole('button', { name: 'Book', exact: true }).click()
  await expect(visitor.getByRole('heading', { name: 'Booked' })).toBeVisible()
  await page.getByRole('tab', { name: 'Upcoming' }).click()
  await expect(page.getByRole('link', { name: 'Kari Lunde' })).toBeVisible()
  await visitor.context().close()
})
