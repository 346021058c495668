import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import {
  combineMaskValue,
  emptySelection,
  type PhotoSelection,
  type PixelSource,
  type SelectionMode,
  selectionOf,
  smoothstep,
  workingMask,
} from './photoSelection'

export function selectRectangle(now: PhotoSelection, box: Box, mode: SelectionMode = 'new'): PhotoSelection {
  const { width, height } = now
  const mask = workingMask(now, mode)
  const [left, right] = [Math.max(0, Math.round(box.x)), Math.min(width, Math.round(box.x + box.width))]
  const [top, bottom] = [Math.max(0, Math.round(box.y)), Math.min(height, Math.round(box.y + box.height))]
  if (right > left)
    for (let row = top; row < bottom; row++)
      mask.fill(mode === 'subtract' ? 0 : 255, row * width + left, row * width + right)
  return selectionOf(now, mask)
}

/** With a feather the edge fades towards the inside. */
export function selectEllipse(
  now: PhotoSelection,
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  mode: SelectionMode = 'new',
  feather = 0,
): PhotoSelection {
  const { width, height } = now
  const mask = workingMask(now, mode)
  const fade = feather / Math.max(1, Math.min(rx, ry))
  const [first, last] = [Math.max(0, Math.floor(cx - rx)), Math.min(width, Math.ceil(cx + rx))]
  for (let row = Math.max(0, Math.floor(cy - ry)); row < Math.min(height, Math.ceil(cy + ry)); row++)
    for (let column = first; column < last; column++) {
      const distance = Math.hypot((column - cx) / rx, (row - cy) / ry)
      if (!(distance <= 1)) continue
      const value = feather > 0 ? Math.floor(255 * smoothstep((1 - distance) / fade) + 0.5) : 255
      if (value > 0) combineMaskValue(mask, row * width + column, value, mode)
    }
  return { ...selectionOf(now, mask, { type: 'ellipse', cx, cy, rx, ry }), hasSelection: true }
}

/** Where a line across at `row` meets the outline, from the left. */
export function crossings(points: Point[], row: number): number[] {
  const found: number[] = []
  for (const [at, from] of points.entries()) {
    const to = points[(at + 1) % points.length] ?? from
    if (from.y <= row === to.y <= row) continue
    found.push(from.x + ((row - from.y) / (to.y - from.y)) * (to.x - from.x))
  }
  return found.toSorted((one, other) => one - other)
}

export function selectLasso(now: PhotoSelection, points: Point[], mode: SelectionMode = 'new'): PhotoSelection {
  if (points.length < 3) return now
  const { width, height } = now
  const mask = workingMask(now, mode)
  const ys = points.map(({ y }) => y)
  const last = Math.min(height - 1, Math.ceil(Math.max(...ys)))
  for (let row = Math.max(0, Math.floor(Math.min(...ys))); row <= last; row++) {
    const found = crossings(points, row)
    for (let pair = 0; pair + 1 < found.length; pair += 2) {
      const right = Math.min(width - 1, Math.ceil(found[pair + 1] ?? 0))
      for (let column = Math.max(0, Math.floor(found[pair] ?? 0)); column <= right; column++)
        combineMaskValue(mask, row * width + column, 255, mode)
    }
  }
  return { ...selectionOf(now, mask, { type: 'lasso', points }), hasSelection: true }
}

/** What a layer shows, as strongly as it shows it. */
export function selectFromLayerAlpha(
  now: PhotoSelection,
  source: PixelSource,
  left = 0,
  top = 0,
  drawnWidth = source.width,
  drawnHeight = source.height,
  threshold = 10,
  mode: SelectionMode = 'new',
): PhotoSelection {
  const { width, height } = now
  const mask = workingMask(now, mode)
  const [wide, high] = [Math.max(1, Math.round(drawnWidth)), Math.max(1, Math.round(drawnHeight))]
  const [x0, y0] = [Math.round(left), Math.round(top)]
  for (let y = Math.max(0, -y0); y < Math.min(high, height - y0); y++) {
    const row = Math.min(Math.round((y / high) * source.height), source.height - 1)
    for (let x = Math.max(0, -x0); x < Math.min(wide, width - x0); x++) {
      const column = Math.min(Math.round((x / wide) * source.width), source.width - 1)
      const opacity = source.getPixel(column, row)[3]
      if (opacity > threshold) combineMaskValue(mask, (y + y0) * width + x + x0, opacity, mode)
    }
  }
  return selectionOf(now, mask)
}

/** Where a round brush has been, in the raster of the photo. */
export function brushedMask(
  points: Point[],
  radius: number,
  hardness: number,
  { width, height }: { width: number; height: number },
): Uint8Array {
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const reach = Math.ceil(radius) + 1
  const [left, top] = [
    Math.max(0, Math.floor(Math.min(...xs)) - reach),
    Math.max(0, Math.floor(Math.min(...ys)) - reach),
  ]
  const wide = Math.min(width, Math.ceil(Math.max(...xs)) + reach) - left
  const high = Math.min(height, Math.ceil(Math.max(...ys)) + reach) - top
  const mask = new Uint8Array(width * height)
  if (wide <= 0 || high <= 0) return mask
  let brushed = emptySelection(wide, high)
  let last = points[0]
  for (const to of points) {
    const from = last ?? to
    const count = Math.max(1, Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / Math.max(1, radius / 4)))
    for (let at = 1; at <= count; at++) {
      const [x, y] = [from.x + ((to.x - from.x) * at) / count, from.y + ((to.y - from.y) * at) / count]
      brushed = brushSelection(brushed, x - left, y - top, radius, hardness)
    }
    last = to
  }
  for (let row = 0; row < high; row++)
    mask.set(brushed.mask.subarray(row * wide, (row + 1) * wide), (row + top) * width + left)
  return mask
}

/** One press of a round brush that selects. */
export function brushSelection(
  now: PhotoSelection,
  cx: number,
  cy: number,
  radius: number,
  hardness = 0.7,
  mode: SelectionMode = 'add',
): PhotoSelection {
  const { width, height } = now
  const mask = now.mask.slice()
  const reach = Math.ceil(radius)
  for (let row = Math.max(0, Math.floor(cy - reach)); row <= Math.min(height - 1, Math.ceil(cy + reach)); row++)
    for (
      let column = Math.max(0, Math.floor(cx - reach));
      column <= Math.min(width - 1, Math.ceil(cx + reach));
      column++
    ) {
      const distance = Math.hypot(column - cx, row - cy) / radius
      if (distance > 1) continue
      const share = (1 - distance) / Math.max(0.001, 1 - hardness)
      const value = distance <= hardness ? 255 : Math.floor(255 * Math.min(1, share * share) + 0.5)
      if (value > 0) combineMaskValue(mask, row * width + column, value, mode)
    }
  return selectionOf(now, mask)
}
