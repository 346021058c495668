import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a new deal stands first, and is edited where it is read', async ({ page }) => {
  const name = `Shelves ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/customers/deals?new')
  const dialog = page.getByRole('dialog', { name: 'New deal' })
  await dialog.getByLabel('Name').fill(name)
  await dialog.getByLabel('Company').fill(`Studio ${name}`)
  await page.getByRole('option', { name: /^Create/ }).click()
  await dialog.getByLabel('Value').fill('24,000')
  await dialog.getByRole('button', { name: 'Create deal' }).click()
  const row = page.getByRole('row').nth(1)
  await expect(row).toContainText(name)
  await expect(row).toContainText('€24,000')

  await row.getByRole('link', { name, exact: true }).click()
  await expect(page.getByRole('complementary').getByRole('link', { name: `Studio ${name}` })).toBeVisible()
  const closeDate = page.locator('dt:text-is("Close date") + dd')
  await closeDate.getByRole('button').click()
  await page.keyboard.type('2031-03-09')
  await page.keyboard.press('Tab')
  await expect(page.getByText('You changed close date: none → Mar 9, 2031')).toBeVisible()

  await page.getByRole('button', { name: 'Proposal' }).click()
  await expect(page.getByText(/stage: Lead → Proposal/)).toBeVisible()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(page.getByRole('button', { name: 'Lead' })).toHaveAttribute('aria-current', 'step')
})
