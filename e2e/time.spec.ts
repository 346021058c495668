import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a timer runs on after a reload, asks what was done, and can be stopped without a connection', async ({
  page,
  request,
}) => {
  const { email } = await newOwner(request, 'Lund Clocks')
  await signIn(page, email, '/hr/time')
  const stop = page.getByRole('button', { name: 'Stop', exact: true })
  await page.getByRole('button', { name: 'Start', exact: true }).click()
  await expect(page.getByRole('button', { name: 'Timer, running' })).toBeVisible()
  await page.reload()
  await stop.click()
  await expect(page.getByText('Add a description of what you worked on before stopping.')).toBeVisible()

  await page.context().setOffline(true)
  await page.getByLabel('What are you working on?').fill('Winding the clocks')
  await stop.click()
  await expect(page.getByRole('button', { name: 'Start', exact: true })).toBeVisible()
  await page.context().setOffline(false)
  await expect(page.getByRole('button', { name: 'Winding the clocks', exact: true })).toBeVisible()

  await page.getByRole('button', { name: /^Add entry on Monday/ }).click()
  await page.getByLabel('From', { exact: true }).fill('930')
  await page.getByLabel('Until', { exact: true }).fill('1745')
  await page.getByLabel('What did you work on?').fill('Repairs')
  await page.getByRole('button', { name: 'Add entry', exact: true }).click()
  await expect(page.getByRole('listitem').filter({ hasText: 'Repairs' })).toContainText('09:30–17:45')
  await expect(page.getByRole('listitem').filter({ hasText: 'Repairs' })).toContainText('8h 15m')
})
