import { expect, it, vi } from 'vitest'
import { TIFFConverter } from './TIFFConverter'

/** A picture of one gray pixel, with the order in which the bits of its bytes stand. */
function tiff(order: number): Uint8Array<ArrayBuffer> {
  const tags = [
    [256, 1],
    [257, 1],
    [258, 8],
    [259, 1],
    [262, 1],
    [266, order],
    [273, 8],
    [277, 1],
    [278, 1],
    [279, 1],
  ]
  const view = new DataView(new ArrayBuffer(10 + 2 + tags.length * 12 + 4))
  view.setUint32(0, 0x49_49_2a_00)
  view.setUint32(4, 10, true)
  view.setUint16(10, tags.length, true)
  for (const [at, [tag = 0, value = 0]] of tags.entries()) {
    view.setUint16(12 + at * 12, tag, true)
    view.setUint16(14 + at * 12, 3, true)
    view.setUint32(16 + at * 12, 1, true)
    view.setUint16(20 + at * 12, value, true)
  }
  return new Uint8Array(view.buffer)
}

it.each([
  [1, 'client'],
  [2, 'server'],
])('a file whose bits stand in the order %s is read by the %s', async (order, method) => {
  const drawn = { putImageData: () => undefined } as unknown as CanvasRenderingContext2D
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(drawn)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,')
  vi.stubGlobal('ImageData', class {})
  vi.stubGlobal('fetch', async () => Response.json({ success: true, base64: '' }))
  expect(await TIFFConverter.convert(tiff(order), 'bowl.tif')).toMatchObject({ success: true, method })
})
