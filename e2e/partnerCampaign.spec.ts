import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a visitor of the campaign comes back to its page, and prepares a mail for help', async ({ page }) => {
  const support = '/brand/studio/tessaly/preview/support'
  await page.goto(support)
  await page.waitForURL((url) => url.pathname === '/auth/login' && url.searchParams.get('redirect') === support)
  await signIn(page, 'jonas', support)
  await page.getByLabel('Name', { exact: true }).fill('Jonas Lind')
  await page.getByRole('button', { name: 'Prepare email' }).click()
  await expect(page.getByRole('heading', { name: 'Your draft is ready' })).toBeVisible()
  await expect(page.getByText('Name: Jonas Lind')).toBeVisible()
})
