import type { PDFFont } from '@cantoo/pdf-lib'
import { expect, it } from 'vitest'
import { createSvgSurface, type Lettering } from './svgSurface'

it.each([
  ['Red', ['R', 'e', 'd']],
  ['طين', ['طين']],
  ['मिट्टी', ['मिट्टी']],
])('sets the letters of “%s” apart only where they stay readable', async (text, drawn) => {
  const outlined: string[] = []
  const letters: Lettering = {
    runsOf: async (words) => [{ text: words, font: {} as PDFFont }],
    slantOf: () => 0,
    outlineOf(_, words) {
      outlined.push(words)
      return { path: 'M0 0', width: 500 * words.length, units: 1000 }
    },
    emojiPicture: async () => undefined,
  }
  const { surface } = createSvgSurface(100, 100, letters)
  const look = { family: 'Golos Text', weight: 400, isItalic: false, size: 10 }
  const ink = { color: { r: 0, g: 0, b: 0 }, cover: 1 }
  await surface.word({ text, x: 0, baseline: 10, width: 60, look, ink, spacing: 4 })
  expect(outlined).toEqual(drawn)
})
