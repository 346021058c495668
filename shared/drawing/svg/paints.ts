import type { Paint } from '~/shared/drawing/page/element'
import type { GradientStop, VectorGradient } from '~/shared/drawing/page/gradient'
import { colorValueToHex, cssColorToValue } from '~/shared/drawing/vectors/colors/colorText'
import { applyMatrix, type Box, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { sanitizeSvgColorExtended } from '~/shared/drawing/vectors/svg/svgColors'
import {
  attributeOf,
  childrenOf,
  elementWithId,
  idInUrl,
  numberIn,
  type SvgNode,
} from '~/shared/drawing/vectors/svg/svgNode'
import { parseTransform } from '~/shared/drawing/vectors/svg/svgTransforms'
import type { Look } from '~/shared/drawing/vectors/svg/look'
import { intoBox } from './placeBox'

/** A colour in the one form that all of the editor has, and how much of it covers what lies below, from 0 to 1. */
export function plainColor(paint: string, look: Look): { color: string; alpha: number } {
  const named = /^currentcolor$/i.test(paint.trim()) ? (look.color ?? '#000000') : paint
  const css = sanitizeSvgColorExtended(named, named)
  if (css === 'transparent') return { color: '#000000', alpha: 0 }
  const value = cssColorToValue(css)
  return { color: colorValueToHex(value) ?? '#000000', alpha: value.a ?? 1 }
}

/** A gradient takes from the one that it names whatever it doesn't say itself. */
function gradientChain(root: SvgNode, id: string): SvgNode[] {
  const chain: SvgNode[] = []
  for (let at = elementWithId(root, id); at && !chain.includes(at);) {
    chain.push(at)
    at = elementWithId(root, attributeOf(at, 'href')?.slice(1) ?? '')
  }
  return chain
}

function readStops(chain: SvgNode[], look: Look): GradientStop[] {
  const stops = chain.map((gradient) => childrenOf(gradient).filter(({ tag }) => tag === 'stop'))
  let last = 0
  return (stops.find(({ length }) => length > 0) ?? []).map((stop) => {
    const offset = attributeOf(stop, 'offset') ?? '0'
    last = Math.max(last, Math.min(1, numberIn(offset) / (offset.trim().endsWith('%') ? 100 : 1)))
    const { color, alpha } = plainColor(attributeOf(stop, 'stop-color') ?? '#000000', look)
    const a = alpha * numberIn(attributeOf(stop, 'stop-opacity'), 1)
    const { r, g, b } = cssColorToValue(color)
    return { offset: last, color: { type: 'rgb', r, g, b, ...(a < 1 && { a }) } }
  })
}

/** The same colours on the same lines after any turn or stretch: what counts is the direction across them. */
function linearLine(matrix: Matrix, x1: number, y1: number, x2: number, y2: number) {
  const start = applyMatrix(matrix, { x: x1, y: y1 })
  const [across, down] = [x2 - x1, y2 - y1]
  const length = across ** 2 + down ** 2 || 1e-9
  const area = matrix.a * matrix.d - matrix.b * matrix.c || 1e-9
  const slope = {
    x: (matrix.d * across - matrix.b * down) / length / area,
    y: (matrix.a * down - matrix.c * across) / length / area,
  }
  const steep = slope.x ** 2 + slope.y ** 2 || 1e-9
  return { x1: start.x, y1: start.y, x2: start.x + slope.x / steep, y2: start.y + slope.y / steep }
}

const keepsCircles = ({ a, b, c, d }: Matrix) =>
  Math.abs(a * c + b * d) < 0.01 * Math.abs(a * d - b * c) &&
  Math.abs(Math.hypot(a, b) / (Math.hypot(c, d) || 1) - 1) < 0.01

type Surroundings = {
  root: SvgNode
  look: Look
  /** From the drawing into the element's own box. */
  matrix: Matrix
  /** What is painted, in the drawing's units. */
  box: Box
}

/** The gradient that a paint names; nothing for one that elements cannot have. */
function gradientOf(paint: string, { root, look, matrix, box }: Surroundings): VectorGradient | undefined {
  const chain = gradientChain(root, idInUrl(paint) ?? '')
  const own = (name: string) => chain.map((gradient) => attributeOf(gradient, name)).find(Boolean)
  const [first] = chain
  const stops = readStops(chain, look)
  if (!first || !stops.length || (own('spreadMethod') ?? 'pad') !== 'pad') return undefined
  const isInUnits = own('gradientUnits') === 'userSpaceOnUse'
  const space = multiply(isInUnits ? matrix : intoBox(matrix, box), parseTransform(own('gradientTransform')))
  const place = (name: string, usual: string) => {
    const text = own(name) ?? usual
    const whole = isInUnits ? (/^(x|c?x|fx)/.test(name) ? box.width : box.height) : 1
    return text.trim().endsWith('%') ? (numberIn(text) / 100) * whole : numberIn(text)
  }
  if (first.tag === 'linearGradient') {
    return {
      type: 'linear',
      ...linearLine(space, place('x1', '0%'), place('y1', '0%'), place('x2', '100%'), place('y2', '0%')),
      stops,
    }
  }
  if (first.tag !== 'radialGradient' || !keepsCircles(space)) return undefined
  const centre = { x: place('cx', '50%'), y: place('cy', '50%') }
  const focus = { x: own('fx') ? place('fx', '') : centre.x, y: own('fy') ? place('fy', '') : centre.y }
  const [middle, light] = [applyMatrix(space, centre), applyMatrix(space, focus)]
  const r = place('r', '50%') * Math.hypot(space.a, space.b)
  return { type: 'radial', cx: middle.x, cy: middle.y, r, fx: light.x, fy: light.y, stops }
}

/** What fills or outlines a shape, `undefined` for nothing; "other" for what only a drawing can have. */
export function readPaint(
  paint: string | undefined,
  surroundings: Surroundings,
): { paint: Paint; alpha: number } | 'other' | undefined {
  const text = paint?.trim() ?? ''
  if (!text || /^(none|transparent)$/i.test(text)) return undefined
  if (!text.startsWith('url(')) {
    const { color, alpha } = plainColor(text, surroundings.look)
    return alpha > 0 ? { paint: color, alpha } : undefined
  }
  const gradient = gradientOf(text, surroundings)
  if (gradient) return { paint: gradient, alpha: 1 }
  if (elementWithId(surroundings.root, idInUrl(text) ?? '')) return 'other'
  // What is missing gives way to the colour that stands behind it.
  return readPaint(text.slice(text.indexOf(')') + 1), surroundings)
}
