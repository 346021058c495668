import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a guest at table 4 orders without an account, and sees how far the kitchen is', async ({ page, browser }) => {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const phone = await context.newPage()
  await phone.goto('/order/halden-shop?table=4')
  await expect(phone.getByRole('heading', { name: 'Halden Shop' })).toBeVisible()
  await expect(phone.getByRole('button', { name: 'Kiln salad' })).toBeVisible()
  await phone.getByRole('button', { name: 'Diet and allergens' }).click()
  await phone.getByRole('checkbox', { name: 'Nuts', exact: true }).check()
  await expect(phone.getByRole('button', { name: 'Kiln salad' })).toBeHidden()
  await phone.getByRole('button', { name: 'Add Root soup' }).click()
  // The order outlives a reload.
  await phone.reload()
  await phone.getByRole('button', { name: 'View order' }).click()
  await phone.getByRole('button', { name: 'Place order' }).click()
  await expect(phone.getByText('Name is required')).toBeVisible()
  const name = `Guest ${crypto.randomUUID().slice(0, 8)}`
  await phone.getByLabel('Name').fill(name)
  await phone.getByLabel('Phone').fill('+47 400 00 100')
  await phone.getByRole('button', { name: 'Place order' }).click()
  await expect(phone.getByRole('heading', { name: 'Received' })).toBeVisible()
  const number = /\d+/.exec(await phone.getByText(/^Order \d+$/).innerText())?.[0] ?? ''

  await signIn(page, 'maya', '/retail/ordering')
  await expect(page.getByRole('listitem').filter({ hasText: name })).toContainText('Root soup')
  await page.goto('/retail/kitchen')
  const ticket = page.getByRole('article').filter({ hasText: `No. ${number}` })
  await ticket.getByRole('button', { name: 'Start' }).click()
  await expect(phone.getByRole('heading', { name: 'Preparing' })).toBeVisible({ timeout: 20_000 })
  await ticket.getByRole('button', { name: 'Ready' }).click()
  await ticket.getByRole('button', { name: 'Served' }).click()
  await context.close()
})
