import { fontStack } from '~/packages/core/documents/webFonts'
import { contrastTextColor } from '~/modules/sheets/formats/contrastTextColor'
import type { CellFormat, TextStyle } from '~/modules/sheets/model/sheet'

const shownFonts = new Set<string>()

/** Typefaces come with the first cell that shows them. Until then, and where there is none, another one stands in. */
async function showFont(family: string): Promise<void> {
  if (shownFonts.has(family)) return
  shownFonts.add(family)
  try {
    const { loadSheetFonts } = await import('./sheetFonts')
    await loadSheetFonts([family])
  } catch {
    shownFonts.delete(family)
  }
}

const isColor = (color: string | undefined): color is string => /^#[\da-f]{6}$/i.test(color ?? '')

/** Of letters, in a cell or within one. What is stored may come from anybody. */
export function textRules({
  bold,
  italic,
  underline,
  strikethrough,
  fontSize,
  fontFamily,
  textColor,
}: TextStyle): string {
  const lines = `${underline ? 'underline ' : ''}${strikethrough ? 'line-through' : ''}`.trim()
  const name = fontFamily?.replaceAll(/[^\p{L}\p{N} _-]/gu, '')
  const family = name && fontStack([name])
  if (name) void showFont(name)
  return [
    bold ? 'font-weight:700' : '',
    italic ? 'font-style:italic' : '',
    lines && `text-decoration:${lines}`,
    fontSize ? `font-size:${Math.min(200, Number(fontSize))}px` : '',
    family ? `font-family:${family}` : '',
    isColor(textColor) ? `--ink:${textColor}` : '',
  ]
    .filter(Boolean)
    .join(';')
}

const widths = { thin: '1px solid', thick: '2px solid', dashed: '1px dashed', double: '3px double' }

function borderRules({
  borderTop,
  borderBottom,
  borderLeft,
  borderRight,
  borderStyle = 'thin',
  borderColor,
}: CellFormat): string {
  const line = `${widths[borderStyle] ?? widths.thin} ${isColor(borderColor) ? borderColor : 'hsl(var(--foreground))'}`
  const color = isColor(borderColor) ? borderColor : 'hsl(var(--foreground))'
  const isThin = borderStyle === 'thin'
  // A thin line above or before a cell lies on the line that parts it from its neighbour.
  const beside = [
    borderTop && isThin && `0 -1px 0 ${color}`,
    borderLeft && isThin && `calc(-1px * var(--way)) 0 0 ${color}`,
  ]
  return [
    borderBottom ? `border-bottom:${line}` : '',
    borderRight ? `border-inline-end:${line}` : '',
    borderTop && !isThin ? `border-top:${line}` : '',
    borderLeft && !isThin ? `border-inline-start:${line}` : '',
    beside.some(Boolean) ? `box-shadow:${beside.filter(Boolean).join()};z-index:1` : '',
  ]
    .filter(Boolean)
    .join(';')
}

const places = {
  left: 'flex-start',
  center: 'center',
  right: 'flex-end',
  top: 'flex-start',
  middle: 'center',
  bottom: 'flex-end',
}

export type Align = NonNullable<CellFormat['align']>

const known = new WeakMap<CellFormat, string>()

/** Everything that a format says, but where the text stands. */
export function cellRules(format: CellFormat): string {
  const before = known.get(format)
  if (before !== undefined) return before
  const { bgColor, textColor, verticalAlign } = format
  const rules = [
    textRules(format),
    // On a fill that somebody chose the text stays readable, in both themes.
    isColor(bgColor)
      ? `background:${bgColor};color:${isColor(textColor) ? textColor : contrastTextColor(bgColor)}`
      : '',
    verticalAlign ? `align-items:${places[verticalAlign]}` : '',
    borderRules(format),
  ]
  const written = rules.filter(Boolean).join(';')
  known.set(format, written)
  return written
}

export const alignRules = (align: Align): string =>
  align === 'left' ? '' : `justify-content:${places[align]};text-align:${align === 'right' ? 'end' : align}`
