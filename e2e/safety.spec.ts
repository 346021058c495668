import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('an inspection without reception keeps its photo, and arrives once there is a connection', async ({ page }) => {
  const photo = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  )
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn(page, 'freya', '/ops/member/plotvex')
  await page.getByRole('button', { name: 'Start an inspection' }).click()
  await page.getByRole('combobox', { name: 'Site' }).click()
  await page.getByRole('option', { name: 'Kiln hall' }).click()
  await page.getByRole('combobox', { name: 'Checklist' }).click()
  await page.getByRole('option', { name: 'Kiln hall, monthly' }).click()
  await page.getByRole('button', { name: 'Start', exact: true }).click()
  await expect(page.getByText('Are the kiln doors closed and locked?')).toBeVisible()

  await page.context().setOffline(true)
  await page.getByRole('button', { name: 'No', exact: true }).click()
  await page.getByLabel('What is wrong?').fill('A hinge is loose')
  await page.getByLabel('Photo').setInputFiles({ name: 'hinge.png', mimeType: 'image/png', buffer: photo })
  await expect(page.getByRole('img', { name: 'Photo' })).toBeVisible()
  await page.getByRole('button', { name: 'Next' }).click()
  for (let left = 8; left > 0; left--) await page.getByRole('button', { name: 'Yes', exact: true }).click()
  await page.getByRole('button', { name: 'Submit inspection' }).click()
  await expect(page.getByText('89% · Passed').first()).toBeVisible()
  const isSent = page.waitForResponse((answer) => answer.url().includes('/object/safety-photos/') && answer.ok())
  await page.context().setOffline(false)
  await isSent
  await expect(page.getByText(/queued/)).toBeHidden()

  await page.setViewportSize({ width: 1280, height: 800 })
  await signIn(page, 'maya', '/ops/safety/inspections')
  await page.getByRole('button', { name: 'Kiln hall, Kiln hall, monthly' }).first().click()
  await expect(page.getByText('A hinge is loose')).toBeVisible()
  await expect(page.getByRole('img', { name: 'Photo' })).toBeVisible()
})
