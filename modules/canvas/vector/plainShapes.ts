/*
 * Decides which elements can be drawn as a plain box or ellipse, and turns those into figures for
 * the scene. isFigure has to say yes before figureOf is used, since a figure has room for just one
 * radius and no dashes. Colours become numbers on the way, with the opacity of the fill worked
 * into its fourth one.
 */
import { plainInk } from '~/modules/exchange/services/drawn/inks'
import { plainEllipseFill } from '~/shared/drawing/elements/shape/EllipseShape'
import { paintOf } from '~/shared/drawing/elements/shape/paintOf'
import { isPlainShape } from '~/shared/drawing/elements/shape/PlainShapes'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { cornersOf } from '~/shared/drawing/paint/corners'
import type { Color, Figure } from './scene'

const colorOf = (color: string, share = 1): Color | undefined => {
  if (color === 'none' || color === 'transparent') return undefined
  const { color: parts, cover } = plainInk(color)
  return [parts.r, parts.g, parts.b, cover * share]
}

const isBox = ({ type, shape, svgPathData }: CanvasElement) =>
  type !== 'circle' && !svgPathData && (!shape || shape === 'rectangle')

/**
 * Answers belong to the object, so a changed element has to come as a new object, or the old
 * answer stays.
 */
const known = new WeakMap<CanvasElement, boolean>()

/** Whether a shape is a rectangle or an ellipse with plain colours: it needs no picture, and is sharp at every zoom. */
export function isFigure(element: CanvasElement): boolean {
  const kept = known.get(element)
  if (kept !== undefined) return kept
  const { strokeDashArray, strokeJoin, strokeWidth, type } = element
  const corners = cornersOf(element)
  const isEven = corners.every((radius) => radius === corners[0])
  // The outline of a rectangle without round corners ends in points.
  const isPointed = type === 'circle' || !strokeWidth || !strokeJoin || strokeJoin === 'miter' || corners[0] > 0
  const found =
    isPlainShape(element) && !strokeDashArray?.length && isPointed && (type === 'circle' || (isBox(element) && isEven))
  known.set(element, found)
  return found
}

/** The shape in its own box, whose corner is where it is put. */
export function figureOf(element: CanvasElement): Figure {
  const { width = 0, height = 0, fillOpacity = 100, strokeAlignment = 'center', type } = element
  const { fill, stroke, strokeWidth } = paintOf(element, type === 'circle' ? plainEllipseFill : 'none')
  const line = strokeWidth > 0 ? colorOf(stroke) : undefined
  // The opacity of a fill is in percent: 50 with a cover of 0.8 gives 0.4.
  const colors = { fill: colorOf(fill, fillOpacity / 100), line, lineWidth: line ? strokeWidth : 0 }
  if (type !== 'circle') {
    // No radius goes beyond half the shorter side: 50 in a box of 100 by 40 becomes 20.
    const radius = Math.max(0, Math.min(cornersOf(element)[0], width / 2, height / 2))
    return { kind: 'box', x: 0, y: 0, width, height, radius, ...colors }
  }
  const inset = strokeWidth * (0.5 + { inside: 0.5, outside: -0.5, center: 0 }[strokeAlignment])
  const [wide, high] = [Math.max(0, width - 2 * inset), Math.max(0, height - 2 * inset)]
  return { kind: 'ellipse', x: inset, y: inset, width: wide, height: high, ...colors }
}
