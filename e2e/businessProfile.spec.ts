/*
 * Walks through the setup of a business profile, from reading a website to a set of written
 * documents. Earlier answers feed later steps: the city shapes a suggestion, and the email address
 * ends up in the privacy notice. The steps build on each other, so one that does not move on stops
 * the rest.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('somebody teaches the AI the business, corrects a fact, and has documents written', async ({ page, request }) => {
  const { owner } = await newTeam(request, 'Kiln of profiles')
  await signIn(page, owner.email, '/intelligence/brain')
  await page.getByRole('link', { name: /^Complete Setup with AI Brain/ }).click()
  // A single word is refused as an address. The same name with an ending is accepted, without a
  // protocol in front.
  await page.getByRole('textbox', { name: 'Your website' }).fill('halden')
  await page.getByRole('button', { name: 'Read website' }).click()
  await expect(page.getByText('Please enter a valid website URL')).toBeVisible()
  await page.getByRole('textbox', { name: 'Your website' }).fill('halden.example')
  await page.getByRole('button', { name: 'Read website' }).click()
  await expect(page.getByText('We make plates, cups and bottles')).toBeVisible()
  await page.getByRole('button', { name: 'Confirm' }).click()

  await page.getByRole('button', { name: 'Crafts and making' }).click()
  await expect(page.getByRole('heading', { name: 'Where is it based?' })).toBeVisible()
  // Whoever comes back goes on where they stopped.
  await page.reload()
  await page.getByRole('combobox', { name: 'Country' }).fill('Norw')
  await page.getByRole('option', { name: 'Norway' }).click()
  await page.getByRole('textbox', { name: 'City' }).fill('Oslo')
  await page.getByRole('button', { name: 'Next' }).click()
  // The suggestion contains the city from the question before, so the answer was used and not just
  // stored.
  await expect(page.getByRole('button', { name: 'Private customers in Oslo' })).toBeVisible()
  // An answer can be picked by its number on the keyboard. No button follows, so the key alone
  // leads to the next question.
  await page.keyboard.press('2')
  // The comma at the end must not leave an empty product behind. The profile later shows “Plates,
  // Cups”.
  await page.getByRole('textbox', { name: 'Products Offered' }).fill('Plates, Cups,')
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByRole('button', { name: 'Fixed prices' }).click()
  await page.getByRole('button', { name: 'Warm and plain' }).click()
  await page.getByRole('button', { name: 'Skip this question' }).click()
  await page.getByRole('button', { name: 'Teach the AI' }).click()
  await expect(page.getByText('The AI knows your business now')).toBeVisible()
  // The exact name makes a stray comma or an empty entry fail.
  await expect(page.getByRole('button', { name: 'Plates, Cups', exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'Write documents' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Next' }).click()
  // A new team has no such address yet, so finding it in the notice shows that it came from this
  // field.
  await dialog.getByRole('textbox', { name: 'Email' }).fill('hello@kiln.example')
  // Each heading is awaited before the next press. Without that, two quick presses could fall on
  // the same step.
  for (const title of ['Operations', 'Compliance', 'Choose Package']) {
    await dialog.getByRole('button', { name: 'Next' }).click()
    await expect(dialog.getByRole('heading', { name: title })).toBeVisible()
  }
  await dialog.getByRole('button', { name: 'Write documents' }).click()
  await dialog.getByRole('link', { name: 'Privacy notice' }).click()
  // The address may stand in the text more than once, and the first place is enough.
  await expect(page.getByText('Write to hello@kiln.example').first()).toBeVisible()
})
