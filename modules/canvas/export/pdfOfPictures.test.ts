/*
 * Reads the written PDF back with pdf.js, set to stop at errors, so wrong offsets or lengths can
 * fail the test.
 */
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { pdfOfPictures } from './pdfOfPictures'

supplyPromiseFactory()

it('writes pages that a reader opens, each in its own size', async () => {
  const picture = new Uint8Array([0xff, 0xd8, 0x0a, 0xff, 0xd9])
  const page = { picture, pixels: { width: 10, height: 5 } }
  const pdf = pdfOfPictures([
    { ...page, width: 1080, height: 1350 },
    { ...page, width: 1920, height: 1080 },
  ])
  const loading = getDocument({ data: await pdf.arrayBuffer(), stopAtErrors: true, verbosity: 0 })
  const read = await loading.promise
  expect(read.numPages).toBe(2)
  // The second page proves that sizes are not shared: 1920 × 72 / 96 is 1440, and 1080 becomes
  // 810.
  expect((await read.getPage(2)).view).toEqual([0, 0, 1440, 810])
  await loading.destroy()
})
