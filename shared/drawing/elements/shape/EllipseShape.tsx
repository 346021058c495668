import type { CanvasElement } from '~/shared/drawing/page/element'
import { fraction, strokeAttributes } from '~/shared/drawing/paint/strokes'
import { paintOf } from './paintOf'
import { ShapeSvg } from './ShapeSvg'

export const plainEllipseFill = '#3b82f6'

/** How far an outline moves inwards from the middle of the box's edge. */
const shift = { inside: 0.5, outside: -0.5, center: 0 }

/** The ellipse that fills the element's box, whose corner lies at a place of the drawing. */
export function ellipseAttributes(element: CanvasElement, x = 0, y = 0) {
  const { width = 0, height = 0, fillOpacity, strokeAlignment = 'center' } = element
  const { defs: _, ...paint } = paintOf(element, plainEllipseFill)
  const inset = paint.strokeWidth * (0.5 + shift[strokeAlignment])
  return {
    cx: x + width / 2,
    cy: y + height / 2,
    rx: Math.max(0, width / 2 - inset),
    ry: Math.max(0, height / 2 - inset),
    fillOpacity: fraction(fillOpacity),
    ...paint,
    ...strokeAttributes(element),
  }
}

export function EllipseShape({ element }: { element: CanvasElement }) {
  const { width = 0, height = 0 } = element
  return (
    <ShapeSvg width={width} height={height} defs={paintOf(element).defs}>
      <ellipse {...ellipseAttributes(element)} />
    </ShapeSvg>
  )
}
