/*
 * Turns the paints of a drawing into CSS colours and gathers the look of a shape from its own
 * attributes and those around it. One decision, colorOf, serves all readers: the sanitizing pair
 * trims the text first, compares it without regard to case and checks the result, while
 * svgColorToCss hands it over as written. resolveShapeStyle walks outwards through the ancestors
 * and then passes what it found to svgColorToCss.
 */
import { ancestorsOf, attributeOf, numberIn, type SvgNode } from './svgNode'

const fewNames: Record<string, string> = {
  black: '#000000',
  white: '#ffffff',
  red: '#ff0000',
  green: '#008000',
  blue: '#0000ff',
  yellow: '#ffff00',
  orange: '#ffa500',
  purple: '#800080',
  gray: '#808080',
  grey: '#808080',
  pink: '#ffc0cb',
  brown: '#a52a2a',
  cyan: '#00ffff',
  magenta: '#ff00ff',
  lime: '#00ff00',
  navy: '#000080',
}
const moreNames = { ...fewNames, teal: '#008080', maroon: '#800000', olive: '#808000', silver: '#c0c0c0' }

/** A paint as CSS takes it; the other colour for what is none, such as the address of a gradient. */
function colorOf<Other>(paint: string | undefined, plain: string, names: Record<string, string>, other: Other) {
  // A missing or empty paint counts as transparent and does not lead to the other colour.
  if (!paint || plain === 'none' || plain === 'transparent') return 'transparent'
  if (plain.startsWith('url(')) return other
  // The prefix is compared in small letters, so "RGB(1,2,3)" passes if the caller has lowered
  // `plain`; the result keeps the spelling of `paint`.
  return /^(#|rgb|hsl)/.test(plain) ? paint : (names[plain.toLowerCase()] ?? other)
}

function safeColor(paint: string | undefined, names: Record<string, string>, other: string): string {
  const color = colorOf(paint?.trim(), paint?.trim().toLowerCase() ?? '', names, other)
  // The prefix test looks at the beginning alone, so "#fff;x" gets this far. One forbidden
  // character replaces the whole colour, since cutting it out could leave a different one.
  return /[<>"';{}\\]/.test(color) ? other : color
}

export const sanitizeSvgColor = (paint: string | undefined, other = '#000000'): string =>
  safeColor(paint, fewNames, other)

export const sanitizeSvgColorExtended = (paint: string | undefined, other = '#000000'): string =>
  safeColor(paint, moreNames, other)

/** The same for a paint exactly as it is written; without another colour nothing for what cannot be read. */
export function svgColorToCss(paint: string | undefined): string
export function svgColorToCss<Other>(paint: string | undefined, other: Other): string | Other
export function svgColorToCss(paint: string | undefined, ...others: unknown[]) {
  // The count of arguments tells an explicit undefined from a missing one: "url(#a)" alone gives
  // #000000, with undefined as second argument it gives undefined.
  return colorOf(paint, paint ?? '', moreNames, others.length ? others[0] : '#000000')
}

export type ShapeStyle = { fill: string; stroke?: string; strokeWidth: number; opacity: number }

const isOpen = (value: string | undefined) => !value || value === 'inherit'

/** The look of a shape with what the elements around it hand down. */
export function resolveShapeStyle(shape: SvgNode): ShapeStyle {
  const own = (name: string) => attributeOf(shape, name)
  let [fill, stroke, width] = [own('fill'), own('stroke'), own('stroke-width')]
  let opacity = numberIn(own('opacity'), 1)
  // The nearest element that gives a value wins, because a value once set is no longer open.
  // Opacity is not replaced but multiplied: 0.5 within a group of 0.5 gives 0.25.
  for (const around of ancestorsOf(shape)) {
    if (isOpen(fill)) fill = attributeOf(around, 'fill') ?? fill
    if (isOpen(stroke)) stroke = attributeOf(around, 'stroke') ?? stroke
    if (isOpen(width)) width = attributeOf(around, 'stroke-width') ?? width
    opacity *= numberIn(attributeOf(around, 'opacity'), 1)
  }
  // The explicit undefined for the stroke leaves out an outline whose paint is no plain colour,
  // where a fill would become black.
  return {
    fill: svgColorToCss(fill),
    stroke: stroke && stroke !== 'none' ? svgColorToCss(stroke, undefined) : undefined,
    strokeWidth: numberIn(width),
    opacity: Math.min(1, Math.max(0, opacity)),
  }
}
