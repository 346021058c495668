import { expect, it, vi } from 'vitest'
import { clearPixel, type Painted } from '~/modules/photos/model/painted'
import { newLayer } from '~/modules/photos/model/photoLayer'
import { unpackPixels, unpackTile } from './pictureWork'
import { partsBeside, sharePictures } from './sharedPictures'

vi.mock('./pictureWork', () => ({ unpackPixels: vi.fn(), unpackTile: vi.fn() }))

class FakeBitmap {
  readonly width: number
  readonly height: number
  isClosed = false
  constructor(width: number, height: number) {
    Object.assign(this, { width, height })
    this.width = width
    this.height = height
  }
  close() {
    this.isClosed = true
  }
}

const [wide, high] = [1200, 700]
const painted: Painted = { width: wide, height: high, tiles: { '0,0': 'corner', '2,1': 'last' } }
const layer = newLayer('Bowl', { x: 40, y: -8, width: wide, height: high })

it('covers each pixel once, by the picture or by what was painted on it', () => {
  const tiles = [
    { x: 512, y: 0, width: 512, height: 512 },
    { x: 1024, y: 512, width: 176, height: 188 },
    { x: 0, y: 512, width: 512, height: 188 },
  ]
  const covered = new Uint8Array(wide * high)
  for (const { x, y, width, height } of [...tiles, ...partsBeside(tiles, wide, high)])
    for (let row = y; row < y + height; row++)
      for (let at = row * wide + x; at < row * wide + x + width; at++) covered[at] = (covered[at] ?? 0) + 1
  expect(new Set(covered)).toEqual(new Set([1]))
  expect(partsBeside([], wide, high)).toEqual([{ x: 0, y: 0, width: wide, height: high }])
})

it('unpacks what neighbours share once, and keeps it until the last of them is drawn', async () => {
  vi.stubGlobal('ImageBitmap', FakeBitmap)
  const opened: Record<string, FakeBitmap[]> = {}
  const open = async (src: string) => {
    const image = src === 'photo' ? new FakeBitmap(wide, high) : new FakeBitmap(512, 188)
    ;(opened[src] ??= []).push(image)
    return { image: image as unknown as ImageBitmap }
  }
  vi.mocked(unpackPixels).mockImplementation(open)
  vi.mocked(unpackTile).mockImplementation(open)
  const unpack = sharePictures()
  const one = await unpack('photo', Infinity, layer, painted)
  // As a photo holds it that was stored and opened again.
  const copy = await unpack('photo', Infinity, layer, structuredClone(painted))
  const other = await unpack('photo', Infinity, layer, { ...painted, tiles: { '0,0': 'corner', '1,1': 'own' } })
  expect(Object.values(opened).map((list) => list.length)).toEqual([1, 1, 1, 1])
  one.release?.()
  copy.release?.()
  const closed = () => Object.entries(opened).flatMap(([src, [image]]) => (image?.isClosed ? [src] : []))
  await vi.waitFor(() => expect(closed()).toEqual(['last']))
  other.release?.()
  await vi.waitFor(() => expect(closed()).toEqual(['photo', 'corner', 'last', 'own']))
  // Of an empty layer only the paint is drawn; one that doesn't lie on whole pixels is laid together first.
  expect((await unpack(clearPixel, Infinity, layer, painted)).pieces).toHaveLength(2)
  const turned = { ...layer, rotation: 3 }
  expect((await unpack('photo', Infinity, turned, painted)).pieces).toBeUndefined()
})
