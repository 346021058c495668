import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { readEmojiFiles } from './readEmojiFiles'

it('takes pictures also out of a ZIP file, and names those that cannot be signs', async () => {
  const bytes = strToU8('picture')
  const packed = zipSync({
    'glazes/Blå Ovn.png': bytes,
    'kiln.gif': bytes,
    'notes.txt': bytes,
    'wall.png': new Uint8Array(300_000),
    '__MACOSX/kiln.gif': bytes,
  })
  const files = [
    new File([packed as Uint8Array<ArrayBuffer>], 'Glazes.zip'),
    new File([new Uint8Array(300_000)], 'huge.png'),
    new File(['x'], 'cup.webp'),
    new File(['not packed'], 'broken.zip'),
  ]
  const { found, refused, pack } = await readEmojiFiles(files, ['kiln'])
  expect(found.map(({ name }) => name)).toEqual(['bla_ovn', 'cup'])
  expect([refused, pack]).toEqual([['wall.png', 'broken.zip', 'kiln.gif', 'notes.txt', 'huge.png'], 'glazes'])
})
