import type { GradientStop, VectorColor, VectorGradient } from '~/shared/drawing/page/gradient'
import { colorValueToRgb } from '~/shared/drawing/vectors/colors/colorText'
import type { ColorValue } from '~/shared/drawing/vectors/colors/colorValue'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

export type SvgPaint = { defs: string; fill: string }

export const shortNumber = (value: number): string => String(Number(Number(value).toFixed(4)))

/** Inks of an element are fractions, those of files are percent. */
const asFileColor = (color: VectorColor): ColorValue =>
  color.type === 'cmyk'
    ? { type: 'cmyk', c: color.c * 100, m: color.m * 100, y: color.y * 100, k: color.k * 100 }
    : color

export function vectorColorToCss(color: VectorColor): string {
  const { r, g, b, a = 1 } = colorValueToRgb(asFileColor(color))
  return a < 1 ? `rgba(${r},${g},${b},${shortNumber(a)})` : `rgb(${r},${g},${b})`
}

const stopMarkup = ({ offset, color }: GradientStop): string =>
  `<stop offset="${shortNumber(offset)}" stop-color="${escapeMarkup(vectorColorToCss(color))}"/>`

const attributes = (values: Record<string, number | undefined>) =>
  Object.entries(values)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${shortNumber(value ?? 0)}"`)
    .join('')

/** A gradient in the element's own space as an SVG definition and the paint that refers to it. */
export function vectorGradientToSvg(gradient: VectorGradient, id: string): SvgPaint | undefined {
  if ((gradient.type !== 'linear' && gradient.type !== 'radial') || !gradient.stops?.length) return undefined
  const stops = gradient.stops.map((stop) => stopMarkup(stop)).join('')
  const { type } = gradient
  const place =
    type === 'linear'
      ? attributes({ x1: gradient.x1, y1: gradient.y1, x2: gradient.x2, y2: gradient.y2 })
      : attributes({ cx: gradient.cx, cy: gradient.cy, r: gradient.r, fx: gradient.fx, fy: gradient.fy })
  const name = `${type}Gradient`
  return { defs: `<${name} id="${id}" gradientUnits="userSpaceOnUse"${place}>${stops}</${name}>`, fill: `url(#${id})` }
}

/** A radial gradient whose coordinates are fractions of the box it fills. */
export function radialGradientToSvg(gradient: VectorGradient, key: string): SvgPaint | undefined {
  if (gradient.type !== 'radial' || !gradient.stops?.length) return undefined
  const id = `grad-${key}`
  const place = attributes({ cx: gradient.cx, cy: gradient.cy, r: gradient.r, fx: gradient.fx, fy: gradient.fy })
  const stops = gradient.stops.map((stop) => stopMarkup(stop)).join('')
  return {
    defs: `<radialGradient id="${id}" gradientUnits="objectBoundingBox"${place}>${stops}</radialGradient>`,
    fill: `url(#${id})`,
  }
}
