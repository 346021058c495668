import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a figure leads to the document behind it, and the way back keeps what was chosen', async ({ page }) => {
  await signIn(page, 'maya', '/ops/finance')
  await expect(page.getByRole('link', { name: /Bank lines to match/ })).toBeVisible()
  await page.getByRole('link', { name: 'Reports' }).click()
  await page
    .getByRole('link', { name: /Profit & Loss/ })
    .first()
    .click()
  await page.getByRole('button', { name: /^Range/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Last Quarter' }).click()
  await page.getByRole('button', { name: /^Compare with/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Prior Period' }).click()
  const chosen = page.url()
  await page.getByRole('link', { name: /^Sales of ceramics/ }).click()
  await page.getByRole('link', { name: /^INV-/ }).first().click()
  await expect(page).toHaveURL(/\/invoices\/[\w-]+$/)
  await page.goBack()
  await page.goBack()
  await expect(page).toHaveURL(chosen)

  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByText('Report saved')).toBeVisible()
  await page.goto('/finance/reports/aged')
  await expect(page.getByRole('row', { name: /Brevik Shipping 12 days late/ })).toBeVisible()
})

test('a machine is registered, breaks, works again, loses value once a month and leaves the books', async ({
  page,
}) => {
  await signIn(page, 'maya', '/ops/assets')
  await page.getByRole('button', { name: 'New Asset' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name').fill('Raku kiln')
  await dialog.getByLabel('Price').fill('1200')
  await dialog.getByRole('button', { name: 'Create asset' }).click()
  for (const answer of [/Posted depreciation journal/, /Nothing is left to post/]) {
    await page.getByRole('button', { name: 'Post depreciation' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Post depreciation' }).click()
    await expect(page.getByText(answer)).toBeVisible()
  }
  await page.getByRole('link', { name: 'Raku kiln' }).click()
  const choose = async (name: string) => {
    await page.getByRole('button', { name: 'More', exact: true }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  await choose('Mark as broken')
  await dialog.getByRole('button', { name: 'Mark as broken' }).click()
  await page.getByRole('button', { name: 'Mark as active' }).click()
  await expect(page.getByText('Broken → Active')).toBeVisible()
  await choose('Dispose')
  await dialog.getByLabel('Money received').fill('900')
  await dialog.getByRole('button', { name: 'Dispose' }).click()
  await page.getByRole('link', { name: 'Entry in the ledger' }).click()
  await expect(page.getByRole('row', { name: /Depreciation/ }).getByText('300.00')).toBeVisible()
})
