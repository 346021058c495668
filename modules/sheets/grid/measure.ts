import { fontStack } from '~/packages/core/documents/webFonts'
import type { CellFormat, TextStyle } from '~/modules/sheets/model/sheet'

export const usualSize = 13
export const usualFont = 'Golos Text'

export const fontOf = ({ italic, bold, fontSize = usualSize, fontFamily = usualFont }: TextStyle = {}): string =>
  `${italic ? 'italic ' : ''}${bold ? '700 ' : ''}${fontSize}px ${fontStack([fontFamily])}`

let pencil: CanvasRenderingContext2D | null | undefined
const known = new Map<string, number>()

/** What was measured in another typeface, before its own was there. */
export const forgetWidths = (): void => known.clear()

/** How wide a line of text is, in pixels. */
export function textWidth(text: string, style?: TextStyle): number {
  const font = fontOf(style)
  const key = `${font}\n${text}`
  const before = known.get(key)
  if (before !== undefined) return before
  pencil ??= document.createElement('canvas').getContext('2d')
  if (!pencil) return text.length * (style?.fontSize ?? usualSize) * 0.6
  pencil.font = font
  // On the grid all digits are as wide as a nought.
  const { width } = pencil.measureText(text.replaceAll(/\d/g, '0'))
  if (known.size > 5000) known.clear()
  known.set(key, width)
  return width
}

/** Surely fits, without being measured. */
export const surelyFits = (text: string, room: number, style?: TextStyle): boolean =>
  text.length * (style?.fontSize ?? usualSize) * 0.75 < room

/** How high a cell has to be for all of its lines. */
export function heightOf(text: string, format: CellFormat | undefined, width: number): number {
  const room = Math.max(10, width - 12)
  const count = (line: string) => (format?.wrap === 'wrap' ? Math.max(1, Math.ceil(textWidth(line, format) / room)) : 1)
  const lines = text.split('\n').reduce((sum, line) => sum + count(line), 0)
  return Math.ceil(lines * (format?.fontSize ?? usualSize) * 1.25) + 7
}
