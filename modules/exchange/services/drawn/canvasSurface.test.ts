/*
 * Records one word for each row and replays it into a small context that notes its font whenever
 * letters are filled. The last column holds the font expected at that moment, in the order CSS
 * writes it: style, weight, size, family.
 */
import { expect, it } from 'vitest'
import { createCanvasSurface } from './canvasSurface'

it.each([
  ['Golos Text', 700, true, '700 20px "Golos Text"'],
  ['Inter', 700, true, 'italic 700 20px "Inter"'],
  ['Anton', 700, false, '500 20px "Anton"'],
])('draws letters of %s only as its typeface has them', async (family, weight, isItalic, font) => {
  const { surface, recording } = createCanvasSurface()
  const look = { family: `"${family}"`, weight, isItalic, size: 20 }
  await surface.word({
    text: 'Glaze',
    x: 0,
    baseline: 20,
    width: 50,
    look,
    ink: { color: { r: 0, g: 0, b: 0 }, cover: 1 },
  })
  const fonts: string[] = []
  const context = { save: () => 0, restore: () => 0, fillText: () => fonts.push(String(context.font)), font: '' }
  recording.draw(context as unknown as CanvasRenderingContext2D)
  expect(fonts).toEqual([font])
})
