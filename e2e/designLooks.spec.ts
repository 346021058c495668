/*
 * Tries out what can be done to the looks and contents of single elements, and checks it on the
 * stage, in the properties panel and in the preview. The first test gives a shape a picture,
 * effects and a link, then moves two shapes at once. The second places a picture, a chart and a
 * table and edits them. Both upload the same small TIFF, which is put together here byte by byte,
 * so no picture file is needed.
 */
import { expect, test } from '@playwright/test'
import { deflateSync } from 'node:zlib'
import { newDesign } from './design'
import { signIn } from './signIn'

/**
 * Splits a number into four bytes, highest first: 200 becomes 0, 0, 0, 200.
 */
const word = (value: number) => [24, 16, 8, 0].map((shift) => (value >>> shift) & 255)

/** A blue cup before an even wall. The checks of its parts are left out, as no browser of ours asks for them. */
function cupTiff(): Buffer {
  const side = 60
  // Both limits are left out, so the cup covers 16 to 44, which is 29 pixels each way.
  const isCup = (x: number, y: number) => x > 15 && x < 45 && y > 15 && y < 45
  // Pixels run row by row: number 1000 is column 40 of row 16 and so part of the cup.
  const pixels = Array.from({ length: side * side }, (_, at) =>
    isCup(at % side, Math.floor(at / side)) ? [49, 85, 140] : [240, 238, 230],
  ).flat()
  const packed = deflateSync(Buffer.from(pixels))
  // Tags and values belong together by position, so a change to one list needs the same change in
  // the other. TIFF wants the tags in rising order.
  const tags = [256, 257, 258, 259, 262, 273, 277, 278, 279]
  const values = [side, side, 8, 8, 2, 200, 3, side, packed.length]
  // An entry takes 12 bytes: two for the tag, two for the type, four for the count and four for
  // the value.
  const entries = tags.flatMap((tag, at) => [tag >> 8, tag & 255, 0, 4, ...word(1), ...word(values[at] ?? 0)])
  const start = [0x4d, 0x4d, 0, 42, ...word(8), 0, tags.length, ...entries]
  // Header and entries take 10 + 9 × 12 = 118 bytes, and zeros fill up to 200, where the packed
  // pixels begin. That 200 must equal the one among the values, and more entries must still fit
  // below it.
  return Buffer.concat([Buffer.from(start), Buffer.alloc(200 - start.length), packed])
}

test('a shape gets a picture, effects, a link and a movement, which visitors see', async ({ page }) => {
  const address = await newDesign([
    { x: 100, y: 100, width: 300, height: 300, fill: '#b9563a', name: 'Cup' },
    { x: 500, y: 100, width: 200, height: 200, fill: '#31558c' },
  ])
  await signIn(page, 'aiko', address)
  const shape = page.locator('[data-element-id="box-1"]')
  const properties = page.getByRole('complementary', { name: 'Properties' })
  await shape.click()

  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    properties.getByRole('button', { name: 'Image', exact: true }).click(),
  ])
  await chooser.setFiles({ name: 'cup.tiff', mimeType: 'image/tiff', buffer: cupTiff() })
  // The address is one in storage with the file's name in it, so the upload has finished.
  await expect(shape.locator('img')).toHaveAttribute('src', /\/storage\/v1\/.*cup-/)

  // Shadow comes twice, as one shape may carry the same effect more than once. The menu has to
  // close before it is opened again.
  for (const name of ['Shadow', 'Shadow', 'Inner glow']) {
    await properties.getByRole('button', { name: 'Add effect' }).click()
    await page.getByRole('menuitem', { name, exact: true }).click()
    await expect(page.getByRole('menu')).toBeHidden()
  }
  // The heading and the count beside it read as one text.
  await expect(properties.getByRole('heading', { name: 'Effects' })).toHaveText('Effects3')

  await properties.getByRole('button', { name: 'Add link' }).click()
  const link = properties.getByRole('textbox', { name: 'Link' })
  await link.fill('javascript:alert(1)')
  await link.press('Enter')
  await expect(properties.getByText('Write a web, email or phone address')).toBeVisible()
  // Written without a scheme, this is accepted, and the preview shows it with https in front.
  await link.fill('halden.example')
  await link.press('Enter')

  await page.locator('[data-element-id="box-2"]').click({ modifiers: ['Shift'] })
  await properties.getByLabel('Opacity: Fill color').fill('50')
  await page.keyboard.press('Enter')
  // The shapes began with different fills, and the shared opacity does not make them equal.
  await expect(properties.getByRole('button', { name: /^Fill color/ })).toHaveText('Mixed')

  await properties.getByRole('tab', { name: 'Animate' }).click()
  await properties.getByText('Slide in').click()
  // A long movement is still under way when the preview is looked at; the negative fifth number of
  // the matrix means left of its final place.
  await properties.getByLabel('Length').fill('20')
  await page.keyboard.press('Enter')

  await page.getByRole('button', { name: 'Preview' }).click()
  const preview = page.getByRole('dialog', { name: 'Preview' })
  await expect(preview.getByRole('link', { name: 'Cup' })).toHaveAttribute('href', 'https://halden.example')
  const moved = preview.locator('[data-element-id="box-2"]')
  await expect(moved).toHaveCSS('transform', /matrix\(1, 0, 0, 1, -\d/)
  // Set before the preview is opened again, so that the shape stands at its final place from the
  // start.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.keyboard.press('Escape')
  await expect(preview).toBeHidden()
  await page.getByRole('button', { name: 'Preview' }).click()
  await expect(moved).toHaveCSS('transform', 'none')
})

