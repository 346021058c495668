import { expect, test, type Page } from '@playwright/test'
import { signIn } from './signIn'

const headline = 'Why our blue is never the same twice'

async function openCaptions(page: Page) {
  await page
    .getByRole('button', { name: new RegExp(`^${headline}`) })
    .first()
    .click()
  await page.getByRole('button', { name: 'Captions', exact: true }).click()
  const editor = page.getByRole('dialog', { name: headline })
  await expect(editor.getByRole('toolbar', { name: 'Words of the film' })).toBeVisible()
  return editor
}

test('captions are corrected, bleeped, saved, found again, and burned into the film', async ({ page }) => {
  test.slow()
  await signIn(page, 'freya', '/create/glinto?tab=calendar')
  const editor = await openCaptions(page)
  const words = editor.getByRole('toolbar', { name: 'Words of the film' })
  await words.getByRole('button', { name: 'People', exact: true }).dblclick()
  await editor.getByRole('textbox', { name: 'Word' }).fill('Potters')
  await page.keyboard.press('Enter')
  await expect(editor.getByRole('list', { name: 'Lines' })).toContainText('Potters ask')

  await editor.getByRole('button', { name: 'Bleep and blur' }).click()
  await words.getByRole('button', { name: 'Potters', exact: true }).click()
  await editor.getByRole('button', { name: 'Apply' }).click()
  await expect(page.getByText('1 word(s) bleeped, 1 region(s) blurred')).toBeVisible({ timeout: 60_000 })
  await expect(editor.getByRole('list', { name: 'Lines' })).toContainText('P****** ask')
  await editor.getByRole('button', { name: 'Save for later' }).click()
  await expect(page.getByText('Captions saved! They will be burned on export.')).toBeVisible()

  await page.reload()
  const again = await openCaptions(page)
  await expect(again.getByRole('list', { name: 'Lines' })).toContainText('P****** ask')
  await again.getByRole('button', { name: 'Burn captions' }).click()
  await expect(page.getByRole('button', { name: 'Share', exact: true })).toBeVisible({ timeout: 90_000 })
  const film = page.getByLabel('Film of this post').locator('video').or(page.locator('video')).first()
  expect(await film.evaluate((video: HTMLVideoElement) => video.play().then(() => video.duration))).toBeGreaterThan(15)
})
