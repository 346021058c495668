import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('people who run the platform answer demo requests, without a workspace of their own', async ({ page }) => {
  await signIn(page, 'operator@zorvex.example', '/super-admin/demo-leads')
  const rows = page.getByRole('table', { name: 'Demo Requests' }).getByRole('row')
  const request = rows.filter({ hasText: 'Mateo Ruiz' })
  await request.getByRole('button', { name: 'Read more' }).click()
  await expect(request.getByRole('button', { name: 'Show less' })).toBeVisible()

  await request.getByRole('button', { name: 'Status of the request by Mateo Ruiz' }).click()
  const stored = page.waitForResponse((answer) => answer.request().method() === 'PATCH')
  await page.getByRole('menu').getByText('Contacted').click()
  await stored
  await page.getByRole('button', { name: 'Name', exact: true }).click()
  await expect(rows.nth(1)).toContainText('Amina Yusuf')
  await page.reload()
  await expect(rows.nth(1)).toContainText('Amina Yusuf')
  await expect(request).toContainText('Contacted')

  // Home is in no workspace, so it leads to what they do.
  await page.getByRole('link', { name: 'Home' }).click()
  await expect(page).toHaveURL(/demo-leads$/)
})
