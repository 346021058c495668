import { splitRgbaColor } from '~/shared/drawing/paint/colors'
import { readColor } from '~/packages/core/brand/readColor'

export type AlphaColor = { /** With six digits. */ color: string; /** In percent. */ opacity: number }

/** A plain colour of CSS in its parts; whatever else there is counts as black. */
export function readAlphaColor(paint: unknown): AlphaColor {
  const text = typeof paint === 'string' ? paint.trim() : ''
  if (text === 'transparent') return { color: '#000000', opacity: 0 }
  if (/^rgba\(/i.test(text)) {
    const { hex, opacity } = splitRgbaColor(text.toLowerCase())
    return { color: hex, opacity }
  }
  const color = readColor(text) ?? '#000000'
  return { color: color.slice(0, 7), opacity: Math.round(Number.parseInt(color.slice(7) || 'ff', 16) / 2.55) }
}

export function writeAlphaColor({ color, opacity }: AlphaColor): string {
  const share = Math.min(100, Math.max(0, opacity))
  if (share === 100) return color
  return (
    color +
    Math.round(share * 2.55)
      .toString(16)
      .padStart(2, '0')
  )
}
