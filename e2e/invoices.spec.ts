import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('an invoice is written from any page, and stands first in the list with its number', async ({ page }) => {
  await signIn(page, 'jonas', '/settings/offline')
  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Invoice' }).click()
  const customer = page.getByRole('combobox', { name: 'Customer' })
  await expect(customer).toBeFocused()
  await customer.fill('Solvang')
  await page.getByRole('option', { name: 'Solvang Bad' }).click()
  await page.getByLabel('Quantity').fill('12')
  await page.getByLabel('Price').fill('41')
  await page.getByRole('button', { name: 'Save draft' }).click()
  await expect(page).toHaveURL('/settings/offline')
  await page.getByRole('button', { name: 'Show', exact: true }).click()
  const invoice = page.getByRole('row').nth(1)
  await expect(invoice).toContainText('€615.00')
  await expect(invoice).toContainText(/INV-\d{5}/)
})
