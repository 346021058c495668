import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a figure leads to the document behind it, and the way back keeps what was chosen', async ({ page }) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of figures')
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Brevik Shipping' }
  await client.from('hub_companies').insert(company).throwOnError()
  // The day that it is in the browser.
  const now = new Date(new Date().toLocaleDateString('sv', { timeZone: 'Europe/Oslo' }))
  const lastQuarter = new Date(Date.UTC(now.getFullYear(), Math.floor(now.getMonth() / 3) * 3, -10)).toISOString()
  const invoice = {
    workspace_id,
    company_id: company.id,
    issue_date: lastQuarter.slice(0, 10),
    due_date: new Date(Date.now() - 12 * 86_400_000).toISOString().slice(0, 10),
    items: [{ description: 'Cups', quantity: 10, unit_price: 24 }],
  }
  const paid = { ...invoice, id: crypto.randomUUID(), status: 'sent' }
  const late = { ...invoice, id: crypto.randomUUID(), status: 'sent' }
  await client.from('invoices').insert([paid, late]).throwOnError()
  await client.rpc('post_invoice_to_gl', { p_invoice_id: paid.id, p_paid_at: lastQuarter }).throwOnError()
  await signIn(page, email, '/ops/finance')
  await page.getByRole('navigation', { name: 'Operations' }).getByText('More', { exact: true }).click()
  await page.getByRole('link', { name: 'Reports' }).click()
  await page.getByRole('heading', { name: 'Reports', level: 1 }).waitFor()
  await page
    .getByRole('link', { name: /Profit & Loss/ })
    .first()
    .click()
  await page.getByRole('button', { name: /^Range/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Last Quarter' }).click()
  await page.getByRole('button', { name: /^Compare with/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Prior Period' }).click()
  const chosen = page.url()
  await page.getByRole('link', { name: /^Sales/ }).click()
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
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of machines')
  const purchase_date = new Date(Date.now() - 70 * 86_400_000).toISOString().slice(0, 10)
  const wheel = { workspace_id, asset_name: 'Wheel', purchase_price: 600, useful_life_months: 60, purchase_date }
  await client.from('fixed_assets').insert(wheel).throwOnError()
  await signIn(page, email, '/ops/assets')
  await page.getByRole('button', { name: 'New Asset' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name').fill('Raku kiln')
  await dialog.getByLabel('Price').fill('1200')
  await dialog.getByRole('button', { name: 'Create asset' }).click()
  await page.getByRole('button', { name: 'Post depreciation' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Post depreciation' }).click()
  await expect(page.getByText(/Posted depreciation journal/)).toBeVisible()
  await page.getByRole('button', { name: 'Post depreciation' }).click()
  await expect(page.getByText(/Nothing is left to post/)).toBeVisible()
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
