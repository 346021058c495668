import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a film is cut, played, and found again after a reload', async ({ page }) => {
  await signIn(page, 'freya', '/create')
  await page.goto('/create/video-editor?mode=timeline')
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('region', { name: 'Video' }).getByRole('button', { name: 'Upload' }).click()
  const film = 'backend/sample/files/assets/glazing.webm'
  await (await chosen).setFiles([film, film])
  const clips = page.getByRole('region', { name: 'Timeline' }).getByRole('button', { name: 'glazing', exact: true })
  await expect(clips).toHaveCount(2)

  const time = page.getByTestId('film-time')
  await page.getByRole('button', { name: 'Play' }).click()
  await expect(time).not.toHaveText(/^00:00/)
  await page.getByRole('button', { name: 'Pause' }).click()
  await page.keyboard.press('s')
  await expect(clips).toHaveCount(3)
  await page.keyboard.press('Delete')
  await expect(clips).toHaveCount(2)
  await page.getByRole('button', { name: 'Undo: Delete clip' }).click()
  await expect(clips).toHaveCount(3)

  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(clips).toHaveCount(3)
})
