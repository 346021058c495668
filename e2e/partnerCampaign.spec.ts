import { expect, test } from '@playwright/test'
import { newPerson } from './people'
import { signIn } from './signIn'

test('a visitor of the campaign comes back to its page, and prepares a mail for help', async ({ page }) => {
  const support = '/brand/studio/tessaly/preview/support'
  await page.goto(support)
  await page.waitForURL((url) => url.pathname === '/auth/login' && url.searchParams.get('redirect') === support)
  await signIn(page, 'jonas', support)
  await expect(page.getByLabel('Name', { exact: true })).toHaveValue('Jonas Lind')
  await page.getByRole('button', { name: 'Prepare email' }).click()
  await expect(page.getByRole('heading', { name: 'Your draft is ready' })).toBeVisible()
  await expect(page.getByText('Name: Jonas Lind')).toBeVisible()
})

test('somebody whose move began elsewhere is welcomed once, and led home from then on', async ({ page, request }) => {
  test.setTimeout(90_000)
  const { email, client } = await newPerson(request)
  await client.functions.invoke('workspace-migration-enqueue', { body: { legacyWorkspaceId: 'halden-studio' } })
  const campaign = '/brand/studio/tessaly/workspace'
  await signIn(page, email, campaign)
  await expect(page.getByRole('dialog', { name: 'Welcome to your new workspace' })).toBeVisible({ timeout: 60_000 })
  await page.getByRole('button', { name: 'Begin' }).click()
  await page.waitForURL('/home')
  await expect(page.getByRole('button', { name: 'Workspace Halden Studio' })).toBeVisible()
  await page.goto(campaign)
  await page.waitForURL('/home')
})
