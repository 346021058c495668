import type { Paint } from '~/modules/create/services/page/element'
import { type PlacedStop, readStops, splitArguments } from '~/modules/vectors/services/colors/cssStops'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { shortNumber, type SvgPaint, vectorColorToCss, vectorGradientToSvg } from './vectorGradients'

export const isCssGradient = (paint: Paint | undefined): paint is string =>
  typeof paint === 'string' && /^\s*(repeating-)?(linear|radial|conic)-gradient\(/i.test(paint)

export const isGradient = (paint: Paint | undefined): boolean => typeof paint === 'object' || isCssGradient(paint)

const sideAngles: Record<string, number> = { top: 0, right: 90, bottom: 180, left: 270 }

/** Degrees, clockwise from upwards, as CSS counts them. Towards a corner the other two corners share one colour. */
function angleOf(direction: string, width: number, height: number): number | undefined {
  const degrees = /^(-?[\d.]+)deg$/.exec(direction)
  if (degrees) return Number(degrees[1])
  const sides = /^to\s+(\w+)(?:\s+(\w+))?$/.exec(direction)
  if (!sides) return undefined
  if (!sides[2]) return sideAngles[sides[1] ?? ''] ?? 180
  const slope = (Math.atan2(height, width) * 180) / Math.PI
  const isUp = direction.includes('top')
  const toRight = isUp ? slope : 180 - slope
  return direction.includes('right') ? toRight : 360 - toRight
}

const markupOf = (stops: PlacedStop[]) =>
  stops
    .map(({ color, offset }) => `<stop offset="${shortNumber(offset)}" stop-color="${escapeMarkup(color)}"/>`)
    .join('')

function linearToSvg(parts: string[], id: string, width: number, height: number): string {
  const angle = angleOf(parts[0] ?? '', width, height)
  const stops = readStops(parts.slice(angle === undefined ? 0 : 1))
  const radians = ((angle ?? 180) * Math.PI) / 180
  const [sine, cosine] = [Math.sin(radians), Math.cos(radians)]
  const half = (Math.abs(width * sine) + Math.abs(height * cosine)) / 2
  const points = {
    x1: width / 2 - half * sine,
    y1: height / 2 + half * cosine,
    x2: width / 2 + half * sine,
    y2: height / 2 - half * cosine,
  }
  const place = Object.entries(points)
    .map(([name, value]) => `${name}="${shortNumber(value)}"`)
    .join(' ')
  return `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" ${place}>${markupOf(stops)}</linearGradient>`
}

function radialToSvg(parts: string[], id: string, width: number, height: number): string {
  const first = parts[0] ?? ''
  const hasShape = /circle|ellipse|\bat\b|closest|farthest/.test(first)
  const stops = readStops(parts.slice(hasShape ? 1 : 0))
  const at = /at\s+(-?[\d.]+)%\s+(-?[\d.]+)%/.exec(first)
  const centre = { x: ((at ? Number(at[1]) : 50) / 100) * width, y: ((at ? Number(at[2]) : 50) / 100) * height }
  const reach = { x: Math.max(centre.x, width - centre.x), y: Math.max(centre.y, height - centre.y) }
  const radii = first.includes('circle')
    ? { x: Math.hypot(reach.x, reach.y), y: Math.hypot(reach.x, reach.y) }
    : { x: reach.x * Math.SQRT2, y: reach.y * Math.SQRT2 }
  const transform = `translate(${shortNumber(centre.x)} ${shortNumber(centre.y)}) scale(${shortNumber(radii.x)} ${shortNumber(radii.y)})`
  return `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="1" gradientTransform="${transform}">${markupOf(stops)}</radialGradient>`
}

/** A gradient as SVG takes it, drawn over a box of that size; nothing for plain colours. */
export function gradientToSvg(
  paint: Paint | undefined,
  elementId: string,
  width: number,
  height: number,
): SvgPaint | undefined {
  if (!isGradient(paint)) return undefined
  const id = escapeMarkup(elementId)
  if (typeof paint === 'object') return vectorGradientToSvg(paint, id)
  if (!isCssGradient(paint)) return undefined
  const parts = splitArguments(paint.slice(paint.indexOf('(') + 1, paint.lastIndexOf(')')))
  const draw = /radial|conic/i.test(paint) ? radialToSvg : linearToSvg
  return { defs: draw(parts, id, width, height), fill: `url(#${id})` }
}

/** Any paint as a CSS background of a box: a gradient of the element's own space keeps its line, its circle and its cover. */
export function paintToCss(paint: Paint | undefined, { width = 0, height = 0 } = {}): string | undefined {
  if (typeof paint !== 'object') return paint
  const stopsAt = (place: (offset: number) => string) =>
    paint.stops.map(({ offset, color }) => `${vectorColorToCss(color)} ${place(offset)}`).join(', ')
  if (paint.type === 'radial') {
    const { cx, cy, r } = paint
    const at = `circle at ${shortNumber(cx)}px ${shortNumber(cy)}px`
    return `radial-gradient(${at}, ${stopsAt((offset) => `${shortNumber(offset * r)}px`)})`
  }
  const { x1, y1, x2, y2 } = paint
  const length = Math.hypot(x2 - x1, y2 - y1) || 1
  const [across, down] = [(x2 - x1) / length, (y2 - y1) / length]
  // The line of CSS leads through the middle, as far as the corners reach.
  const reach = Math.abs(width * across) + Math.abs(height * down) || length
  const start = (x1 - width / 2) * across + (y1 - height / 2) * down + reach / 2
  const angle = (Math.atan2(x2 - x1, y1 - y2) * 180) / Math.PI
  const place = (offset: number) => `${shortNumber(((start + offset * length) / reach) * 100)}%`
  return `linear-gradient(${shortNumber(angle)}deg, ${stopsAt(place)})`
}
