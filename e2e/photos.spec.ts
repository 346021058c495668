/*
 * Works through the photo editor as a person would: opening and stacking pictures, styling words,
 * cropping and adjusting, selecting and painting. The pictures it opens are built in memory by
 * `picture` and wrapped by `file`, so no image files are needed. The tests share one pattern: they
 * change something, wait until "Saved" is shown, reload the page and expect the same layers and
 * settings again. Without that wait a reload could come before the change was stored.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

/** A picture of one colour, in the plainest form that browsers know. */
function picture(color: string) {
  const [width, height] = [400, 300]
  // A BMP file begins with 14 bytes about the file and 40 about the picture, 54 together. The
  // buffer starts out as zeros, so fields that are not written below stay zero.
  const head = Buffer.alloc(54)
  head.write('BM')
  // The size of the whole file: 54 + 400 × 300 × 3 = 360054 bytes. Rows in this format must fill
  // multiples of four bytes. 400 pixels take 1200, which fits, but a width such as 401 would need
  // padding that is not written here.
  head.writeUInt32LE(54 + width * height * 3, 2)
  head.writeUInt32LE(54, 10)
  head.writeUInt32LE(40, 14)
  head.writeInt32LE(width, 18)
  head.writeInt32LE(height, 22)
  head.writeUInt16LE(1, 26)
  // With 24 bits a pixel has three bytes and no palette, which is what the fill below relies on.
  head.writeUInt16LE(24, 28)
  // The format stores blue first, so `#b9563a` becomes the bytes 3a, 56, b9.
  const pixel = Buffer.from(color.slice(1), 'hex').reverse()
  // `Buffer.alloc` repeats the three bytes until the whole length is filled.
  return Buffer.concat([head, Buffer.alloc(width * height * 3, pixel)])
}
const file = (name: string, color: string) => ({ name, mimeType: 'image/bmp', buffer: picture(color) })

test('a picture is opened, built up in layers, and found again after a reload', async ({ page }) => {
  await signIn(page, 'freya', '/create/photo-editor')
  const begun = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose a picture' }).click()
  await (await begun).setFiles(file('clay.bmp', '#b9563a'))
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Background'])

  const added = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Picture', exact: true }).click()
  await (await added).setFiles([file('pine.bmp', '#33483f'), file('sand.bmp', '#ecdcc6')])
  // The list runs from top to bottom. Of two files added together the last lies on top, so sand
  // stands before pine.
  await expect(layers).toHaveText(['sand', 'pine', 'Background'])
  await page.keyboard.press('Control+g')
  // A group has an entry of its own above its members, which makes four entries out of three
  // layers.
  await expect(layers).toHaveText(['Group', 'sand', 'pine', 'Background'])
  await page.getByRole('combobox', { name: 'Blend mode' }).press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  // One step back must be enough to return the blend mode to "Normal".
  await page.getByRole('button', { name: 'Undo: Blend mode' }).click()
  await expect(page.getByRole('combobox', { name: 'Blend mode' })).toHaveText('Normal')

  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(layers).toHaveText(['Group', 'sand', 'pine', 'Background'])
  const saved = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export' }).click()
  await page.getByRole('menuitem', { name: 'PNG' }).click()
  // The name comes from the picture that was opened first, with the new ending, and it has to
  // outlast the reload above.
  expect((await saved).suggestedFilename()).toBe('clay.png')

  await page.getByRole('button', { name: 'Help', exact: true }).click()
  await page.getByPlaceholder('Ask how to do something').fill('How do I clip a layer?')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('dialog').getByRole('listitem')).toHaveCount(2)
  await page.getByRole('button', { name: 'Editor speed' }).click()
  await expect(layers).toHaveCount(4)
})

