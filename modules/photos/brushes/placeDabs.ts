import type { Point } from '~/shared/drawing/vectors/geometry'

export type StrokePoint = Point & { /** 0 to 1. */ pressure: number }

const between = (one: StrokePoint, other: StrokePoint, share: number): StrokePoint => ({
  x: one.x + (other.x - one.x) * share,
  y: one.y + (other.y - one.y) * share,
  pressure: one.pressure + (other.pressure - one.pressure) * share,
})

/**
 * Sets presses at even distances along a smooth line through what the pointer reported. `press` is told the direction, in
 * degrees, and gives back how far away the next one stands.
 */
export function createDabPlacer(press: (point: StrokePoint, direction: number) => number) {
  let last: StrokePoint | undefined
  let middle: StrokePoint | undefined
  let at: StrokePoint | undefined
  let toGo = 0

  function walkTo(next: StrokePoint): void {
    if (!at) return
    let length = Math.hypot(next.x - at.x, next.y - at.y)
    const direction = (Math.atan2(next.y - at.y, next.x - at.x) * 180) / Math.PI
    while (length > 0 && length >= toGo) {
      at = between(at, next, toGo / length)
      length -= toGo
      toGo = Math.max(0.5, press(at, direction))
    }
    toGo -= length
    at = next
  }

  /** From one middle between two reports to the next, bent towards the report between them. */
  function walkCurve(from: StrokePoint, bend: StrokePoint, to: StrokePoint): void {
    const length = Math.hypot(bend.x - from.x, bend.y - from.y) + Math.hypot(to.x - bend.x, to.y - bend.y)
    const pieces = Math.min(64, Math.max(1, Math.ceil(length / 4)))
    for (let piece = 1; piece <= pieces; piece++) {
      const share = piece / pieces
      walkTo(between(between(from, bend, share), between(bend, to, share), share))
    }
  }

  return {
    add(point: StrokePoint): void {
      if (last && middle) {
        const next = between(last, point, 0.5)
        walkCurve(middle, last, next)
        middle = next
      } else {
        middle = at = point
        toGo = Math.max(0.5, press(point, 0))
      }
      last = point
    },
    end(): void {
      if (last) walkTo(last)
    },
  }
}
