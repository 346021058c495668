import { readFile } from 'node:fs/promises'
import fontkit from '@cantoo/fontkit'
import { expect, it } from 'vitest'
import { packFont } from './packFont'
import { readFont } from './readFont'

const font = (name: string) => readFile(`app/public/fonts/${name}.woff2`)

it.each([
  ['golos-text-700', { family: 'Golos Text', weights: [700], style: 'normal' }],
  ['documents/spectral-latin-500-italic', { family: 'Spectral', subfamily: 'Medium Italic', weights: [500] }],
  ['documents/fraunces-latin-italic', { family: 'Fraunces', style: 'italic', stretch: 'normal' }],
])('reads %s by its own tables', async (name, facts) => {
  expect(await readFont(await font(name))).toMatchObject(facts)
})

it('reads every weight of a file that holds them all', async () => {
  const read = await readFont(await font('documents/manrope-latin-normal'))
  expect(read?.weights).toEqual([200, 300, 400, 500, 600, 700, 800])
})

it('refuses what is no font, and one that is cut short', async () => {
  const whole = await font('golos-text-700')
  for (const file of [Buffer.from('GIF89a'), Buffer.alloc(3), whole.subarray(0, 900)])
    expect(await readFont(file)).toBeUndefined()
})

it('packs a font to half its size, with every letter as it was', async () => {
  const plain = await readFile('node_modules/katex/dist/fonts/KaTeX_Main-Regular.ttf')
  const packed = await packFont(plain)
  expect(packed!.length).toBeLessThan(plain.length * 0.6)
  expect(await readFont(packed!)).toEqual(await readFont(plain))
  const outlineIn = (file: Buffer) => Object(fontkit.create(file)).glyphForCodePoint(38).path.toSVG()
  expect(outlineIn(packed!)).toBe(outlineIn(plain))
  expect(await packFont(packed!)).toBeUndefined()
})