test('words on a photo have their own looks, and keep them', async ({ page }) => {
  await signIn(page, 'freya', '/create/photo-editor')
  await page.getByRole('button', { name: 'Create picture' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Background'])

  await page.keyboard.press('t')
  await page.getByRole('application', { name: 'Photo' }).click({ position: { x: 420, y: 300 } })
  await page.keyboard.type('Cobalt, cone 6')
  // Selects the typed line back to its start, so that bold and color apply to these words.
  await page.keyboard.press('Shift+Home')
  await page.getByRole('button', { name: 'Bold' }).click()
  await page.getByRole('button', { name: /^Color #/ }).click()
  await page.getByRole('textbox', { name: 'Hex value' }).fill('#ff8800')
  // A channel ends at 255, so 999 is held there. With red ff and blue 00 kept from `#ff8800`, the
  // color becomes `#FFFF00`.
  await page.getByRole('spinbutton', { name: 'Green' }).fill('999')
  await expect(page.getByRole('textbox', { name: 'Hex value' })).toHaveValue('#FFFF00')
  await page.keyboard.press('Escape')
  await page.getByRole('textbox', { name: 'Words' }).press('Escape')

  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(layers).toHaveText(['Cobalt, cone 6', 'Background'])
  // The words must be chosen again after the reload, since the buttons show the look of what is
  // selected.
  await layers.first().click()
  await expect(page.getByRole('button', { name: 'Bold' })).toHaveAttribute('aria-pressed', 'true')
  await expect(page.getByRole('button', { name: 'Color #FFFF00' })).toBeVisible()
})

test('a photo is cropped and adjusted, and keeps it', async ({ page }) => {
  await signIn(page, 'freya', '/create/photo-editor')
  await page.getByRole('button', { name: 'Create picture' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Background'])

  await page.getByRole('button', { name: 'Crop', exact: true }).click()
  const width = page.getByRole('textbox', { name: 'Width' })
  await width.fill('5000')
  await width.press('Enter')
  // A width of 5000 is too much, and the field goes back to 1080. The square cut afterwards keeps
  // that width, which gives the 1080 × 1080 expected after the reload.
  await expect(width).toHaveValue('1080')
  await page.getByRole('combobox', { name: 'Proportions' }).click()
  await page.getByRole('option', { name: '1:1' }).click()
  await page.getByRole('toolbar', { name: 'Tool options' }).getByRole('button', { name: 'Crop' }).click()

  await page.getByRole('tab', { name: 'Adjust' }).click()
  await page.getByRole('button', { name: 'Curves' }).click()
  // Only the outgoing value is changed, so the point at 0 moves to 0, 40, and its button is named
  // after both numbers.
  await page.getByRole('spinbutton', { name: 'Out' }).fill('40')
  await page.getByRole('spinbutton', { name: 'Out' }).press('Enter')
  await expect(page.getByRole('button', { name: 'Point at 0, 40' })).toBeVisible()

  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(layers).toHaveText(['Curves', 'Background'])
  await expect(page.getByText('1080 × 1080').first()).toBeVisible()
  await layers.first().click()
  await page.getByRole('tab', { name: 'Adjust' }).click()
  await expect(page.getByRole('button', { name: 'Point at 0, 40' })).toBeVisible()
})

test('a part of a photo is selected and painted, and stays so', async ({ page }) => {
  await signIn(page, 'freya', '/create/photo-editor')
  await page.getByRole('button', { name: 'Create picture' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Background'])
  const stage = page.getByRole('application', { name: 'Photo' })
  // The mouse is steered in coordinates of the window, so the corner of the stage is added to
  // every point in `drag`.
  const { x = 0, y = 0 } = (await stage.boundingBox()) ?? {}
  const drag = async (from: [number, number], to: [number, number]) => {
    await page.mouse.move(x + from[0], y + from[1])
    await page.mouse.down()
    // Several moves on the way give the editor a path to follow instead of one jump to the end.
    await page.mouse.move(x + to[0], y + to[1], { steps: 6 })
    await page.mouse.up()
  }

  await page.keyboard.press('m')
  await drag([380, 300], [560, 420])
  await expect(page.getByRole('button', { name: 'Undo: Selection' })).toBeVisible()
  await page.keyboard.press('b')
  // The stroke runs from 300 to 700 and so passes both edges of the selection, which reaches from
  // 380 to 560. Paint may only remain inside, 180 pixels wide on the stage.
  await drag([300, 360], [700, 360])
  await expect(layers).toHaveText(['Paint', 'Background'])
  await page.getByRole('button', { name: 'Undo: Brush' }).click()
  // Undoing the stroke also takes away the layer that was made for it.
  await expect(layers).toHaveText(['Background'])
  await page.getByRole('button', { name: 'Redo: Brush' }).click()

  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(layers).toHaveText(['Paint', 'Background'])
  // A click with the wand finds the paint where it was, within what was selected.
  await page.keyboard.press('w')
  // The middle of the old selection: halfway from 380 to 560 is 470, and from 300 to 420 is 360.
  await stage.click({ position: { x: 470, y: 360 } })
  await page.getByRole('button', { name: 'Cut to new layer' }).waitFor()
  await layers.first().click()
  await page.getByRole('button', { name: 'Cut to new layer' }).click()
  await expect(layers).toHaveText(['Paint, cut out', 'Paint', 'Background'])
  // Counted in pixels of the picture, the cut may be 410 to 429 wide for those 180 on the stage.
  // The full stroke of 400 would come out more than twice as wide, so this also proves that the
  // selection held the paint back.
  await expect(page.getByRole('spinbutton', { name: 'Width' })).toHaveValue(/^4[12]\d$/)
})
