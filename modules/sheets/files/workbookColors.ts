/** As files name colours: by value, or by the place in their theme, lighter or darker. */
export type WorkbookColor = { rgb?: string; theme?: number; tint?: number }

/** White, black, light and dark ground, then the six accents: the order in which files count them. */
const officeTheme = ['FFFFFF', '000000', 'E7E6E6', '44546A', '4472C4', 'ED7D31', 'A5A5A5', 'FFC000', '5B9BD5', '70AD47']

/** Nearer to white above 0, nearer to black below. */
function tinted(hex: string, tint: number): string {
  const channels = [0, 2, 4].map((at) => Number.parseInt(hex.slice(at, at + 2), 16))
  const moved = channels.map((value) => Math.round(tint < 0 ? value * (1 + tint) : value + (255 - value) * tint))
  return moved.map((value) => Math.min(255, Math.max(0, value)).toString(16).padStart(2, '0')).join('')
}

const isUsual = (hex: string) => /^(000000|ffffff)$/i.test(hex)

/** A colour of a file; nothing for black and white, which are as usual. `theme` are the colours of the file itself. */
export function workbookColorToHex(color: WorkbookColor | undefined, theme = officeTheme): string | undefined {
  const { rgb = '', theme: place, tint = 0 } = color ?? {}
  if (/^[\dA-F]{8}$/i.test(rgb)) return isUsual(rgb.slice(2)) ? undefined : `#${rgb.slice(2).toUpperCase()}`
  if (/^[\dA-F]{6}$/i.test(rgb)) return `#${rgb.toUpperCase()}`
  const base = place !== undefined && place < 10 ? theme[place] : undefined
  const found = base && (tint === 0 ? base : tinted(base, tint))
  return found && !isUsual(found) ? `#${found.toUpperCase()}` : undefined
}

/** Files write the two grounds and the two inks of their theme in another order than they count them. */
export const countedTheme = ([ink, ground, darkInk, lightGround, ...accents]: string[]): string[] =>
  [ground, ink, lightGround, darkInk, ...accents].map((color) => color ?? '000000')
