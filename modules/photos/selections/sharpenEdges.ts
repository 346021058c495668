import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { type PhotoSelection, selected } from './photoSelection'
import { stepsFrom } from './reshapeSelection'

const tileSide = 512
/** Sides whose colours differ by less than this can't be told apart. */
const leastApart = 24
/** Pixels that look nearly like one side belong to it: photos are never quite even. */
const grain = 0.08

/** How far each pixel of a part is from the edge of the selection; nothing where there is no edge. */
function distancesIn({ mask, width }: PhotoSelection, part: Box, most: number): Float32Array | undefined {
  const edges = new Uint8Array(part.width * part.height)
  let isAny = false
  for (let y = 0, at = 0; y < part.height; y++)
    for (let x = 0, from = (part.y + y) * width + part.x; x < part.width; x++, from++, at++) {
      const isIn = (mask[from] ?? 0) >= selected
      if (x > 0 && isIn !== (mask[from - 1] ?? 0) >= selected) isAny = Boolean((edges[at] = edges[at - 1] = 255))
      if (y > 0 && isIn !== (mask[from - width] ?? 0) >= selected)
        isAny = Boolean((edges[at] = edges[at - part.width] = 255))
    }
  if (!isAny) return undefined
  const distances = new Float32Array(edges.length).fill(most + 1)
  stepsFrom(distances, part, edges, true, most)
  return distances
}

/** The colours a little away from the edge, as sums over squares: of the selected side, then of the other one. */
function sumColors({ data, width, height }: PixelBuffer, side: number, sideOf: (at: number) => 0 | 4 | undefined) {
  const [columns, rows] = [Math.ceil(width / side), Math.ceil(height / side)]
  const sums = new Float64Array(columns * rows * 8)
  for (let at = 0; at < width * height; at++) {
    const part = sideOf(at)
    if (part === undefined || (data[at * 4 + 3] ?? 0) < 128) continue
    const into = (Math.floor(at / width / side) * columns + Math.floor((at % width) / side)) * 8 + part
    for (let channel = 0; channel < 3; channel++)
      sums[into + channel] = (sums[into + channel] ?? 0) + (data[at * 4 + channel] ?? 0)
    sums[into + 3] = (sums[into + 3] ?? 0) + 1
  }
  return (x: number, y: number): number[] => {
    const [column, row] = [Math.floor(x / side), Math.floor(y / side)]
    const around = Array<number>(8).fill(0)
    for (let down = Math.max(0, row - 1); down <= Math.min(rows - 1, row + 1); down++)
      for (let aside = Math.max(0, column - 1); aside <= Math.min(columns - 1, column + 1); aside++)
        for (let part = 0; part < 8; part++)
          around[part] = (around[part] ?? 0) + (sums[(down * columns + aside) * 8 + part] ?? 0)
    return around
  }
}

/** How much a pixel looks like the selected side, from 0 to 1; nothing where both sides look the same. */
function likeness(data: Uint8ClampedArray, at: number, sums: number[]): number | undefined {
  const [inside = 0, outside = 0] = [sums[3], sums[7]]
  if (inside < 4 || outside < 4) return undefined
  let [along, apart] = [0, 0]
  for (let channel = 0; channel < 3; channel++) {
    const other = (sums[4 + channel] ?? 0) / outside
    const difference = (sums[channel] ?? 0) / inside - other
    along += ((data[at + channel] ?? 0) - other) * difference
    apart += difference ** 2
  }
  if (apart < leastApart ** 2) return undefined
  return Math.min(1, Math.max(0, (along / apart - grain) / (1 - 2 * grain)))
}

/**
 * A selection that was made by what is seen on the stage has an edge as coarse as that. Here the photo's own pixels draw it
 * anew: within `reach` of the edge each is as strong as it looks like the selected side.
 */
export function sharpenEdges(selection: PhotoSelection, reach: number, read: (part: Box) => PixelBuffer): Uint8Array {
  const { mask, width, height, bounds } = selection
  const sharp = mask.slice()
  if (!bounds) return sharp
  const far = 3 * reach
  for (let top = bounds.y - reach; top < bounds.y + bounds.height + reach; top += tileSide)
    for (let left = bounds.x - reach; left < bounds.x + bounds.width + reach; left += tileSide) {
      const [x, y] = [Math.max(0, left - far), Math.max(0, top - far)]
      const part = {
        x,
        y,
        width: Math.min(width, left + tileSide + far) - x,
        height: Math.min(height, top + tileSide + far) - y,
      }
      const distances = part.width > 0 && part.height > 0 ? distancesIn(selection, part, far) : undefined
      if (!distances) continue
      const pixels = read(part)
      const strengthAt = (at: number) =>
        mask[(part.y + Math.floor(at / part.width)) * width + part.x + (at % part.width)] ?? 0
      const colorsAround = sumColors(pixels, 2 * reach, (at) => {
        const distance = distances[at] ?? 0
        return distance <= reach || distance > far ? undefined : strengthAt(at) >= selected ? 0 : 4
      })
      for (let row = Math.max(0, top); row < Math.min(height, top + tileSide); row++)
        for (let column = Math.max(0, left); column < Math.min(width, left + tileSide); column++) {
          const at = (row - y) * part.width + column - x
          if ((distances[at] ?? 0) > reach) continue
          const share = likeness(pixels.data, at * 4, colorsAround(column - x, row - y))
          if (share !== undefined) sharp[row * width + column] = Math.round(share * 255)
        }
    }
  return sharp
}
