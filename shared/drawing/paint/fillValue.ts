import { readColor } from '~/packages/core/brand/readColor'
import type { Paint } from '~/shared/drawing/page/element'
import { readStops, splitArguments } from '~/shared/drawing/vectors/colors/cssStops'
import { colorWithOpacity } from './colors'
import { isCssGradient } from './cssGradients'
import { cssUrl } from './cssUrl'
import { vectorColorToCss } from './vectorGradients'

export type GradientType = 'linear' | 'radial' | 'conic' | 'diamond'
export type FillType = 'solid' | GradientType

export type FillStop = {
  color: string
  /** Percent. */
  opacity: number
  /** Percent. */
  position: number
}

export type FillValue = {
  type: FillType | 'image' | 'logo' | 'pattern'
  color?: string
  stops?: FillStop[]
  /** Degrees. */
  angle?: number
  imageSrc?: string
  patternSrc?: string
}

const usualColor = '#3b82f6'

const stopsCss = (stops: FillStop[] = []) =>
  stops
    .toSorted((one, other) => one.position - other.position)
    .map(({ color, opacity, position }) => `${colorWithOpacity(color, opacity)} ${position}%`)
    .join(', ')

/** A fill as the background of a box. CSS has no diamonds: there it runs from corner to corner. */
export function fillToCss({ type, color, stops, angle = 0, imageSrc, patternSrc }: FillValue): string {
  switch (type) {
    case 'solid':
      return color || usualColor
    case 'linear':
      return `linear-gradient(${angle || 90}deg, ${stopsCss(stops)})`
    case 'radial':
      return `radial-gradient(circle, ${stopsCss(stops)})`
    case 'conic':
      return `conic-gradient(from ${angle}deg, ${stopsCss(stops)})`
    case 'diamond':
      return `linear-gradient(${angle || 45}deg, ${stopsCss(stops)})`
    case 'image':
    case 'logo':
      return imageSrc ? cssUrl(imageSrc) : 'transparent'
    case 'pattern':
      return patternSrc ? cssUrl(patternSrc) : 'transparent'
    default:
      return usualColor
  }
}

/** The same as elements keep it, whose drawing knows diamonds too. */
export const fillToPaint = (fill: FillValue): string =>
  fill.type === 'diamond'
    ? `diamond-gradient(${stopsCss(fill.stops)})`
    : // Upwards is an angle, too.
      fill.type === 'linear'
      ? `linear-gradient(${Math.round(fill.angle ?? 90)}deg, ${stopsCss(fill.stops)})`
      : fillToCss(fill)

/** What an element, or a box of a style sheet, is filled with. */
export function readFill(paint: Paint | undefined): FillValue & { type: FillType } {
  if (typeof paint === 'object') {
    const stops = paint.stops.map(({ offset, color }) => {
      return { color: vectorColorToCss(color), opacity: 100, position: Math.round(offset * 1000) / 10 }
    })
    if (paint.type === 'radial') return { type: 'radial', stops, angle: 0 }
    const { x1, y1, x2, y2 } = paint
    return { type: 'linear', stops, angle: Math.round((Math.atan2(x2 - x1, y1 - y2) * 180) / Math.PI) }
  }
  const text = paint ?? ''
  if (!isCssGradient(text)) return { type: 'solid', color: text }
  const type = (/(linear|radial|conic|diamond)-/i.exec(text)?.[1]?.toLowerCase() ?? 'linear') as GradientType
  const parts = splitArguments(text.slice(text.indexOf('(') + 1, text.lastIndexOf(')')))
  const [first = ''] = parts
  const hasPlace = /^(-?[\d.]+(deg|turn)$|to |from |at |circle|ellipse|closest|farthest)/.test(first)
  const degrees = Number(/(-?[\d.]+)deg/.exec(hasPlace ? first : '')?.[1] ?? (type === 'linear' ? 180 : 0))
  const stops = readStops(hasPlace ? parts.slice(1) : parts).map(({ color, offset }) => ({
    color,
    opacity: 100,
    position: Math.round(offset * 1000) / 10,
  }))
  return { type, angle: degrees, stops }
}

/** The same fill of another type: a colour runs out to white, white to a soft blue, and a gradient leaves its first colour. */
export function withFillType(fill: FillValue, type: FillType): FillValue {
  const { stops = [], angle } = fill
  if (type === 'solid') return { type, color: stops[0]?.color ?? fill.color }
  if (stops.length > 1) return { type, stops, angle }
  const from = fill.color && fill.color !== 'transparent' ? fill.color : '#3d4657'
  const to = readColor(from)?.slice(0, 7) === '#ffffff' ? '#c3cee0' : '#ffffff'
  const ends = [from, to].map((color, at) => ({ color, opacity: 100, position: at * 100 }))
  return { type, stops: ends, angle: type === 'linear' ? 180 : 0 }
}
