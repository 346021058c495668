import type { CSSProperties } from 'react'
import type { Adjustments, Curves, HueSaturation, ImageFilters, Vignette } from '~/shared/drawing/page/pictureFields'

type FilterStyle = { filter?: string }

const styleOf = (parts: (string | false | undefined)[]): FilterStyle => {
  const filter = parts.filter(Boolean).join(' ')
  return filter ? { filter } : {}
}

/** The brightness and contrast that come nearest to a curve, judged by its ends and its middle. */
export function curvesToCssFilter(curves: Curves | undefined): FilterStyle {
  const points = curves?.points ?? []
  const [first, last] = [points[0], points.at(-1)]
  if (!curves?.enabled || points.length < 2 || !first || !last) return {}
  const middle = points.find(({ input }) => input >= 127 && input <= 128)?.output ?? 127
  const contrast = (middle - first.output + (last.output - middle)) / 255
  const brightness = (middle - 127) / 255
  return styleOf([brightness !== 0 && `brightness(${1 + brightness})`, contrast !== 1 && `contrast(${contrast})`])
}

export function hueSaturationToCssFilter(adjustment: HueSaturation | undefined): FilterStyle {
  if (!adjustment?.enabled) return {}
  const { hue = 0, saturation = 0, lightness = 0, colorize, colorizeHue, colorizeSaturation = 0 } = adjustment
  const isColorized = colorize && colorizeHue !== undefined
  return styleOf([
    isColorized && 'grayscale(1)',
    hue !== 0 && `hue-rotate(${hue}deg)`,
    saturation !== 0 && `saturate(${1 + saturation / 100})`,
    lightness !== 0 && `brightness(${1 + lightness / 100})`,
    isColorized && `hue-rotate(${colorizeHue}deg)`,
    isColorized && colorizeSaturation !== 0 && `saturate(${colorizeSaturation / 100})`,
  ])
}

function imageFiltersToCss(filters: ImageFilters | undefined): FilterStyle {
  if (!filters?.enabled) return {}
  const percent = (name: string, value: number | undefined, neutral: number) =>
    value !== undefined && value !== neutral && `${name}(${value}%)`
  return styleOf([
    !!filters.blur && `blur(${filters.blur}px)`,
    percent('brightness', filters.brightness, 100),
    percent('contrast', filters.contrast, 100),
    percent('saturate', filters.saturate, 100),
    percent('grayscale', filters.grayscale, 0),
    percent('invert', filters.invert, 0),
    percent('sepia', filters.sepia, 0),
    !!filters.hueRotate && `hue-rotate(${filters.hueRotate}deg)`,
    percent('opacity', filters.opacity, 100),
  ])
}

/** All that is set on a picture's colours, as one CSS filter. */
export function adjustmentStyle(filters: ImageFilters | undefined, adjustments: Adjustments | undefined): FilterStyle {
  return styleOf([
    imageFiltersToCss(filters).filter,
    curvesToCssFilter(adjustments?.curves).filter,
    hueSaturationToCssFilter(adjustments?.hueSaturation).filter,
  ])
}

/** Darkens a picture towards its corners. */
export function vignetteOverlayStyle(vignette: Vignette | undefined): CSSProperties | undefined {
  if (!vignette?.enabled) return undefined
  const { size, feather, color, opacity } = vignette
  const outer = 100 - size * (1 - feather / 100)
  const alpha = Math.round(opacity * 2.55)
    .toString(16)
    .padStart(2, '0')
  return {
    position: 'absolute',
    inset: 0,
    pointerEvents: 'none',
    background: `radial-gradient(ellipse at center, transparent ${100 - size}%, ${color}${alpha} ${outer}%, ${color}${alpha} 100%)`,
  }
}
