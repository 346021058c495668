/** Black or white, whichever can be read better on a fill that somebody chose. */
export function contrastTextColor(fill: string): '#000000' | '#FFFFFF' {
  const linear = (start: number) => {
    const part = Number.parseInt(fill.slice(start, start + 2), 16) / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  }
  return 0.2126 * linear(1) + 0.7152 * linear(3) + 0.0722 * linear(5) > 0.179 ? '#000000' : '#FFFFFF'
}
