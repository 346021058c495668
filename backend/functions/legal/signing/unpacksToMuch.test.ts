import { deflateSync } from 'node:zlib'
import { PDFDocument } from '@cantoo/pdf-lib'
import { expect, it } from 'vitest'
import { unpacksToMuch } from './unpacksToMuch'

const objects = (filter: string, packed: Buffer) =>
  Buffer.concat([
    Buffer.from(`%PDF-1.7\n7 0 obj\n<</Type /ObjStm /N 1 /First 4 /Filter ${filter}>>\nstream\r\n`),
    packed,
    Buffer.from('\r\nendstream\nendobj'),
  ])
const blanks = deflateSync(Buffer.alloc(3_000_000, ' '))

it.each([
  ['once', objects('/FlateDecode', blanks)],
  ['twice', objects('[/FlateDecode /FlateDecode]', deflateSync(blanks))],
])('knows a small PDF whose objects are packed %s and unpack to much', async (_times, file) => {
  expect(file.length).toBeLessThan(10_000)
  expect(await unpacksToMuch(file, 2_000_000)).toBe(true)
})

it('takes a usual one', async () => {
  const pdf = await PDFDocument.create()
  for (let page = 0; page < 300; page++) pdf.addPage()
  const file = Buffer.from(await pdf.save())
  expect(await unpacksToMuch(file)).toBe(false)
  expect(await unpacksToMuch(file, 10)).toBe(true)
})
