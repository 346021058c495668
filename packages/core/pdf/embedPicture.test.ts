import { deflateSync } from 'node:zlib'
import { PDFDocument } from '@cantoo/pdf-lib'
import { expect, it } from 'vitest'
import { crc32 } from '~/packages/core/files/crc32'
import { embedPicture } from './embedPicture'

function part(name: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(name), data])
  const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  sum.writeUInt32BE(crc32(body))
  return Buffer.concat([length, body, sum])
}

/** A grey picture of this size, whose lines take `unpacked` bytes. */
function png(width: number, height: number, unpacked = (width + 1) * height, ...more: Buffer[]): Uint8Array {
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width)
  head.writeUInt32BE(height, 4)
  head[8] = 8
  const start = Buffer.from('89504e470d0a1a0a', 'hex')
  const lines = part('IDAT', deflateSync(Buffer.alloc(unpacked)))
  return Buffer.concat([start, part('IHDR', head), ...more, lines, part('IEND', Buffer.alloc(0))])
}

it('draws a signature, and never unpacks what it holds besides', async () => {
  const hidden = part('zTXt', Buffer.from('name\0\0damaged'))
  const { width, height } = await embedPicture(await PDFDocument.create(), png(600, 200, undefined, hidden))
  expect([width, height]).toEqual([600, 200])
})

it.each([
  ['has too many dots', png(16_000, 16_000, 1000)],
  ['unpacks to more than it shows', png(600, 200, 400_000_000)],
  ['is none', Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"/>'.padEnd(99))],
])('refuses a picture that %s', async (_what, file) => {
  await expect(embedPicture(await PDFDocument.create(), file)).rejects.toThrow(/picture/)
})
