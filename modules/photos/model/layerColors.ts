import type { Rgb } from './photoLayer'

export const hexOf = (color: Rgb | null): string | null =>
  color && `#${color.map((part) => Math.round(part).toString(16).padStart(2, '0')).join('')}`

/** "#1f3f6e" as numbers from 0 to 255. */
export function rgbOf(hex: string): Rgb {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) || 0)
  return [red, green, blue]
}

/** "#1f3f6e" or "#fff" as numbers, with an opacity. */
export function rgbaOf(hex = '#000000', opacity = 1): string {
  const digits = hex.replace('#', '')
  const long = digits.length < 6 ? digits.replace(/./g, '$&$&') : digits
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(long.slice(at, at + 2), 16) || 0)
  return `rgba(${red}, ${green}, ${blue}, ${opacity})`
}
