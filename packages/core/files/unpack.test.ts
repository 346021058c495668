import { strFromU8, strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { TooMuch, unpack } from './unpack'

const packed = (files: Record<string, string>) =>
  new Blob([zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])))])

it('opens what is wanted of an archive, and nothing of one that would fill the memory', async () => {
  const isWanted = (name: string) => name.endsWith('.xml')
  const files = await unpack(packed({ 'a/slide.xml': 'Pine', 'film.mp4': 'x'.repeat(5000) }), { isWanted, most: 1000 })
  expect(Object.entries(files).map(([name, bytes]) => [name, strFromU8(bytes)])).toEqual([['a/slide.xml', 'Pine']])
  const tooMuch = {
    large: packed({ one: 'x'.repeat(600), other: 'x'.repeat(600) }),
    deep: packed({ [`${'in/'.repeat(40)}file`]: '' }),
    many: packed(Object.fromEntries(Array.from({ length: 20_001 }, (_, index) => [String(index), '']))),
  }
  for (const archive of Object.values(tooMuch)) await expect(unpack(archive, { most: 1000 })).rejects.toThrow(TooMuch)
  await expect(unpack(new Blob(['PK nothing']))).rejects.not.toThrow(TooMuch)
})
