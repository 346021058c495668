import { strFromU8, unzipSync } from 'fflate'
import PptxGenJS from 'pptxgenjs'
import { expect, it } from 'vitest'
import { addPieces } from './addPieces'
import { deckFile } from './deckFile'

it('draws a free shape as large as its box, however much smaller than its page the slide is', async () => {
  const deck = new PptxGenJS()
  const commands = [
    { type: 'M' as const, x: 100, y: 100 },
    { type: 'L' as const, x: 900, y: 100 },
    { type: 'L' as const, x: 500, y: 500 },
    { type: 'Z' as const },
  ]
  const ink = { color: { r: 0, g: 0, b: 0 }, cover: 1 }
  const shape = { commands, fillRule: 'nonzero' as const, fill: ink }
  const around = [{ matrix: { a: 0.25, b: 0, c: 0, d: 0.25, e: 0, f: 0 } }]
  const page = { x: 0, y: 0, width: 600, height: 400 }
  await addPieces({ slide: deck.addSlide(), page }, [{ kind: 'shape', element: 'roof', shape, around }])
  const files = unzipSync(new Uint8Array(await (await deckFile(deck, 'en')).arrayBuffer()))
  const slide = strFromU8(files['ppt/slides/slide1.xml'] ?? new Uint8Array())
  const drawn = slide.slice(slide.indexOf('<p:sp>'))
  const [, width, height] = /<a:ext cx="(\d+)" cy="(\d+)"/.exec(drawn) ?? []
  const points = Array.from(drawn.matchAll(/<a:pt x="(\d+)" y="(\d+)"/g), ([, x, y]) => [Number(x), Number(y)])
  expect(Number(width)).toBe(2 * Number(height))
  expect(points).toEqual([
    [0, 0],
    [Number(width), 0],
    [Number(width) / 2, Number(height)],
  ])
})
