/** How much is kept of each pixel of a picture: 0 for nothing, 255 for all of it. */
export type KeepMask = { width: number; height: number; values: Uint8ClampedArray }

/** Whole pixels of the picture. */
export type Area = { x: number; y: number; width: number; height: number }

export type RefineBrush = {
  mode: 'erase' | 'restore'
  /** Across, in pixels of the picture. */
  size: number
  /** How wide the soft edge is, in pixels. */
  softness: number
  /** 0 to 1. */
  strength: number
}

export const emptyMask = (width: number, height: number): KeepMask => ({
  width,
  height,
  values: new Uint8ClampedArray(width * height),
})

export function joinedArea(one: Area | undefined, other: Area | undefined): Area | undefined {
  if (!one || !other) return one ?? other
  const [x, y] = [Math.min(one.x, other.x), Math.min(one.y, other.y)]
  const right = Math.max(one.x + one.width, other.x + other.width)
  const bottom = Math.max(one.y + one.height, other.y + other.height)
  return { x, y, width: right - x, height: bottom - y }
}

/** The part of an area that lies on the mask; nothing beside it. */
function within({ width, height }: KeepMask, area: Area): Area | undefined {
  const [x, y] = [Math.max(0, area.x), Math.max(0, area.y)]
  const right = Math.min(width, area.x + area.width)
  const bottom = Math.min(height, area.y + area.height)
  return right > x && bottom > y ? { x, y, width: right - x, height: bottom - y } : undefined
}

/** Presses the round brush onto a stroke, solid in the middle and softer to the edge. Answers what it touched. */
export function stampBrushDab(stroke: KeepMask, x: number, y: number, brush: RefineBrush): Area | undefined {
  const radius = brush.size / 2
  const inner = Math.max(0, radius - Math.min(brush.softness, radius - 0.5))
  const [left, top] = [Math.floor(x - radius), Math.floor(y - radius)]
  const side = Math.ceil(brush.size) + 1
  const area = within(stroke, { x: left, y: top, width: side, height: side })
  if (!area) return undefined
  const { width, values } = stroke
  for (let row = area.y; row < area.y + area.height; row++) {
    const down = (row + 0.5 - y) ** 2
    for (let column = area.x; column < area.x + area.width; column++) {
      const distance = Math.sqrt((column + 0.5 - x) ** 2 + down)
      if (distance > radius) continue
      const share = distance <= inner ? 1 : (radius - distance) / (radius - inner)
      const at = row * width + column
      const before = values[at]!
      values[at] = before + share * (255 - before)
    }
  }
  return area
}

/** All dabs on the way from one point to another, near enough to each other for an even line. */
export function stampBrushLine(
  stroke: KeepMask,
  from: { x: number; y: number },
  to: { x: number; y: number },
  brush: RefineBrush,
): Area | undefined {
  const way = Math.hypot(to.x - from.x, to.y - from.y)
  const count = Math.max(1, Math.ceil(way / Math.max(1, brush.size / 8)))
  let touched: Area | undefined
  for (let step = 1; step <= count; step++) {
    const share = step / count
    const [x, y] = [from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share]
    touched = joinedArea(touched, stampBrushDab(stroke, x, y, brush))
  }
  return touched
}

/**
 * The mask as it is with a stroke, in one area. A stroke always goes onto the mask from before it: however often it passes a
 * place, it does no more there than its strength says.
 */
export function applyStroke(
  mask: KeepMask,
  before: KeepMask,
  stroke: KeepMask,
  { mode, strength }: RefineBrush,
  area: Area,
): void {
  for (let row = area.y; row < area.y + area.height; row++) {
    for (let at = row * mask.width + area.x, end = at + area.width; at < end; at++) {
      const kept = before.values[at]!
      const share = (stroke.values[at]! / 255) * strength
      mask.values[at] = mode === 'erase' ? kept * (1 - share) : kept + share * (255 - kept)
    }
  }
}

/** A copy of one area, by which a stroke can be taken back. */
export function copyArea({ width, values }: KeepMask, area: Area): Uint8ClampedArray {
  const copy = new Uint8ClampedArray(area.width * area.height)
  for (let row = 0; row < area.height; row++) {
    const start = (area.y + row) * width + area.x
    copy.set(values.subarray(start, start + area.width), row * area.width)
  }
  return copy
}

export function putArea({ width, values }: KeepMask, area: Area, copy: Uint8ClampedArray): void {
  for (let row = 0; row < area.height; row++) {
    const part = copy.subarray(row * area.width, (row + 1) * area.width)
    values.set(part, (area.y + row) * width + area.x)
  }
}

export function clearArea({ width, values }: KeepMask, area: Area): void {
  for (let row = area.y; row < area.y + area.height; row++) {
    values.fill(0, row * width + area.x, row * width + area.x + area.width)
  }
}
