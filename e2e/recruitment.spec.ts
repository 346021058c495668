import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('somebody applies on the careers page, is moved on by keyboard, and gets an offer', async ({ page, browser }) => {
  const name = `Siv ${Date.now()}`
  const [firstName, lastName] = name.split(' ') as [string, string]
  const visitor = await (await browser.newContext()).newPage()
  await visitor.goto('/p/jobs/halden')
  await visitor.getByRole('button', { name: /Kiln operator/ }).click()
  await visitor.getByRole('button', { name: 'Apply for this job' }).click()
  await visitor.getByLabel('First name').fill(firstName)
  await visitor.getByLabel('Last name').fill(lastName)
  await visitor.getByLabel('Email').fill(`${lastName}@candidates.example`)
  // As people write it at home.
  await visitor.getByLabel('Phone').click()
  await visitor.keyboard.type('40000155')
  await expect(visitor.getByLabel('Phone')).toHaveValue('+47 400 00 155')
  await visitor.getByRole('button', { name: 'Send application' }).click()
  await expect(visitor.getByText('Your application has arrived')).toBeVisible()

  await signIn(page, 'maya', '/hr/recruitment')
  await page.getByRole('link', { name: 'Kiln operator' }).click()
  await page.getByRole('link', { name }).press('Space')
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Space')
  await page.getByRole('link', { name }).press('Enter')
  await expect(page.getByRole('heading', { name })).toBeVisible()
  await expect(page.getByText('Screening')).toBeVisible()

  await page.getByRole('button', { name: 'Write an offer' }).click()
  await page.getByRole('button', { name: 'Write the letter' }).click()
  await expect(page.getByText(`Hi ${name}`)).toBeVisible()
  await page.getByRole('button', { name: 'Send by email' }).click()
  await expect(page.getByText('Offer sent')).toBeVisible()
})
