import { readFileSync } from 'node:fs'
import { expect, type Page, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

/** A small copy of a picture, or of the beginning of a film, as numbers. */
async function pixelsOf(page: Page, type: 'image/png' | 'video/mp4', file: Buffer, width: number): Promise<number[]> {
  return page.evaluate(
    async ({ bytes, kind, wide }) => {
      const shown = document.createElement(kind === 'video/mp4' ? 'video' : 'img')
      const blob = new Blob([Uint8Array.from(atob(bytes), (sign) => sign.charCodeAt(0))], { type: kind })
      shown.src = URL.createObjectURL(blob)
      const once = (event: string) => new Promise((resolve) => shown.addEventListener(event, resolve, { once: true }))
      await (shown instanceof HTMLVideoElement ? once('loadeddata') : shown.decode())
      if (shown instanceof HTMLVideoElement) {
        // Only a film that was sought in is sure to have a picture.
        shown.currentTime = 0.01
        await once('seeked')
      }
      const high = (wide * 9) / 16
      const context = new OffscreenCanvas(wide, high).getContext('2d')
      context?.drawImage(shown, 0, 0, wide, high)
      return [...(context?.getImageData(0, 0, wide, high).data ?? [])]
    },
    { bytes: file.toString('base64'), kind: type, wide: width },
  )
}

/** Exports the film, and says how far its beginning is from what the editor shows: 0 where both look alike. */
async function differenceOfFile(page: Page, width: number): Promise<number> {
  await page.getByRole('region', { name: 'Video', exact: true }).click({ position: { x: 5, y: 5 } })
  const seen = await page.getByTestId('film-screen').screenshot()
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  const saved = page.waitForEvent('download')
  await page.getByRole('dialog', { name: 'Export' }).getByRole('button', { name: 'Export' }).click()
  await expect(page.getByRole('region', { name: 'Export' })).toContainText('MP4, 360p')
  const file = readFileSync(await (await saved).path())
  await expect(page.getByRole('region', { name: 'Export' })).toContainText('is in your downloads')
  const before = await pixelsOf(page, 'image/png', seen, width)
  const after = await pixelsOf(page, 'video/mp4', file, width)
  return before.reduce((sum, value, index) => sum + Math.abs(value - (after[index] ?? 0)), 0) / before.length
}

test('a film with effects, captions and a long title becomes a file that looks like it', async ({ page }) => {
  // Its dialog can't be answered here; without it the file goes to the downloads.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await signIn(page, 'freya', '/create')
  await page.goto('/create/video-editor?mode=timeline&width=640&height=360')
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('region', { name: 'Video' }).getByRole('button', { name: 'Upload' }).click()
  await (await chosen).setFiles('backend/sample/videos/films/wire-cut.webm')
  await page.getByRole('region', { name: 'Timeline' }).getByRole('button', { name: 'wire-cut', exact: true }).click()
  await page.getByRole('tab', { name: 'Effects' }).click()
  for (const name of ['Pixelate', 'Vignette']) await page.getByRole('switch', { name }).click()

  await page.getByRole('button', { name: 'Captions' }).click()
  await page.getByRole('textbox', { name: 'Script' }).fill('The wire goes through the clay.')
  await page.getByRole('button', { name: 'Spread over the video' }).click()
  await expect(page.getByTestId('film-screen')).toContainText('The wire goes')
  await page.getByRole('button', { name: 'Text', exact: true }).first().click()
  await page.getByRole('button', { name: 'Add a title' }).click()
  await page.getByLabel('Words').fill('{{first_name}} makes forty blue cups of grey clay before noon')
  await expect(page.getByTestId('film-screen')).toContainText('Freya makes')
  expect(await differenceOfFile(page, 32)).toBeLessThan(6)
})

test('letters are not slanted in the file where the editor shows them upright', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const { email } = await newOwner(page.request, 'Plain letters')
  await signIn(page, email, '/create/video-editor?mode=timeline&width=640&height=360')
  await page.getByRole('button', { name: 'Text', exact: true }).first().click()
  await page.getByRole('button', { name: 'Add a title' }).click()
  await page.getByLabel('Words').fill('HILL\nHILL')
  const choose = async (field: string, option: string) => {
    await page.getByRole('combobox', { name: field, exact: true }).click()
    await page.getByRole('option', { name: option, exact: true }).click()
  }
  await choose('Font', 'Spectral')
  await page.getByRole('switch', { name: 'Italic' }).click()
  await page.getByRole('spinbutton', { name: 'Size' }).first().fill('130')
  // It has one upright form alone.
  await choose('Font', 'Anton')
  expect(await differenceOfFile(page, 320)).toBeLessThan(3)
})

test('where links to a film are made it is exported for them, and visitors watch it', async ({ page, browser }) => {
  const { email } = await newOwner(page.request, 'Film for visitors')
  await signIn(page, email, '/create/video-editor?mode=timeline&width=320&height=180')
  await page.getByRole('button', { name: 'Text', exact: true }).first().click()
  await page.getByRole('button', { name: 'Add a title' }).click()
  await page.getByLabel('Words').fill('Forty blue cups')
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Share', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('tab', { name: 'Links' }).click()
  await expect(dialog.getByRole('switch', { name: 'Visitors may download the video' })).toBeVisible()
  await expect(dialog.getByRole('switch', { name: 'Visitors may comment and approve' })).toBeChecked()
  await dialog.getByRole('radio', { name: 'Anyone with a link' }).click()
  await dialog.getByRole('button', { name: 'Create link' }).click()
  await dialog.getByRole('button', { name: 'Create link' }).click()
  await dialog.getByRole('button', { name: 'Export for the link' }).click()
  await expect(dialog.getByRole('button', { name: 'Export again' })).toBeVisible({ timeout: 30_000 })
  const visitor = await (await browser.newContext()).newPage()
  await visitor.goto(await dialog.getByLabel('Address of the link').inputValue())
  await expect(visitor.locator('video')).toHaveJSProperty('videoWidth', 320)

  // What a client says stands in the editor at its second, and stays when the film is exported anew.
  await visitor.getByRole('slider', { name: 'Place in the video' }).fill('2')
  await visitor.getByRole('textbox', { name: 'Add a comment' }).fill('Forty cups are too many here')
  await visitor.getByRole('button', { name: 'Post comment' }).click()
  await visitor.getByRole('textbox', { name: 'Your name' }).fill('Ines')
  await visitor.getByRole('button', { name: 'Post comment' }).click()
  await expect(visitor.getByRole('listitem').filter({ hasText: 'Ines' })).toContainText('0:02')
  await visitor.getByRole('button', { name: 'Ask for changes' }).click()
  await visitor.getByLabel('What should change?').fill('Thirty cups')
  await visitor.getByRole('dialog').getByRole('button', { name: 'Ask for changes' }).click()
  await expect(visitor.getByText('You asked for changes')).toBeVisible()
  await dialog.getByRole('button', { name: 'Export again' }).click()
  await expect(dialog.getByRole('progressbar')).toHaveCount(0, { timeout: 30_000 })
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Comments' }).first().click()
  const comment = page.getByRole('listitem').filter({ hasText: 'Forty cups are too many here' })
  await comment.getByRole('button', { name: '0:02' }).click()
  await comment.getByRole('textbox', { name: 'Reply' }).fill('Thirty it is')
  await comment.getByRole('button', { name: 'Send comment' }).click()
  await expect(comment.getByText('Thirty it is')).toBeVisible()
  await visitor.reload()
  await expect(visitor.getByText('Thirty it is')).toBeVisible()
})
