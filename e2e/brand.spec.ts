/*
 * Uploads a logo to a company that has none and checks that its colours and icon reach the page.
 * Afterwards the person's language is switched to Arabic, which must turn the direction of the
 * whole page and outlast a reload.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="60"><rect width="60" height="60" fill="#b4431f"/><circle cx="90" cy="30" r="24" fill="#1f6fb4"/></svg>`

test('a company’s logo gives the page its colour, its tab an icon, and the frame speaks the person’s language', async ({
  page,
  request,
}) => {
  const { email } = await newOwner(request, 'Kiln & Co', { hasLogo: false })
  await signIn(page, email, '/settings/workspace')
  await expect(page).toHaveTitle('Kiln & Co — Workspace')
  const file = { name: 'logo.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(logo) }
  await page.locator('input[type="file"]').first().setInputFiles(file)
  await page.getByRole('button', { name: 'Use these colors' }).click()
  await page.getByRole('button', { name: 'Save changes' }).click()
  const accent = () => page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue('--primary'))
  // The hues of the logo's two colours: #b4431f lies at about 14.5 degrees and #1f6fb4 at about
  // 207.8. Either may become the accent. Polling is needed because the style changes some time
  // after saving.
  await expect.poll(accent).toMatch(/^(14|207) /)
  await expect(page.locator('link[rel="icon"]')).toHaveAttribute('href', /^data:image/)

  await page.goto('/settings/profile?tab=preferences')
  await page.getByRole('combobox', { name: 'Language' }).selectOption('العربية')
  await expect(page.getByRole('heading', { name: 'الإعدادات' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('heading', { name: 'الإعدادات' })).toBeVisible()
  await expect(page.locator('html')).toHaveAttribute('dir', 'rtl')
})
