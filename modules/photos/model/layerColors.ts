import type { Rgb } from './photoLayer'

export const hexOf = (color: Rgb | null): string | null =>
  color && `#${color.map((part) => Math.round(part).toString(16).padStart(2, '0')).join('')}`

/** "#1f3f6e" or "#fff" as numbers, with an opacity. */
export function rgbaOf(hex = '#000000', opacity = 1): string {
  const digits = hex.replace('#', '')
  const long = digits.length < 6 ? digits.replace(/./g, '$&$&') : digits
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(long.slice(at, at + 2), 16) || 0)
  return `rgba(${red}, ${green}, ${blue}, ${opacity})`
}
