/*
 * Translates the cell styles of a workbook file into the formats of this app. The reader is made
 * once per workbook, as it holds the theme, the usual font and the styles already seen. Cells go
 * through formatOf and pieces of rich text through runOf, while lost gathers what could not be
 * carried over.
 */
import type { CellStyle, Workbook } from 'hucre/xlsx'
import { formatOfCode, type Reader } from '~/modules/sheets/formats/formatOfCode'
import type { CellFormat, RichTextRun, TextStyle } from '~/modules/sheets/model/sheet'
import type { Omission } from './pendingImport'
import { countedTheme, type WorkbookColor, workbookColorToHex } from './workbookColors'

type Font = NonNullable<CellStyle['font']>
type Border = NonNullable<CellStyle['border']>

/** Of 96 pixels in an inch, 72 points. */
export const pixelsOfPoint = 4 / 3

/**
 * A style that is not listed, such as thin, gives undefined, and the format then names no style.
 */
const lineStyles: { [style: string]: CellFormat['borderStyle'] } = {
  medium: 'thick',
  thick: 'thick',
  double: 'double',
  dashed: 'dashed',
  dotted: 'dashed',
  mediumDashed: 'dashed',
  dashDot: 'dashed',
}

/** Reads the looks of a workbook, each once: thousands of cells share a few. */
export function createFormatReader(
  { themeColors, defaultFont }: Pick<Workbook, 'themeColors' | 'defaultFont'>,
  reader: Reader,
) {
  const theme = themeColors && countedTheme(themeColors)
  const colorOf = (color?: WorkbookColor) => workbookColorToHex(color, theme)
  const known = new Map<string, CellFormat | undefined>()
  /** What cells have that is left out. */
  const lost = new Set<Omission>()

  /** Letters in black or white are as usual: on a dark ground the grid makes them light by itself. */
  const inkOf = (color?: WorkbookColor) => colorOf(color?.rgb ? { ...color, rgb: `FF${color.rgb}` } : color)

  // False becomes undefined, so that it can be dropped later. A size of 14 points is 18.67 pixels
  // and becomes 19. If the workbook names no usual font, the name is compared with itself and left
  // out.
  const styleOf = ({ name, size, bold, italic, underline, strikethrough, color }: Font): TextStyle => ({
    bold: bold || undefined,
    italic: italic || undefined,
    underline: Boolean(underline) || undefined,
    strikethrough: strikethrough || undefined,
    fontSize: size && size !== (defaultFont?.size ?? 11) ? Math.round(size * pixelsOfPoint) : undefined,
    fontFamily: name && name !== (defaultFont?.name ?? name) ? name : undefined,
    textColor: inkOf(color),
  })

  function bordersOf({ top, bottom, left, right }: Border): CellFormat {
    const sides = [top, bottom, left, right].flatMap((side) => side ?? [])
    const [first] = sides
    if (!first) return {}
    const lookOf = ({ style, color }: typeof first) => `${lineStyles[style]} ${inkOf(color)}`
    // The first side in the order top, bottom, left, right decides for all. A thick top with a
    // dashed left becomes thick on both, and the loss is noted. Medium and thick in one color
    // count as equal, and a missing side does not count as different.
    if (sides.some((side) => lookOf(side) !== lookOf(first))) lost.add('borders')
    return {
      borderTop: Boolean(top) || undefined,
      borderBottom: Boolean(bottom) || undefined,
      borderLeft: Boolean(left) || undefined,
      borderRight: Boolean(right) || undefined,
      borderStyle: lineStyles[first.style],
      borderColor: inkOf(first.color),
    }
  }

  function read({ font = {}, fill, border = {}, alignment = {}, numFmt = '' }: CellStyle): CellFormat | undefined {
    // Of a gradient only the first color stays. The pattern none means no ground, even if a color
    // is given with it.
    const ground =
      fill?.type === 'gradient' ? fill.stops[0]?.color : fill?.pattern === 'none' ? undefined : fill?.fgColor
    const bgColor = colorOf(ground)
    const { horizontal, vertical, wrapText, textRotation, indent } = alignment
    if (textRotation || indent || font.vertAlign) lost.add('letters')
    // White counts as no ground. Alignments without a counterpart here, such as justify, are left
    // undefined.
    const format: CellFormat = {
      ...formatOfCode(numFmt, reader),
      ...styleOf(font),
      ...bordersOf(border),
      bgColor: bgColor === '#FFFFFF' ? undefined : bgColor,
      align: horizontal === 'left' || horizontal === 'center' || horizontal === 'right' ? horizontal : undefined,
      verticalAlign: vertical === 'top' ? 'top' : vertical === 'center' ? 'middle' : undefined,
      wrap: wrapText ? 'wrap' : undefined,
    }
    // A style with nothing special about it ends as undefined and not as an object full of empty
    // fields.
    const set = Object.entries(format).filter(([, value]) => value !== undefined)
    return set.length > 0 ? Object.fromEntries(set) : undefined
  }

  // The set lost fills up while cells are read, so it is complete only after the last of them.
  return {
    lost,
    formatOf(style: CellStyle | undefined): CellFormat | undefined {
      if (!style) return undefined
      const key = JSON.stringify(style)
      // Asks with has, because undefined is a valid answer to remember. Cells with equal styles
      // get the very same object, so changing it in place would change them all.
      if (!known.has(key)) known.set(key, read(style))
      return known.get(key)
    },
    runOf: ({ text, font }: { text: string; font?: Font }): RichTextRun => ({
      text,
      ...Object.fromEntries(Object.entries(font ? styleOf(font) : {}).filter(([, value]) => value !== undefined)),
    }),
  }
}