test('a picture stands free, and a table and a chart are changed where they stand', async ({ page }) => {
  await signIn(page, 'aiko', await newDesign([{ x: 700, y: 600, width: 100, height: 100, fill: '#b9563a' }]))
  const properties = page.getByRole('complementary', { name: 'Properties' })
  await page.getByRole('button', { name: 'Uploads' }).click()
  await page
    .locator('input[type="file"]')
    .setInputFiles({ name: 'cup.tiff', mimeType: 'image/tiff', buffer: cupTiff() })
  const picture = page.getByRole('application').locator('img')
  await expect(picture).toHaveAttribute('src', /\/cup-/)
  await properties.getByRole('button', { name: 'Remove background' }).click()
  await expect(picture).toHaveAttribute('src', /\/storage\/v1\/.*bg-removed-/)
  await page.keyboard.press('ControlOrMeta+z')
  // Undo brings back the uploaded picture, not merely a look without the change.
  await expect(picture).toHaveAttribute('src', /\/cup-/)
  await page.getByText('Workspace files').click()
  await page.getByRole('button', { name: /^Studio shelf/ }).click()
  await expect(properties.getByLabel('W', { exact: true })).toHaveValue('400')

  await page.getByRole('button', { name: 'Elements' }).click()
  await page.getByRole('button', { name: 'Column chart', exact: true }).click()
  const chart = page.locator('[role="application"] svg').filter({ hasText: 'Sales' })
  await properties.getByLabel('Row 2, column 2').fill('4000')
  await expect(chart).toContainText('4,000')
  await properties.getByRole('combobox', { name: 'Kind of chart' }).click()
  await page.getByRole('option', { name: 'Pie' }).click()
  // The chart is found by the word Sales, so this holds as soon as no drawing with that word is
  // left.
  await expect(chart).toBeHidden()
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Table of 3 rows and 3 columns' }).click()
  const table = page.getByRole('application').getByRole('table')
  await table.getByRole('cell').first().dblclick()
  await expect(table.getByRole('textbox', { name: 'Row 1, column 1' })).toBeFocused()
  await page.keyboard.type('Glaze')
  await page.keyboard.press('Tab')
  await page.keyboard.type('Fired')
  // Counting starts at 0 with three cells to a row, so 4 is the second cell of the second row.
  await table.getByRole('cell').nth(4).click()
  await page.keyboard.type('Pine')
  await page.keyboard.press('Escape')
  await expect(table.getByRole('textbox')).toBeHidden()
  await expect(properties.getByLabel('Row 1, column 2')).toHaveValue('Fired')
  await properties.getByRole('button', { name: 'Stripes' }).click()
  const head = page.getByRole('application').getByRole('cell', { name: 'Glaze' })
  // The same blue as #31558c. It has to go when the first row is no longer a header.
  await expect(head).toHaveCSS('background-color', 'rgb(49, 85, 140)')
  await properties.getByRole('switch', { name: 'Header row' }).click()
  await expect(head).not.toHaveCSS('background-color', 'rgb(49, 85, 140)')
})
