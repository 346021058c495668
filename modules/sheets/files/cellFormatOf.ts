import type { CellStyle, Workbook } from 'hucre/xlsx'
import { fromPortableCellStyle } from '~/modules/sheets/formats/portableCellStyle'
import { usualDateFormat } from '~/modules/sheets/formats/readTyped'
import type { CellFormat, RichTextRun, TextStyle } from '~/modules/sheets/model/sheet'
import { countedTheme, type WorkbookColor, workbookColorToHex } from './workbookColors'

type Font = NonNullable<CellStyle['font']>
type Border = NonNullable<CellStyle['border']>

/** Of 96 pixels in an inch, 72 points. */
export const pixelsOfPoint = 4 / 3

const currencies: { [sign: string]: string | undefined } = { '€': 'EUR', '£': 'GBP', '¥': 'JPY', '₹': 'INR', $: 'USD' }
/** Crowns look alike in three countries: the number of the language tells which are meant. */
const crowns: { [language: string]: string | undefined } = { '414': 'NOK', '41D': 'SEK', '406': 'DKK' }

/** Written out they are those of the reader. */
const crownsOf: { [language: string]: string | undefined } = { nb: 'NOK', nn: 'NOK', no: 'NOK', sv: 'SEK', da: 'DKK' }
const coins = new Set(Intl.supportedValuesOf('currency'))

/** The currency that a code such as `#,##0.00 [$€-407]` names. */
function currencyIn(code: string, locale: string): string | undefined {
  const [, sign = '', language = ''] = /\[\$([^\]-]+)(?:-([\dA-F]+))?\]/i.exec(code) ?? []
  if (/^[A-Z]{3}$/.test(sign)) return sign
  if (sign) return currencies[sign] ?? crowns[language.toUpperCase()]
  const written = /[€£¥₹$]/.exec(code.replaceAll(/\[[^\]]*\]/g, ''))?.[0]
  if (written) return currencies[written]
  const word = /"\s*([A-Z]{3}|kr\.?)\s*"/i.exec(code)?.[1] ?? ''
  return /^kr/i.test(word) ? crownsOf[locale.slice(0, 2)] : coins.has(word) ? word : undefined
}

/** The code that every program shows in the way of its reader. */
const usualDay = 'm/d/yyyy'

function numberFormatOf(code: string, locale: string): CellFormat {
  const currency = currencyIn(code, locale)
  // What stands behind the first semicolon is about numbers below nought.
  const positive = code.split(';')[0] ?? ''
  if (positive.startsWith(usualDay))
    return {
      numberFormat: 'date',
      dateFormat: positive.replace(usualDay, usualDateFormat(locale)).replace('h:', 'HH:'),
    }
  if (/^\[h+\]:mm/i.test(positive))
    return { numberFormat: 'time', dateFormat: /s/i.test(positive) ? '[h]:mm:ss' : '[h]:mm' }
  if (/^h+:mm/i.test(positive)) return { numberFormat: 'time' }
  const plain = /^0(?:\.(0+))?_?\)?$/.exec(positive)
  if (plain) return { decimalPlaces: plain[1]?.length ?? 0 }
  if (!currency) return fromPortableCellStyle({ numberFormat: positive })
  const decimalPlaces = /\.(0+)/.exec(positive)?.[1]?.length ?? 0
  return { numberFormat: code.startsWith('_') ? 'accounting' : 'currency', currency, decimalPlaces }
}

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
  locale: string,
) {
  const theme = themeColors && countedTheme(themeColors)
  const colorOf = (color?: WorkbookColor) => workbookColorToHex(color, theme)
  const known = new Map<string, CellFormat | undefined>()

  /** Letters in black or white are as usual: on a dark ground the grid makes them light by itself. */
  const inkOf = (color?: WorkbookColor) => colorOf(color?.rgb ? { ...color, rgb: `FF${color.rgb}` } : color)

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
    const first = top ?? bottom ?? left ?? right
    if (!first) return {}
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
    const ground =
      fill?.type === 'gradient' ? fill.stops[0]?.color : fill?.pattern === 'none' ? undefined : fill?.fgColor
    const bgColor = colorOf(ground)
    const { horizontal, vertical, wrapText } = alignment
    const format: CellFormat = {
      ...numberFormatOf(numFmt, locale),
      ...styleOf(font),
      ...bordersOf(border),
      bgColor: bgColor === '#FFFFFF' ? undefined : bgColor,
      align: horizontal === 'left' || horizontal === 'center' || horizontal === 'right' ? horizontal : undefined,
      verticalAlign: vertical === 'top' ? 'top' : vertical === 'center' ? 'middle' : undefined,
      wrap: wrapText ? 'wrap' : undefined,
    }
    const set = Object.entries(format).filter(([, value]) => value !== undefined)
    return set.length > 0 ? Object.fromEntries(set) : undefined
  }

  return {
    formatOf(style: CellStyle | undefined): CellFormat | undefined {
      if (!style) return undefined
      const key = JSON.stringify(style)
      if (!known.has(key)) known.set(key, read(style))
      return known.get(key)
    },
    runOf: ({ text, font }: { text: string; font?: Font }): RichTextRun => ({
      text,
      ...Object.fromEntries(Object.entries(font ? styleOf(font) : {}).filter(([, value]) => value !== undefined)),
    }),
  }
}
