import { expect, type Page } from '@playwright/test'

/** Signs in to Google Ads on the page of the accounts, and has both accounts there read. */
export async function connectGoogle(page: Page) {
  const google = page.getByRole('region', { name: 'Google Ads' })
  await google.getByRole('button', { name: 'Connect' }).click()
  const [agreed] = await Promise.all([
    page.waitForEvent('popup'),
    google.getByRole('button', { name: 'Continue to Google Ads' }).click(),
  ])
  await agreed.getByLabel('Account').fill(`${crypto.randomUUID()}@outside.example`)
  await agreed.getByRole('button', { name: 'Allow' }).click()
  const norway = google.getByRole('listitem', { name: 'Kiln Norway' })
  await expect(norway.getByText('Never Synced')).toBeVisible()
  await google.getByRole('button', { name: 'Sync all' }).click()
  await expect(page.getByText('Synced 2/2 google accounts')).toBeVisible()
}
