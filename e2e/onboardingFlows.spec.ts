/*
 * Carries a reworded headline from the operator's editor to a stranger's screen. The operator
 * copies a flow, checks the text in the embedded screen, saves it and ties the copy to a brand's
 * preset. The random headline links the ends: when a visitor of that brand reads it, it can only
 * have come from this copy.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('an operator rewords the way in beside the real screen, and the brand’s people read it', async ({
  page,
  browser,
}) => {
  await signIn(page, 'operator@zorvex.example', '/super-admin/onboarding-flows')
  await page.getByRole('link', { name: 'The usual way in', exact: true }).click()
  await page.getByRole('button', { name: 'Duplicate' }).click()
  await expect(page.getByRole('heading', { name: 'The usual way in (copy)' })).toBeVisible()
  const headline = `Nearly there ${crypto.randomUUID().slice(0, 8)}`
  await page.getByLabel('Headline', { exact: true }).fill(headline)
  const screen = page.frameLocator('iframe[title="Confirm / link processing screen"]')
  await expect(screen.getByRole('heading', { name: headline, includeHidden: true })).toBeVisible()
  await page.getByRole('button', { name: 'Save changes' }).click()
  // The button goes once nothing is left to save; leaving earlier could lose the headline.
  await expect(page.getByRole('button', { name: 'Save changes' })).toBeHidden()

  await page.getByRole('link', { name: 'Presets' }).click()
  await page.getByRole('button', { name: 'Glimmora', exact: true }).click()
  await page.getByRole('combobox', { name: 'Onboarding flow' }).fill('The usual way in (copy)')
  await page.getByRole('option', { name: 'The usual way in (copy)' }).click()
  // The preset is set to Live along with its flow, before a visitor comes to look.
  await page.getByRole('radio', { name: 'Live' }).check()
  await page.getByRole('button', { name: 'Save preset' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()

  // This page has a context of its own, without the operator's session.
  const newcomer = await browser.newPage()
  // The brand in the address leads to the preset, and so to the copied flow.
  await newcomer.goto('/auth/confirm?brand=glimmora&type=signup&email=hanna@vik.example&token_hash=none')
  await expect(newcomer.getByRole('heading', { name: headline })).toBeVisible()
})
