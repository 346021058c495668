/** The dark text of the light theme: the ground is given, so the theme in use has no say. */
export const darkText = 'hsl(222 40% 12%)'

/** Text colour for a ground that somebody chose, written as "#33483F". */
export function readableTextColor(background?: string | null): string {
  const digits = /^#?([\da-f]{6})$/i.exec(background?.trim() ?? '')?.[1]
  if (!digits) return darkText
  const linear = (start: number) => {
    const part = Number.parseInt(digits.slice(start, start + 2), 16) / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  }
  const luminance = 0.2126 * linear(0) + 0.7152 * linear(2) + 0.0722 * linear(4)
  return luminance > 0.35 ? darkText : '#ffffff'
}
