import { expect, test, type Page } from '@playwright/test'
import { sentTo } from './outbox'
import { signIn } from './signIn'

async function enter(visitor: Page, password: string) {
  await visitor.getByRole('textbox', { name: 'Password' }).fill(password)
  await visitor.getByRole('button', { name: 'Open', exact: true }).click()
}

test('a shop is made and closed by a password, and a customer orders a bowl in two glazes', async ({
  page,
  browser,
  request,
}) => {
  test.setTimeout(90_000)
  const name = `Restaurants ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/brand/portals/sales/new')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name', { exact: true }).fill(name)
  await dialog.getByRole('button', { name: 'Create portal' }).click()
  await page.getByRole('button', { name: 'New Product' }).click()
  await dialog.getByLabel('Name', { exact: true }).fill('Ramen bowl')
  await dialog.getByLabel('Price', { exact: true }).fill('24.50')
  await dialog.getByRole('button', { name: 'Add field' }).click()
  await page.getByRole('button', { name: 'Choice One of a list' }).click()
  await dialog.getByLabel('Name of the field').fill('Glaze')
  const options = dialog.getByLabel('What there is to choose from')
  for (const glaze of ['Cobalt', 'Pine']) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as somebody types
    await options.fill(glaze)
    // oxlint-disable-next-line no-await-in-loop
    await options.press('Enter')
  }
  await dialog.getByRole('button', { name: 'Create product' }).click()
  await expect(page.getByRole('button', { name: 'Ramen bowl', exact: true })).toBeVisible()
  await page.getByRole('tab', { name: 'Access' }).click()
  await page.getByLabel('Everybody who knows a password').click()
  await page.getByLabel('Password', { exact: true }).fill('stoneware')
  await page.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('The new password is set')).toBeVisible()
  await page.getByRole('button', { name: 'Let customers in' }).click()
  await expect(page.getByText('Open', { exact: true })).toBeVisible()

  const customer = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const visitor = await customer.newPage()
  const shop = `/brand/portals/shop/${name.toLowerCase().replace(' ', '-')}`
  await visitor.goto(shop)
  await enter(visitor, 'earthenware')
  await expect(visitor.getByText('That is not the password')).toBeVisible()
  await enter(visitor, 'stoneware')
  for (const glaze of ['Cobalt', 'Pine']) {
    // oxlint-disable-next-line no-await-in-loop
    await visitor.getByRole('button', { name: 'Choose Ramen bowl' }).click()
    // oxlint-disable-next-line no-await-in-loop
    await visitor.locator('label').filter({ hasText: glaze }).click()
    // oxlint-disable-next-line no-await-in-loop
    await visitor.getByRole('button', { name: 'Add to cart' }).click()
  }
  // The shop is still open on another day, and the cart as it was.
  await visitor.close()
  const later = await customer.newPage()
  await later.goto(shop)
  await later.getByRole('button', { name: /View cart/ }).click()
  await later.getByLabel('Quantity of Ramen bowl, Pine').fill('3')
  await later.getByRole('button', { name: 'Go to checkout' }).click()

  await page.getByRole('tab', { name: 'Products' }).click()
  await page.getByRole('button', { name: 'Ramen bowl', exact: true }).click()
  await dialog.getByLabel('Another price').fill('20')
  await dialog.getByRole('button', { name: 'Save product' }).click()
  await expect(dialog).toBeHidden()

  const email = `${crypto.randomUUID()}@customer.example`
  const typed = {
    Name: 'Kari Lunde',
    Email: email,
    Address: 'Strandkaien 2',
    'Town or city': 'Bergen',
    Country: 'Norway',
  }
  for (const [label, value] of Object.entries(typed)) {
    // oxlint-disable-next-line no-await-in-loop
    await later.getByRole('textbox', { name: label, exact: true }).fill(value)
  }
  const order = later.getByRole('button', { name: 'Order and pay by invoice' })
  await order.click()
  await expect(later.getByText('Enter the postcode')).toBeVisible()
  await later.getByRole('textbox', { name: 'Postcode' }).fill('5013')
  await order.click()
  await expect(later.getByText('Something in your cart has changed', { exact: false })).toBeVisible()
  await expect(later.getByText('It was €24.50 when you chose it', { exact: false }).first()).toBeVisible()
  await order.dblclick()
  await expect(later.getByRole('heading', { name: 'Thank you for your order' })).toBeVisible()
  const mails = await sentTo(request, email)
  expect(mails).toHaveLength(1)
  expect(mails[0]?.text).toContain('3 × Ramen bowl, Glaze: Pine')

  await page.goto('/customers/orders')
  await page.getByRole('link', { name: /^SO-/ }).first().click()
  await expect(page).toHaveURL(/\/customers\/orders\//)
  await expect(page.getByRole('link', { name })).toBeVisible()
})

test('a customer fills in a badge, sees it as it will be printed, and orders it without its back', async ({
  page,
  browser,
}) => {
  test.setTimeout(90_000)
  const visitor = await (await browser.newContext()).newPage()
  await visitor.goto('/brand/portals/shop/halden-for-restaurants')
  await enter(visitor, 'kiln')
  await visitor.getByRole('tab', { name: 'Printed for you' }).click()
  await visitor.getByRole('button', { name: 'Fair badge' }).click()
  const guest = `Guest ${crypto.randomUUID().slice(0, 8)}`
  await visitor.getByRole('textbox', { name: 'Name', exact: true }).first().fill(guest)
  await expect(visitor.getByRole('region', { name: 'Preview' }).getByText(guest)).toBeVisible()
  await visitor.getByRole('checkbox', { name: 'Back' }).click()
  const who = visitor.getByRole('textbox', { name: 'Name', exact: true }).last()
  await who.fill(guest)
  const typed = {
    Email: 'guest@customer.example',
    Address: 'Strandkaien 2',
    Postcode: '5013',
    'Town or city': 'Bergen',
    Country: 'Norway',
  }
  for (const [label, value] of Object.entries(typed)) {
    // oxlint-disable-next-line no-await-in-loop
    await visitor.getByRole('textbox', { name: label, exact: true }).fill(value)
  }
  await visitor.getByRole('button', { name: 'Order 100 copies' }).click()
  // What is left as it stood is asked about once.
  await expect(visitor.getByRole('alert').getByRole('button').first()).toBeVisible()
  await visitor.getByRole('button', { name: 'Order as it is' }).click()
  await expect(visitor.getByRole('heading', { name: 'Thank you for your order' })).toBeVisible({ timeout: 60_000 })
  await signIn(page, 'maya', '/brand/portals/list')
  await page.getByRole('link', { name: 'Halden for restaurants' }).click()
  await page.getByRole('tab', { name: 'Templates' }).click()
  await expect(page.getByText(guest)).toBeVisible()
})
