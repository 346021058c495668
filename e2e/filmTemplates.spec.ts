import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a film begins from a template, which takes own films and keeps its colours', async ({ page }) => {
  await signIn(page, 'freya', '/create')
  await page.goto('/create/video-editor?mode=timeline')
  await page.getByRole('button', { name: 'Start from a template' }).click()
  await page.getByRole('tab', { name: 'Brand' }).click()
  await page.getByRole('button', { name: 'Use “Fair teaser”' }).click()
  await expect(page).toHaveURL(/design=/)
  const timeline = page.getByRole('region', { name: 'Timeline' })
  await timeline.getByRole('button', { name: 'Fresh from the kiln' }).click()
  await expect(page.getByText('The template keeps this as it is: Color')).toBeVisible()
  await page.getByRole('textbox', { name: 'Words' }).fill('See you in Oslo')
  await expect(timeline.getByRole('button', { name: 'See you in Oslo' })).toBeVisible()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(timeline.getByRole('button', { name: 'See you in Oslo' })).toBeVisible()
})
