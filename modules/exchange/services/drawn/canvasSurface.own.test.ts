/*
 * Replays a recorded word and looks at the canvas at the very moment its letters are filled. It
 * has to be in the page with font synthesis off just then, and out of the page again afterwards.
 */
import { expect, it } from 'vitest'
import { createCanvasSurface } from './canvasSurface'

it('draws words on a canvas that stands on the page, where browsers make up no letters that a typeface lacks', async () => {
  const { surface, recording } = createCanvasSurface()
  const look = { family: '"Anton"', weight: 700, isItalic: true, size: 20 }
  const ink = { color: { r: 0, g: 0, b: 0 }, cover: 1 }
  await surface.word({ text: 'Glaze', x: 0, baseline: 20, width: 50, look, ink })
  const canvas = document.createElement('canvas')
  const drawn: unknown[] = []
  const fillText = () => drawn.push([context.font, canvas.isConnected, canvas.style.fontSynthesis])
  // A plain ink and no matrix need only these members.
  const context = { canvas, save: () => 0, restore: () => 0, fillText, font: '' }
  recording.draw(context as unknown as CanvasRenderingContext2D)
  expect(drawn).toEqual([['italic 700 20px "Anton"', true, 'none']])
  expect(canvas.isConnected).toBe(false)
})
