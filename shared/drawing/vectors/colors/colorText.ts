/*
 * Turns colours and gradients into CSS text and CSS text back into values. Writing passes through
 * colorValueToRgb, so inks come out as the profile chosen at that moment shows them, and text
 * written earlier keeps its old colours. Reading a gradient splits its arguments, places the stops
 * and reads the colour of each.
 */
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { cmykToRgb } from './colorProfiles'
import type { ColorStop, ColorValue, GradientValue, RgbColor } from './colorValue'
import { readStops, splitArguments } from './cssStops'

/** Any colour as the screen shows it. */
export function colorValueToRgb(color: ColorValue): RgbColor {
  if (color.type === 'cmyk') return cmykToRgb(color)
  if (color.type === 'rgb') return color
  // Only grey is still expected here, and 0.5 becomes 128. Anything else turns black.
  const part = color.type === 'gray' ? Math.round(color.gray * 255) : 0
  return { type: 'rgb', r: part, g: part, b: part }
}

/**
 * The padding keeps small parts at two digits: 5 gives "05", without which the hex colour would be
 * too short.
 */
const hexPair = (part: number) => Math.round(part).toString(16).padStart(2, '0')

/**
 * Transparency is dropped here, so a half covering red gives "#ff0000" like a full one. Whoever
 * needs it takes stopColorToCss.
 */
export function colorValueToHex(color: ColorValue | undefined): string | undefined {
  if (!color) return undefined
  const { r, g, b } = colorValueToRgb(color)
  return `#${hexPair(r)}${hexPair(g)}${hexPair(b)}`
}

/** The colour of a stop, or of anything else that holds one. */
export function stopColorToCss({ color }: { color: ColorValue }): string {
  const { r, g, b, a = 1 } = colorValueToRgb(color)
  return a < 1 ? `rgba(${r}, ${g}, ${b}, ${a})` : `rgb(${r}, ${g}, ${b})`
}

export function gradientToCss(gradient: GradientValue): string {
  const stops = gradient.stops.map((stop) => `${stopColorToCss(stop)} ${Math.round(stop.offset * 100)}%`).join(', ')
  if (gradient.type === 'radial') return `radial-gradient(circle, ${stops})`
  const { x1, y1, x2, y2, angle = NaN } = gradient
  // A written angle wins; a missing one is NaN and gives way to the direction of the line. atan2
  // counts from the x axis but CSS from the top, hence the 90: a line from (0, 0) to (1, 0) gives
  // 0 + 90, from left to right.
  const degrees = Number.isFinite(angle) ? angle : (Math.atan2(y2 - y1, x2 - x1) * 180) / Math.PI + 90
  return `linear-gradient(${degrees.toFixed(1)}deg, ${stops})`
}

/** The declarations that paint the letters of a text. */
export function fillToTextCss(fill: ColorValue | GradientValue | null | undefined): string[] {
  if (!fill) return []
  if (fill.type !== 'linear' && fill.type !== 'radial') return [`color:${stopColorToCss({ color: fill })}`]
  // The gradient is painted behind the text and cut to its letters, which must be transparent
  // themselves or they would hide it.
  return [
    `background:${gradientToCss(fill)}`,
    '-webkit-background-clip:text',
    'background-clip:text',
    '-webkit-text-fill-color:transparent',
    'color:transparent',
  ]
}

/** Reads "#abc", "#aabbccdd", "rgb(1, 2, 3)" and "rgba(1 2 3 / 50%)". */
function readColor(text: string): RgbColor | undefined {
  const digits = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i.exec(text.trim())?.[1]
  if (digits) {
    // Short forms double each digit first, so "#abc" is read as "aabbcc".
    const pairs = (digits.length < 6 ? digits.replace(/./g, '$&$&') : digits).match(/../g) ?? []
    // Without a fourth pair the cover stays at 255 and is left out of the result; "80" gives 128 /
    // 255, about 0.5.
    const [r = 0, g = 0, b = 0, a = 255] = pairs.map((pair) => Number.parseInt(pair, 16))
    return { type: 'rgb', r, g, b, ...(a < 255 && { a: a / 255 }) }
  }
  const parts = /^rgba?\(([^)]+)\)$/i.exec(text.trim())?.[1]?.split(/[\s,/]+/) ?? []
  // Light in percent is a share of 255, a cover one of 1.
  const whole = (place: number) => (place < 3 ? 255 : 1)
  // The place decides what a percentage means: "50%" is 127.5 as the first part and 0.5 as the
  // fourth.
  const [r, g, b, a = 1] = parts.map((part, place) =>
    part.endsWith('%') ? (Number.parseFloat(part) / 100) * whole(place) : Number(part),
  )
  // One NaN makes the whole sum NaN, so a single unreadable part rejects the text.
  if (r === undefined || g === undefined || b === undefined || Number.isNaN(r + g + b + a)) return undefined
  return { type: 'rgb', r, g, b, ...(a < 1 && { a }) }
}

/**
 * Text that readColor can't read gets a second try in the form that parseCssColor gives it. What
 * fails there too becomes opaque black, so callers get a colour in any case.
 */
export const cssColorToValue = (text: string): RgbColor =>
  readColor(text) ?? readColor(parseCssColor(text) ?? '') ?? { type: 'rgb', r: 0, g: 0, b: 0 }

/** A CSS gradient whose line lies in a box of one by one; null for anything else. */
export function cssGradientToGradient(css: string): GradientValue | null {
  const text = css.trim()
  const kind = /^(linear|radial)-gradient\(/.exec(text)?.[1]
  if (!kind) return null
  const parts = splitArguments(text.slice(text.indexOf('(') + 1, text.lastIndexOf(')')))
  // Tells a first stop from a direction or shape, which must not be read as a stop. "90deg" fails
  // the first pattern, while "circle" looks like a colour name and needs the second one.
  const isColor = (part = '') => /^(#|rgb|hsl|[a-z]+(\s+[\d.]+%)?$)/i.test(part) && !/^(to|circle|ellipse)\b/.test(part)
  const stops: ColorStop[] = readStops(isColor(parts[0]) ? parts : parts.slice(1)).map(({ color, offset }) => ({
    offset,
    color: cssColorToValue(color),
  }))
  if (kind === 'radial') return { type: 'radial', cx: 0.5, cy: 0.5, r: 0.5, stops }
  const angle = Number(/(-?[\d.]+)deg/.exec(text)?.[1] ?? 180)
  const [across, down] = [Math.sin((angle * Math.PI) / 180) / 2, Math.cos((angle * Math.PI) / 180) / 2]
  return { type: 'linear', x1: 0.5 - across, y1: 0.5 - down, x2: 0.5 + across, y2: 0.5 + down, angle, stops }
}
