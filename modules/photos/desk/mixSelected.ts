import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { PhotoSelection } from '~/modules/photos/selections/photoSelection'
import type { Point } from '~/shared/drawing/vectors/geometry'
import type { Placing } from './deskOrders'

/** How strongly the pixels of a row of a layer are selected. */
function strengthsOf(
  { mask, width, height }: PhotoSelection,
  [a, b, c, d, e, f]: Placing,
  { x, y }: Point,
  count: number,
): Uint8Array {
  const strengths = new Uint8Array(count)
  for (let at = 0; at < count; at++) {
    const [u, v] = [x + at + 0.5, y + 0.5]
    const column = Math.floor(a * u + c * v + e)
    const row = Math.floor(b * u + d * v + f)
    if (column >= 0 && row >= 0 && column < width && row < height) strengths[at] = mask[row * width + column] ?? 0
  }
  return strengths
}

/** Calls with each pixel of a part of a layer, and how strongly it is selected. */
export function eachStrength(
  selection: PhotoSelection,
  placing: Placing,
  corner: Point,
  { width, height }: { width: number; height: number },
  take: (at: number, strength: number) => void,
): void {
  for (let row = 0; row < height; row++) {
    const strengths = strengthsOf(selection, placing, { x: corner.x, y: corner.y + row }, width)
    for (let column = 0; column < width; column++) take(row * width + column, strengths[column] ?? 0)
  }
}

/** Takes back what was done outside of the selection, and part of it where that is soft. */
export function mixSelected(
  now: PixelBuffer,
  before: PixelBuffer,
  selection: PhotoSelection,
  placing: Placing,
  corner: Point,
): void {
  if (!selection.hasSelection) return
  const [data, old] = [now.data, before.data]
  eachStrength(selection, placing, corner, now, (pixel, strength) => {
    if (strength === 255) return
    const at = pixel * 4
    const share = strength / 255
    const [above, below] = [(data[at + 3] ?? 0) * share, (old[at + 3] ?? 0) * (1 - share)]
    const both = above + below
    if (both > 0)
      for (let channel = at; channel < at + 3; channel++)
        data[channel] = ((data[channel] ?? 0) * above + (old[channel] ?? 0) * below) / both
    data[at + 3] = both
  })
}
