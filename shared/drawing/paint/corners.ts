import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

export type Corners = [topLeft: number, topRight: number, bottomRight: number, bottomLeft: number]

export function cornersOf(element: CanvasElement): Corners {
  const { borderRadius = 0 } = element
  return [
    element.borderRadiusTopLeft ?? borderRadius,
    element.borderRadiusTopRight ?? borderRadius,
    element.borderRadiusBottomRight ?? borderRadius,
    element.borderRadiusBottomLeft ?? borderRadius,
  ]
}

export function cornerRadiusCss(element: CanvasElement): string | undefined {
  const corners = cornersOf(element)
  if (corners.every((radius) => radius <= 0)) return undefined
  const first = corners[0]
  return corners.every((radius) => radius === first) ? `${first}px` : corners.map((radius) => `${radius}px`).join(' ')
}

/** One number for all corners takes the place of their own. */
export const evenCorners = (radius: number): ElementPatch => ({
  borderRadiusTopLeft: undefined,
  borderRadiusTopRight: undefined,
  borderRadiusBottomLeft: undefined,
  borderRadiusBottomRight: undefined,
  borderRadius: radius || undefined,
})
