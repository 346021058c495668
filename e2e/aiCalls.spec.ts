/*
 * Drives the calls of a voice agent and the adding of an own phone number through the browser,
 * both signed in as the same sample user. The first test reads a call and then changes who answers
 * the number. The second reads the texted code from the outbox and types it back, so it depends on
 * the code being sent before the outbox is asked.
 */
import { expect, test } from '@playwright/test'
import { sentTo } from './outbox'
import { signIn } from './signIn'

test('what a voice agent and a caller said can be read, and the number says who answers', async ({ page }) => {
  await signIn(page, 'maya', '/intelligence/call')
  await page.getByRole('link', { name: /Jon Aska.*opening hours/ }).click()
  await expect(page.getByText('Yes, the shop is open from ten to four.')).toBeVisible()
  await page.getByRole('link', { name: /Pia answers/ }).click()
  const answers = page.getByLabel('Who answers')
  await expect(answers).toHaveText('A voice agent')
  await answers.click()
  await page.getByRole('option', { name: 'The owner' }).click()
  await expect(page.getByRole('link', { name: /Pia answers/ })).toBeHidden()
})

test('somebody brings a number along, and proves it by the code that comes there', async ({ page }) => {
  await signIn(page, 'maya', '/customers/calls/numbers?search=1')
  await page.getByRole('button', { name: /Use your own number/ }).click()
  await expect(page.getByLabel('Country')).toHaveValue('Norway')
  // Six digits are refused for Norway. With the two missing digits the number passes, and the
  // outbox knows it as +4722418077, with the country code and without spaces.
  await page.getByLabel('Number', { exact: true }).fill('22 41 80')
  await page.getByRole('button', { name: 'Add and confirm' }).click()
  await expect(page.getByText('Please enter a valid Norway phone number')).toBeVisible()
  await page.getByLabel('Number', { exact: true }).fill('22 41 80 77')
  await page.getByRole('button', { name: 'Add and confirm' }).click()
  await page.getByRole('button', { name: 'Send code' }).click()
  await expect(page.getByLabel('Code')).toBeVisible()
  const [sent] = await sentTo(page.request, '+4722418077')
  // Filling in the code is enough: no button is pressed before the confirmation is expected.
  await page.getByLabel('Code').fill(sent?.code ?? '')
  await expect(page.getByText('Phone number verified!')).toBeVisible()
})
