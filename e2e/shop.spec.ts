import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a shop begins, sells a mug and a soup for cash, cooks the soup and finds the money in its till', async ({
  page,
  request,
}) => {
  const { email } = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, email, '/retail/epos')
  await page.getByRole('button', { name: 'New venue' }).click()
  const form = page.getByRole('dialog', { name: 'New venue' })
  await form.getByLabel('Name').fill('Kiln café')
  await form.getByLabel('Your PIN at the counter').fill('4711')
  await form.getByLabel('With an example').check()
  await form.getByRole('button', { name: 'Create venue' }).click()

  await expect(page.getByRole('heading', { name: 'Enter your PIN' })).toBeVisible()
  await page.keyboard.type('4711')
  await expect(page.getByRole('button', { name: 'Lock the counter' })).toBeVisible()
  await page.getByRole('button', { name: 'Mug' }).click()
  await page.getByRole('button', { name: 'Soup' }).click()
  // The sale outlives a reload.
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Enter your PIN' })).toBeVisible()
  await page.keyboard.type('4711')
  await page.getByRole('button', { name: /^Pay .*21.90/ }).click()
  await page.getByRole('button', { name: /^\D*50$/ }).click()
  await page.getByRole('button', { name: 'Finish sale' }).click()
  await expect(page.getByRole('status').filter({ hasText: 'Change' })).toContainText('28.10')

  await page.goto('/retail/kitchen')
  await page.getByRole('button', { name: 'Start' }).click()
  await page.getByRole('button', { name: 'Ready' }).click()
  await page.getByRole('button', { name: 'Served' }).click()
  await expect(page.getByText('No orders waiting')).toBeVisible()

  await page.goto('/retail/till')
  await expect(page.getByText('Expected').locator('..')).toContainText('21.90')
})
