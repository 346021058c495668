import { expect, it, vi } from 'vitest'
import { readTiff } from './readTiff'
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

/** Works on this page. Damaged files keep it busy for ever. */
class PlainWorker extends EventTarget {
  terminate() {}
  postMessage(bytes: Uint8Array<ArrayBuffer>) {
    if (bytes.length === 0) return
    try {
      this.dispatchEvent(new MessageEvent('message', { data: readTiff(bytes) }))
    } catch (error) {
      this.dispatchEvent(new ErrorEvent('error', { message: String(error) }))
    }
  }
}

it.each([
  ['whose bits stand in their order', tiff(1), 'client'],
  ['whose bits stand in reverse', tiff(2), 'server'],
  ['that never ends', new Uint8Array(), 'server'],
])('reads a file %s', async (_, file, method) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const drawn = { putImageData: () => undefined } as unknown as CanvasRenderingContext2D
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(drawn)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,')
  vi.stubGlobal('ImageData', class {})
  vi.stubGlobal('Worker', PlainWorker)
  vi.stubGlobal('fetch', async () => Response.json({ success: true, base64: '' }))
  const converted = TIFFConverter.convert(file, 'bowl.tif')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await converted).toMatchObject({ success: true, method })
  vi.useRealTimers()
})
