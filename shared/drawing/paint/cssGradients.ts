import type { Paint } from '~/shared/drawing/page/element'
import { type PlacedStop, readStops, splitArguments } from '~/shared/drawing/vectors/colors/cssStops'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { mixColors } from './colors'
import { shortNumber, type SvgPaint, vectorColorToCss, vectorGradientToSvg } from './vectorGradients'

export const isCssGradient = (paint: Paint | undefined): paint is string =>
  typeof paint === 'string' && /^\s*(repeating-)?(linear|radial|conic|diamond)-gradient\(/i.test(paint)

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

const drawings: Record<string, typeof linearToSvg> = { radial: radialToSvg, conic: conicToSvg, diamond: diamondToSvg }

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

/** Each quarter has a gradient of its own, from the middle outwards. */
function diamondToSvg(parts: string[], id: string, width: number, height: number): string {
  const stops = markupOf(readStops(parts))
  const [middleX, middleY] = [width / 2, height / 2]
  const quarters = [-1, 1].flatMap((x) => [-1, 1].map((y) => ({ x, y, name: `${id}-${x + 1}${y + 1}` })))
  const gradients = quarters.map(
    ({ x, y, name }) =>
      `<linearGradient id="${name}" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="${x / 2}" y2="${y / 2}" ` +
      `gradientTransform="matrix(${shortNumber(middleX)} 0 0 ${shortNumber(middleY)} ${shortNumber(middleX)} ${shortNumber(middleY)})">${stops}</linearGradient>`,
  )
  const boxes = quarters.map(
    ({ x, y, name }) =>
      `<rect x="${x < 0 ? 0 : shortNumber(middleX)}" y="${y < 0 ? 0 : shortNumber(middleY)}" ` +
      `width="${shortNumber(middleX)}" height="${shortNumber(middleY)}" fill="url(#${name})" shape-rendering="crispEdges"/>`,
  )
  return `${gradients.join('')}${patternOf(id, width, height, boxes)}`
}

const patternOf = (id: string, width: number, height: number, content: string[]) =>
  `<pattern id="${id}" patternUnits="userSpaceOnUse" width="${shortNumber(width)}" height="${shortNumber(height)}">${content.join('')}</pattern>`

/** Fine enough to look smooth. */
const wedges = 180

/** SVG knows no gradient around a point: narrow wedges stand in, each in its own colour. */
function conicToSvg(parts: string[], id: string, width: number, height: number): string {
  const [first = ''] = parts
  const from = /^from\s+(-?[\d.]+)deg/.exec(first)?.[1]
  const stops = readStops(from === undefined && !first.startsWith('at ') ? parts : parts.slice(1))
  const reach = Math.hypot(width, height) / 2
  const pointAt = (turn: number) => {
    const angle = turn * 2 * Math.PI + (Number(from ?? 0) * Math.PI) / 180
    return `${shortNumber(width / 2 + reach * Math.sin(angle))} ${shortNumber(height / 2 - reach * Math.cos(angle))}`
  }
  const content = Array.from({ length: wedges }, (_, at) => {
    const middle = (at + 0.5) / wedges
    const next = stops.findIndex(({ offset }) => offset >= middle)
    const [before, after] = next < 0 ? [stops.at(-1), stops.at(-1)] : [stops[next - 1] ?? stops[next], stops[next]]
    const range = (after?.offset ?? 0) - (before?.offset ?? 0)
    const share = range > 0 ? (middle - (before?.offset ?? 0)) / range : 0
    const color = escapeMarkup(mixColors(before?.color ?? '', after?.color ?? '', share))
    // A little into the next one, so that nothing shines through between them.
    const end = pointAt(Math.min(1, (at + 1.5) / wedges))
    return `<path d="M${shortNumber(width / 2)} ${shortNumber(height / 2)}L${pointAt(at / wedges)}L${end}z" fill="${color}"/>`
  })
  return patternOf(id, width, height, content)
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
  const [, type = ''] = /(radial|conic|diamond)-/i.exec(paint) ?? []
  const draw = drawings[type.toLowerCase()] ?? linearToSvg
  return { defs: draw(parts, id, width, height), fill: `url(#${id})` }
}

/** Any paint as a CSS background of a box: a gradient of the element's own space keeps its line, its circle and its cover. */
export function paintToCss(paint: Paint | undefined, { width = 0, height = 0 } = {}): string | undefined {
  // From corner to corner where a style sheet has to say it.
  if (typeof paint !== 'object') return paint?.replace(/^\s*diamond-gradient\(/, 'linear-gradient(45deg, ')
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
