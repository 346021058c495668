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

it('reads a font in a moment whose thousands of names are the same long text', async () => {
  const count = 65_535
  const name = Buffer.alloc(6 + 12 * count + 65_535, 'a')
  name.writeUInt16BE(count, 2)
  name.writeUInt16BE(6, 4)
  for (let index = 0; index < count; index++)
    for (const [part, value] of [3, 1, 0x409, 1 + (index % 2), 65_534, 0].entries())
      name.writeUInt16BE(value, 6 + 12 * index + 2 * part)
  const head = Buffer.alloc(12 + 2 * 16)
  head.writeUInt32BE(0x10000)
  head.writeUInt16BE(2, 4)
  for (const [index, tag] of ['name', 'head'].entries()) {
    head.write(tag, 12 + index * 16, 'latin1')
    head.writeUInt32BE(head.length, 20 + index * 16)
    head.writeUInt32BE(name.length, 24 + index * 16)
  }
  const start = performance.now()
  const facts = await readFont(Buffer.concat([head, name]))
  expect(performance.now() - start).toBeLessThan(1000)
  expect(facts?.family.length).toBe(500)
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
