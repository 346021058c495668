import type { Box, Point } from '~/shared/drawing/vectors/geometry'

export type SelectionShape =
  | { type: 'mask' }
  | { type: 'ellipse'; cx: number; cy: number; rx: number; ry: number }
  | { type: 'lasso'; points: Point[] }

/** How strongly each pixel of the photo is selected, from 0 to 255. A selection never changes: another one takes its place. */
export type PhotoSelection = {
  mask: Uint8Array
  width: number
  height: number
  hasSelection: boolean
  bounds: Box | null
  shape: SelectionShape
}

export type SelectionMode = 'new' | 'add' | 'subtract'

/** What tools read colours from. */
export type PixelSource = {
  width: number
  height: number
  getPixel: (x: number, y: number) => [red: number, green: number, blue: number, opacity: number]
}

/** From here on a pixel counts as selected. */
export const selected = 128

export const emptySelection = (width: number, height: number): PhotoSelection => ({
  mask: new Uint8Array(width * height),
  width,
  height,
  hasSelection: false,
  bounds: null,
  shape: { type: 'mask' },
})

/** Adding keeps the larger strength, subtracting takes the new one off. */
export function combineMaskValue(mask: Uint8Array, at: number, coverage: number, mode: SelectionMode): void {
  const now = mask[at] ?? 0
  mask[at] = mode === 'subtract' ? Math.max(0, now - coverage) : Math.max(now, coverage)
}

/** The box around all pixels that are selected at all. */
export function maskBounds(mask: Uint8Array, width: number, height: number): Box | null {
  const isEmpty = (from: number, to: number) => {
    for (let at = from; at < to; at++) if (mask[at]) return false
    return true
  }
  let top = 0
  while (top < height && isEmpty(top * width, (top + 1) * width)) top++
  if (top === height) return null
  let bottom = height - 1
  while (isEmpty(bottom * width, (bottom + 1) * width)) bottom--
  let [left, right] = [width, -1]
  for (let row = top; row <= bottom; row++) {
    const start = row * width
    // Only what lies outside of the box so far can widen it.
    for (let x = 0; x < left; x++) if (mask[start + x]) left = x
    for (let x = width - 1; x > right; x--) if (mask[start + x]) right = x
  }
  return { x: left, y: top, width: right - left + 1, height: bottom - top + 1 }
}

/** A new selection of the same photo. */
export function selectionOf(
  { width, height }: PhotoSelection,
  mask: Uint8Array,
  shape: SelectionShape = { type: 'mask' },
): PhotoSelection {
  const bounds = maskBounds(mask, width, height)
  return { mask, width, height, hasSelection: bounds !== null, bounds, shape }
}

/** The mask that a new shape is merged into. */
export const workingMask = ({ mask }: PhotoSelection, mode: SelectionMode): Uint8Array =>
  mode === 'new' ? new Uint8Array(mask.length) : mask.slice()

export const smoothstep = (value: number): number => {
  const share = Math.min(1, Math.max(0, value))
  return share * share * (3 - 2 * share)
}
