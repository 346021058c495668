import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { PhotoSelection } from '~/modules/photos/selections/photoSelection'
import type { Point } from '~/shared/drawing/vectors/geometry'
import type { Placing } from './deskOrders'

/** Whether a layer lies on the photo pixel by pixel, as most do. */
export const isStraight = ([a, b, c, d, e, f]: Placing): boolean =>
  a === 1 && d === 1 && b === 0 && c === 0 && Number.isInteger(e) && Number.isInteger(f)

/** How strongly the pixels of a row of a layer are selected. */
function strengthsOf(
  { mask, width, height }: PhotoSelection,
  placing: Placing,
  { x, y }: Point,
  strengths: Uint8Array,
): void {
  const count = strengths.length
  const [a, b, c, d, e, f] = placing
  const [left, row] = [x + e, y + f]
  if (isStraight(placing) && row >= 0 && row < height && left >= 0 && left + count <= width) {
    strengths.set(mask.subarray(row * width + left, row * width + left + count))
    return
  }
  const strengthAt = (column: number, line: number) =>
    column >= 0 && line >= 0 && column < width && line < height ? (mask[line * width + column] ?? 0) : 0
  for (let at = 0; at < count; at++) {
    const [u, v] = [x + at + 0.5, y + 0.5]
    const [across, down] = [a * u + c * v + e - 0.5, b * u + d * v + f - 0.5]
    const [column, line] = [Math.floor(across), Math.floor(down)]
    // Between four pixels of the photo, or the edge would have steps.
    const [aside, below] = [across - column, down - line]
    const upper = strengthAt(column, line) * (1 - aside) + strengthAt(column + 1, line) * aside
    const lower = strengthAt(column, line + 1) * (1 - aside) + strengthAt(column + 1, line + 1) * aside
    strengths[at] = Math.round(upper * (1 - below) + lower * below)
  }
}

/** Calls with each row of a part of a layer, and how strongly its pixels are selected. */
export function eachSelectedRow(
  selection: PhotoSelection,
  placing: Placing,
  corner: Point,
  { width, height }: { width: number; height: number },
  take: (start: number, strengths: Uint8Array) => void,
): void {
  const strengths = new Uint8Array(width)
  for (let row = 0; row < height; row++) {
    strengthsOf(selection, placing, { x: corner.x, y: corner.y + row }, strengths)
    take(row * width * 4, strengths)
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
  eachSelectedRow(selection, placing, corner, now, (start, strengths) => {
    for (let column = 0; column < strengths.length; column++) {
      const strength = strengths[column] ?? 0
      if (strength === 255) continue
      const at = start + column * 4
      if (strength === 0) {
        let end = column + 1
        while (end < strengths.length && strengths[end] === 0) end++
        data.set(old.subarray(at, start + end * 4), at)
        column = end - 1
        continue
      }
      const share = strength / 255
      const [above, below] = [(data[at + 3] ?? 0) * share, (old[at + 3] ?? 0) * (1 - share)]
      const both = above + below
      if (both > 0)
        for (let channel = at; channel < at + 3; channel++)
          data[channel] = ((data[channel] ?? 0) * above + (old[channel] ?? 0) * below) / both
      data[at + 3] = both
    }
  })
}
