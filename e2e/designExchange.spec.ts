/*
 * Takes designs through import and export in a browser and reads the saved files outside the
 * editor. The first test corrects two texts of an imported PDF and looks for the result in the
 * exported PDF and PPTX. The second builds its own PDF with a renamed typeface, exports it as
 * slides and imports those same bytes again. Both save through one helper, which hands back the
 * name and path of the download.
 */
import { spawnSync } from 'node:child_process'
import { readFile } from 'node:fs/promises'
import fontkit from '@cantoo/fontkit'
import { PDFDocument, rgb } from '@cantoo/pdf-lib'
import { expect, type Page, test } from '@playwright/test'
import { strFromU8, unzipSync } from 'fflate'
import { newOwner } from './people'
import { signIn } from './signIn'
import { wordsOf } from './pdfWords'

/** What a program says about a file; undefined where it is not installed, which the report of the road tells. */
function askReader(program: string, ...given: string[]): string | undefined {
  // The error is set when the program could not be started. A bad exit code does not set it, so
  // the output still comes back for the caller to judge.
  const { error, stdout } = spawnSync(program, given, { encoding: 'utf8' })
  if (!error) return stdout
  test.info().annotations.push({ type: 'skipped', description: `${program} is not installed` })
  return undefined
}

async function exported(page: Page, form: string) {
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  const dialog = page.getByRole('dialog', { name: 'Export design' })
  await dialog.getByRole('radio', { name: form }).click()
  // Waiting starts before the click, as a download that begins at once would else be missed.
  const [saved] = await Promise.all([
    page.waitForEvent('download'),
    dialog.getByRole('button', { name: 'Export', exact: true }).click(),
  ])
  await expect(dialog).toBeHidden()
  return { name: saved.suggestedFilename(), file: await saved.path() }
}

test('a price list comes in as PDF, is corrected in place, and leaves with its words as PDF and as slides', async ({
  page,
}) => {
  const { email } = await newOwner(page.request, 'Kiln of prices')
  await signIn(page, email, '/create')
  await page.getByLabel('Import a file').setInputFiles('e2e/priceList.pdf')
  await expect(page.getByText('One pattern was imported as an image')).toBeVisible({ timeout: 30_000 })
  const price = page.locator('[role="application"] [data-element-id]', { hasText: '14.50' })
  await price.dblclick()
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.type('15.75')
  await page.keyboard.press('Escape')
  // Else the tools of the price lie over it.
  await page.keyboard.press('Escape')
  // The lines of a text that is corrected stay as they were.
  const about = page.locator('[role="application"] [data-element-id]', { hasText: 'All glazes' })
  const height = (await about.boundingBox())?.height ?? 0
  await about.dblclick()
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Escape')
  // Backspace took one letter from the end, so the text is still found by its first words. Its
  // height may differ by less than half a pixel.
  expect((await about.boundingBox())?.height).toBeCloseTo(height, 0)

  const { name, file } = await exported(page, 'PDF')
  expect(name).toBe('priceList.pdf')
  const words = await wordsOf(file)
  expect(words).toContain('Price list')
  expect(words).toContain('Ember')
  expect(words).toContain('15.75')
  expect(words).not.toContain('14.50')
  // Where qpdf is missing, the expected words stand in for its answer and the step passes.
  expect(askReader('qpdf', '--check', file) ?? 'No syntax').toContain('No syntax')
  // The first two lines are the table's heading and a rule. Without pdffonts the list is empty and
  // the loop checks nothing.
  const fonts = askReader('pdffonts', file)?.trim().split('\n').slice(2) ?? []
  // Each is in the file, and its letters can be read.
  for (const font of fonts) expect(font).toMatch(/ yes (?:yes|no ) yes /)

  const slides = await exported(page, 'PPTX')
  expect(slides.name).toBe('priceList.pptx')
  // A missing slide becomes empty text, so the match below fails with a clear message. Its s flag
  // lets the dot cross line ends.
  const slide = unzipSync(await readFile(slides.file))['ppt/slides/slide1.xml'] ?? new Uint8Array()
  expect(strFromU8(slide)).toMatch(/<a:t>Price list<.*<a:t>15\.75</s)
})

/** A button in a typeface that only the file has. */
async function foreignButton() {
  const pdf = await PDFDocument.create()
  pdf.registerFontkit(fontkit as never)
  const letters = await readFile('node_modules/pdfjs-dist/standard_fonts/LiberationSans-BoldItalic.ttf')
  const font = await pdf.embedFont(letters, { subset: true, customName: 'ABCDEF+KilnSans-BoldItalic' })
  const sheet = pdf.addPage([400, 300])
  // PDF counts upwards from the lower edge: the box spans 180 to 230 and the text stands on 195,
  // so the words begin inside it.
  sheet.drawRectangle({ x: 100, y: 180, width: 200, height: 50, color: rgb(0.1, 0.4, 0.3) })
  sheet.drawText('Shop now', { x: 130, y: 195, size: 30, font, color: rgb(1, 1, 1) })
  return { name: 'button.pdf', mimeType: 'application/pdf', buffer: Buffer.from(await pdf.save()) }
}

test('a typeface that nobody here has comes along, and a button keeps its words through a presentation and back', async ({
  page,
}) => {
  const { email } = await newOwner(page.request, 'Kiln of letters')
  await signIn(page, email, '/create')
  await page.getByLabel('Import a file').setInputFiles(await foreignButton())
  const words = page.locator('[role="application"] [data-element-id]', { hasText: 'Shop now' })
  await expect(words.locator('[data-rich-text-root]')).toHaveCSS('font-family', /^"[A-Z]{6}\+Kiln Sans"/, {
    timeout: 30_000,
  })
  // The family name would be in the style even if the browser fell back to another typeface, so
  // the loaded state is asked for too.
  const isLoaded = () =>
    page.evaluate(() =>
      Array.from(document.fonts).some(({ family, status }) => family.includes('+Kiln Sans') && status === 'loaded'),
    )
  await expect.poll(isLoaded).toBe(true)

  const slides = await exported(page, 'PPTX')
  const file = await readFile(slides.file)
  const slide = unzipSync(file)['ppt/slides/slide1.xml'] ?? new Uint8Array()
  expect(strFromU8(slide)).toContain('typeface="Kiln Sans"')
  await page.goto('/create')
  await page.getByLabel('Import a file').setInputFiles({ name: 'back.pptx', mimeType: '', buffer: file })
  await expect(words).toBeVisible({ timeout: 30_000 })
  // The first element in document order is taken as the button's box, and the text must lie
  // between its upper and lower edges.
  const [text, button] = await Promise.all([
    words.boundingBox(),
    page.locator('[role="application"] [data-element-id]').first().boundingBox(),
  ])
  if (!text || !button) throw new Error('The button is not there')
  expect(text.y).toBeGreaterThan(button.y)
  expect(text.y + text.height).toBeLessThan(button.y + button.height)
})
