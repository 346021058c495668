import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('an app that an administrator switches off vanishes at once, can be asked for, and comes back', async ({
  page,
  browser,
}) => {
  test.slow()
  await signIn(page, 'maya')
  await page.goto('/settings/navigation?section=apps&workspace=halden-shop')
  const crm = page.getByRole('switch', { name: 'CRM' })
  await crm.check()

  const other = await (await browser.newContext()).newPage()
  await signIn(other, 'oskar')
  await other.goto('/home?workspace=halden-shop')
  const apps = other.getByRole('navigation', { name: 'Apps' })
  const tile = apps.getByRole('link', { name: 'CRM' })
  const area = apps.getByRole('link', { name: 'Customers' })
  await expect(tile).toBeVisible({ timeout: 15_000 })

  await crm.uncheck()
  await expect(tile).toBeHidden()
  await expect(area).toBeHidden()
  await apps.getByRole('button', { name: 'All apps' }).click()
  await other.getByRole('menuitem', { name: /CRM/ }).click()
  await other.getByLabel('What do you need it for?').fill('Guests of the fair')
  await other.getByRole('button', { name: 'Ask for it' }).click()
  await expect(other.getByText('Your administrators have been told')).toBeVisible()

  await page.getByRole('button', { name: 'Catch up' }).click()
  await page.getByText('Oskar Nyman asks for CRM').click()
  await expect(page.getByText('1 person asks for it')).toBeVisible()
  await crm.check()
  await expect(tile).toBeVisible()
  await expect(area).toBeVisible()
})
