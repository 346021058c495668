import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('an invoice is written beside its page, read by the customer, and paid into the ledger', async ({
  page,
  browser,
}) => {
  await signIn(page, 'maya', '/settings/offline')
  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Invoice' }).click()
  const customer = page.getByRole('combobox', { name: 'Customer' })
  await customer.fill('Nordhem')
  await page.getByRole('option', { name: 'Nordhem Living' }).click()
  await page.getByRole('combobox', { name: 'Contact' }).click()
  await page.getByRole('option', { name: 'Ingrid Solberg' }).click()
  await page.getByLabel('Description').fill('Tasting plate, 24 cm')
  await page.getByLabel('Quantity').fill('12')
  await page.getByLabel('Unit price').fill('41')
  await page.getByRole('spinbutton', { name: 'Discount' }).fill('10')
  const paper = page.frameLocator('iframe[title="Document preview"]')
  await expect(paper.locator('.amount-due-value')).toHaveText('€553.50')
  await page.getByRole('button', { name: 'Send invoice' }).click()
  await expect(page.getByText(/Invoice sent to .*@nordhem\.example/)).toBeVisible()
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(/INV-\d{5}/)
  const number = await page.getByRole('heading', { level: 1 }).innerText()

  const sent = await page.request.get('/outbox', { headers: { accept: 'application/json' } })
  const [, link = ''] = /(\/p\/i\/[\w-]+)/.exec(await sent.text()) ?? []
  const customerPage = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await customerPage.goto(new URL(link, page.url()).href)
  await expect(customerPage.getByRole('heading', { name: `Invoice ${number}` })).toBeVisible()
  await expect(customerPage.getByText('€553.50').first()).toBeVisible()
  await expect(page.getByText('Viewed')).toBeVisible()
  await customerPage.close()

  await page.getByRole('button', { name: 'Mark as paid' }).click()
  await page.getByRole('link', { name: 'Open entry' }).click()
  await expect(page.getByText(`${number}, Nordhem Living`).first()).toBeVisible()
  await expect(page.getByText('553.50').first()).toBeVisible()
})
