/** Colours are kept as "#33483f", or "#33483f80" where they let something through. */

export type Hsv = {
  /** 0 to 360 */
  hue: number
  /** 0 to 1, as the next two */
  saturation: number
  brightness: number
  opacity: number
}

const hex = (part: number) => Math.round(part).toString(16).padStart(2, '0')

export function hsvOf(color: string): Hsv {
  const [red = 0, green = 0, blue = 0, opacity = 1] = [1, 3, 5, 7]
    .map((start) => color.slice(start, start + 2))
    .filter(Boolean)
    .map((digits) => Number.parseInt(digits, 16) / 255)
  const brightness = Math.max(red, green, blue)
  const range = brightness - Math.min(red, green, blue)
  const sixth = {
    [red]: ((green - blue) / range + 6) % 6,
    [green]: (blue - red) / range + 2,
    [blue]: (red - green) / range + 4,
  }[brightness]
  return {
    hue: range === 0 || sixth === undefined ? 0 : sixth * 60,
    saturation: brightness === 0 ? 0 : range / brightness,
    brightness,
    opacity,
  }
}

export function colorOf({ hue, saturation, brightness, opacity }: Hsv): string {
  const part = (shift: number) => {
    const place = (shift + hue / 60) % 6
    return 255 * brightness * (1 - saturation * Math.max(0, Math.min(place, 4 - place, 1)))
  }
  return `#${[part(5), part(3), part(1), ...(opacity < 1 ? [opacity * 255] : [])].map(hex).join('')}`
}

export const colorFormats = ['hex', 'rgb', 'hsl'] as const
export type ColorFormat = (typeof colorFormats)[number]

/** A colour with six digits as people write it. */
export function writeColor(color: string, format: ColorFormat): string {
  if (format === 'hex') return color.toUpperCase()
  if (format === 'rgb') {
    const parts = [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16) || 0)
    return `rgb(${parts.join(', ')})`
  }
  const { hue, saturation, brightness } = hsvOf(color)
  const lightness = brightness * (1 - saturation / 2)
  const reach = Math.min(lightness, 1 - lightness)
  const percent = (part: number) => `${Math.round(part * 100)}%`
  return `hsl(${Math.round(hue)}, ${percent(reach > 0 ? (brightness - lightness) / reach : 0)}, ${percent(lightness)})`
}
