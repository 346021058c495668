import { readColor } from '~/packages/core/brand/readColor'

const hexPair = (value: number) => Math.round(value).toString(16).padStart(2, '0')

/** The colour at an opacity in percent, which replaces an opacity of its own. Names of colours stay as they are. */
export function colorWithOpacity(color: string | undefined, opacity?: number): string {
  if (!color || color === 'transparent') return 'transparent'
  if (opacity === undefined || opacity >= 100) return color
  const alpha = opacity / 100
  if (/^(rgba|hsla)\(/i.test(color)) return color.replace(/[^,/]*\)$/, ` ${alpha})`)
  const plain = /^(rgb|hsl)\((.*)\)$/i.exec(color)
  if (plain) return `${plain[1]}a(${plain[2]}, ${alpha})`
  const hex = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(color)
  if (!hex) return color
  const [red, green, blue] = hex.slice(1).map((pair) => Number.parseInt(pair, 16))
  return `rgba(${red}, ${green}, ${blue}, ${alpha})`
}

export function splitRgbaColor(color: string): { hex: string; opacity: number } {
  if (color.startsWith('#')) return { hex: color, opacity: 100 }
  const parts = /^rgba\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)\s*(?:,\s*([\d.]+)\s*)?\)$/.exec(color)
  if (!parts) return { hex: '#000000', opacity: 25 }
  const [red, green, blue] = parts.slice(1, 4).map(Number)
  return {
    hex: `#${hexPair(red ?? 0)}${hexPair(green ?? 0)}${hexPair(blue ?? 0)}`,
    opacity: Math.round(Number(parts[4] ?? 1) * 100),
  }
}

/** An `rgb` colour in its parts; any other text stands for itself. */
export function parseCssColorToHexOpacity(color: string): { hex: string; opacity: number } {
  const parts = /^rgba?\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*(?:,\s*([\d.]+)\s*)?\)$/.exec(color)
  if (!parts) return { hex: color, opacity: 100 }
  const channels = parts.slice(1, 4).map((part) => hexPair(Number(part)))
  return { hex: `#${channels.join('')}`, opacity: Math.round(Number(parts[4] ?? 1) * 100) }
}

function channelsOf(color: string): number[] | undefined {
  const { hex, opacity } = parseCssColorToHexOpacity(color)
  const digits = /^#([0-9a-f]{6})([0-9a-f]{2})?$/i.exec(readColor(hex) ?? '')
  if (!digits) return undefined
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(digits[1]?.slice(at, at + 2) ?? '', 16))
  return [red ?? 0, green ?? 0, blue ?? 0, (Number.parseInt(digits[2] ?? 'ff', 16) / 255) * (opacity / 100)]
}

/** A colour on the way from one to another; the first where one of them is only a name. */
export function mixColors(from: string, to: string, share: number): string {
  const [one, other] = [channelsOf(from), channelsOf(to)]
  if (!one || !other) return from
  const [red = 0, green = 0, blue = 0, alpha = 1] = one.map((part, at) => part + ((other[at] ?? part) - part) * share)
  return `rgba(${Math.round(red)}, ${Math.round(green)}, ${Math.round(blue)}, ${Math.round(alpha * 1000) / 1000})`
}
