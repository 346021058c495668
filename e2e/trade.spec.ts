import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('what runs out is ordered, received once, billed for what came, and paid in parts', async ({ page }) => {
  await signIn(page, 'maya', '/erp/planning')
  await page.getByRole('button', { name: 'Run planning' }).last().click()
  await page
    .getByRole('row', { name: /Cobalt oxide/ })
    .getByRole('button', { name: 'Order' })
    .click()
  await expect(page.getByLabel('Quantity')).toHaveValue('25')
  await page.getByRole('button', { name: 'Create order' }).click()
  await page.getByRole('button', { name: 'Mark as sent' }).click()
  const receive = page.getByRole('button', { name: 'Receive', exact: true })
  await receive.click()
  const receipt = page.getByRole('dialog')
  await receipt.getByLabel('Received').fill('20')
  await receipt.getByRole('button', { name: 'Receive' }).dblclick()
  await expect(page.getByText('Partly received')).toBeVisible()

  await page.getByRole('button', { name: 'Create bill' }).click()
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  await expect(page.getByLabel('Quantity')).toHaveValue('20')
  await page.getByLabel('Quantity').fill('25')
  await page.getByRole('button', { name: 'Save changes' }).click()
  await page.getByRole('button', { name: 'Approve' }).click()
  await expect(
    page.getByText(/billed more than received on PO-\d+\. Cobalt oxide: billed 25 vs received 20/),
  ).toBeVisible()
  const bill = page.url()
  await page.getByRole('link', { name: /^PO-/ }).click()
  await receive.click()
  await receipt.getByRole('button', { name: 'Receive' }).click()
  await expect(page.getByText('Billed', { exact: true })).toBeVisible()

  await page.goto(bill)
  await page.getByRole('button', { name: 'Approve' }).click()
  for (const amount of ['400', undefined]) {
    await page.getByRole('button', { name: 'Record payment' }).click()
    if (amount) await receipt.getByLabel('Amount').fill(amount)
    await receipt.getByRole('button', { name: 'Record payment' }).click()
    if (amount) await expect(page.getByText('Awaiting payment', { exact: true })).toBeVisible()
  }
  await expect(page.getByText('Paid', { exact: true })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Entry' })).toHaveCount(2)
})

test('an order keeps what is in stock, and takes it out once', async ({ page }) => {
  await signIn(page, 'jonas', '/customers/orders')
  await page.getByRole('button', { name: 'New Order' }).click()
  const customer = page.getByRole('combobox', { name: 'Customer' })
  await customer.fill('Café Linnea')
  await page.getByRole('option', { name: /Café Linnea/ }).click()
  await page.getByRole('combobox', { name: 'Item' }).fill('Vase')
  await page.getByRole('option', { name: /Vase, tall/ }).click()
  await page.getByRole('button', { name: 'Create order' }).click()
  await expect(page.getByText(/This customer is on credit hold/)).toBeVisible()
  await customer.fill('Nordhem')
  await page.getByRole('option', { name: 'Nordhem Living', exact: true }).click()
  await expect(page.getByLabel('Unit price')).toHaveValue('43.20')
  await page.getByLabel('Quantity').fill('40')
  await page.getByRole('button', { name: 'Create order' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('29 of 40 reserved')).toBeVisible()
  await page.getByRole('button', { name: 'Ship' }).click()
  await expect(page.getByText('29 shipped')).toBeVisible()
  await page.getByRole('link', { name: 'Vase, tall' }).click()
  await expect(page.getByRole('row', { name: /Shipped/ }).first()).toContainText('-29')
})
