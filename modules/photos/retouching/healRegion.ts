import { seededRandom } from '~/packages/core/seededRandom'
import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { PhotoSelection } from '~/modules/photos/selections/photoSelection'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { PixelBuffer as Pixels } from '~/modules/photos/brushes/PixelBuffer'
import { fillEvenly } from './fillEvenly'
import { fillFromAround } from './fillFromAround'
import { healDab, smoothMaskSeam } from './heal'

/** So many pixels of the edge and of the region tell how well another place fits. */
const asked = 300
const directions = 24
/** A colour that is this far from all around the region belongs to something else. */
const foreign = 2700
const mostForeign = 0.08
/** Where the edge of a region differs more from that of the best other place, that is no other piece of the same ground. */
const mostUnlike = 400

function pick<T>(list: T[], count: number): T[] {
  const step = Math.max(1, list.length / count)
  return Array.from({ length: Math.min(count, list.length) }, (_, at) => list[Math.floor(at * step)]).filter(
    (one) => one !== undefined,
  )
}

/** From where pixels can be taken so that they go on what is around the region; nothing where no place fits closely. */
export function findHealOffset(buffer: PixelBuffer, mask: Uint8Array, size: number): Point | undefined {
  const { width, height, data } = buffer
  const isOpen = (x: number, y: number) => x >= 0 && y >= 0 && x < width && y < height && mask[y * width + x] === 0
  const inner: Point[] = []
  const edge: Point[] = []
  const beside = Math.max(2, Math.round(size / 8))
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      if (!mask[y * width + x]) continue
      inner.push({ x, y })
      for (const [aside = 0, down = 0] of [
        [beside, 0],
        [-beside, 0],
        [0, beside],
        [0, -beside],
      ])
        if (isOpen(x + aside, y + down)) edge.push({ x: x + aside, y: y + down })
    }
  const [region, ring] = [pick(inner, asked), pick(edge, asked)]
  if (region.length === 0) return undefined
  const random = seededRandom(inner.length)
  const known = pick(ring, 60).map(({ x, y }) => data.subarray((y * width + x) * 4, (y * width + x) * 4 + 3))
  const isForeign = (at: number) =>
    known.every(
      ([r = 0, g = 0, b = 0]) =>
        (r - (data[at] ?? 0)) ** 2 + (g - (data[at + 1] ?? 0)) ** 2 + (b - (data[at + 2] ?? 0)) ** 2 > foreign,
    )
  let best: { at: Point; cost: number } | undefined
  for (const far of [1.3, 1.8, 2.5, 3.5, 5, 7])
    for (let turn = 0; turn < directions; turn++) {
      const angle = ((turn + random()) / directions) * 2 * Math.PI
      const by = { x: Math.round(Math.cos(angle) * far * size), y: Math.round(Math.sin(angle) * far * size) }
      const missing = region.filter(({ x, y }) => {
        const [column, row] = [x + by.x, y + by.y]
        return !isOpen(column, row) || (data[(row * width + column) * 4 + 3] ?? 0) < 64
      }).length
      if (missing > region.length / 4) continue
      // What is to go away must not come back from beside it.
      let cost = far * 4 + missing * 20_000
      for (const { x, y } of ring) {
        const [here, there] = [(y * width + x) * 4, ((y + by.y) * width + x + by.x) * 4]
        if (!isOpen(x + by.x, y + by.y)) cost += 3000 / ring.length
        else
          for (let channel = 0; channel < 3; channel++)
            cost += ((data[here + channel] ?? 0) - (data[there + channel] ?? 0)) ** 2 / ring.length
      }
      if (best && cost >= best.cost) continue
      const others = region.filter(
        ({ x, y }) => isOpen(x + by.x, y + by.y) && isForeign(((y + by.y) * width + x + by.x) * 4),
      )
      if (others.length <= region.length * mostForeign) best = { at: by, cost }
    }
  return best && best.cost < mostUnlike ? best.at : undefined
}

/** Puts what is around a region in its place. False where there is nothing. */
export function healRegion(buffer: PixelBuffer, mask: Uint8Array, size = 12, rest = 2): boolean {
  if (fillEvenly(buffer, mask)) return true
  const offset = findHealOffset(buffer, mask, size)
  if (!offset) return fillFromAround(buffer, mask)
  const { width, height, data } = buffer
  const source = new Pixels(width, height, data.slice())
  for (let at = 0; at < mask.length; at++) if (mask[at]) source.data[at * 4 + 3] = 0
  // Pixels for which nothing lies there wait until those around them are healed.
  const later = new Uint8Array(mask.length)
  let isAllDone = true
  // What is there shines through no more, however softly the pieces overlap.
  for (let at = 0; at < mask.length; at++) {
    if (!mask[at]) continue
    const [x, y] = [(at % width) + offset.x, Math.floor(at / width) + offset.y]
    const [r, g, b, opacity] = source.getPixel(x, y)
    if (opacity > 0) data.set([r, g, b, 255], at * 4)
    else {
      later[at] = 255
      isAllDone = false
    }
  }
  const left = mask.map((value, at) => (later[at] ? 0 : value))
  const whole = Math.max(4, Math.round(size * 1.7))
  const step = Math.max(1, Math.round(size / 4))
  // Wherever something is left, until all of it is healed.
  for (let round = 0; round < 3; round++)
    for (let y = Math.floor(step / 2); y < height; y += round < 2 ? step : 1)
      for (let x = Math.floor(step / 2); x < width; x += round < 2 ? step : 1)
        if (left[y * width + x]) healDab(source, buffer, left, x, y, x + offset.x, y + offset.y, whole)
  if (!isAllDone && rest > 0) healRegion(buffer, later, size, rest - 1)
  smoothMaskSeam(data, mask, width, height, 1)
  return true
}

/** The selection as the pixels of a layer see it, handed on to whoever retouches them. */
export function selectionMaskToLayerMask<Done>(
  layerPixels: PixelBuffer,
  selection: PhotoSelection,
  rect: Box,
  retouch: (pixels: PixelBuffer, mask: Uint8Array, size: number) => Done,
  size = 12,
): Done {
  const { width, height } = layerPixels
  const mask = new Uint8Array(width * height)
  const [scaleX, scaleY] = [width / rect.width, height / rect.height]
  for (let v = 0; v < height; v++) {
    const y = Math.round(rect.y + v / scaleY)
    if (y < 0 || y >= selection.height) continue
    for (let u = 0; u < width; u++) {
      const x = Math.round(rect.x + u / scaleX)
      if (x >= 0 && x < selection.width) mask[v * width + u] = selection.mask[y * selection.width + x] ?? 0
    }
  }
  return retouch(layerPixels, mask, size)
}
