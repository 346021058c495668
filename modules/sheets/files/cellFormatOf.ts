import type { CellStyle, Workbook } from 'hucre/xlsx'
import { fromPortableCellStyle } from '~/modules/sheets/formats/portableCellStyle'
import { usualDateFormat } from '~/modules/sheets/formats/readTyped'
import type { CellFormat, RichTextRun, TextStyle } from '~/modules/sheets/model/sheet'
import type { Omission } from './pendingImport'
import { countedTheme, type WorkbookColor, workbookColorToHex } from './workbookColors'

type Font = NonNullable<CellStyle['font']>
type Border = NonNullable<CellStyle['border']>

/** Of 96 pixels in an inch, 72 points. */
export const pixelsOfPoint = 4 / 3

/** Crowns, dollars and yen look alike in several countries: the number of the language tells which are meant. */
const ofLanguage: { [language: string]: string | undefined } = {
  '414': 'NOK',
  '814': 'NOK',
  '41D': 'SEK',
  '406': 'DKK',
  '40F': 'ISK',
  '1009': 'CAD',
  C09: 'AUD',
  '1409': 'NZD',
  '4809': 'SGD',
  C04: 'HKD',
  '804': 'CNY',
}
const currencies: { [sign: string]: string | undefined } = { '€': 'EUR', '£': 'GBP', '¥': 'JPY', '₹': 'INR', $: 'USD' }

/** Written out crowns are those of the reader, else of the workspace. */
const crownsOf: { [language: string]: string | undefined } = { nb: 'NOK', nn: 'NOK', no: 'NOK', sv: 'SEK', da: 'DKK' }
const isCrowns = (sign: string) => /^kr\.?$/i.test(sign)
const coins = new Set(Intl.supportedValuesOf('currency'))

let signs: Map<string, string> | undefined
/** Such as "zł": signs that one currency alone has. */
function coinOf(sign: string): string | undefined {
  if (!signs) {
    const found = [...coins].map((currency): [string, string] => {
      const parts = new Intl.NumberFormat('en', {
        style: 'currency',
        currency,
        currencyDisplay: 'narrowSymbol',
      }).formatToParts(1)
      return [parts.find(({ type }) => type === 'currency')?.value ?? currency, currency]
    })
    const count = (one: string) => found.filter(([other]) => other === one).length
    signs = new Map(found.filter(([one]) => count(one) === 1))
  }
  return signs.get(sign)
}

/** How the reader writes days, and what their workspace reckons in. */
export type Reader = { locale: string; currency?: string }

const crownsFor = ({ locale, currency = '' }: Reader) =>
  crownsOf[locale.slice(0, 2)] ?? (['NOK', 'SEK', 'DKK', 'ISK'].includes(currency) ? currency : undefined)

/** The currency that a code such as `#,##0.00 [$€-407]` names. */
function currencyIn(code: string, reader: Reader): string | undefined {
  const [, sign = '', language = ''] = /\[\$([^\]-]+)(?:-([\dA-F]+))?\]/i.exec(code) ?? []
  if (coins.has(sign)) return sign
  if (sign) {
    const own = ofLanguage[language.toUpperCase()]
    if (own && (isCrowns(sign) || sign === '$' || sign === '¥')) return own
    return currencies[sign] ?? (isCrowns(sign) ? crownsFor(reader) : coinOf(sign.trim()))
  }
  const written = /[€£¥₹$]/.exec(code.replaceAll(/\[[^\]]*\]/g, ''))?.[0]
  if (written) return currencies[written]
  const word = /"\s*([^"\s]+)\s*"/.exec(code)?.[1] ?? ''
  return isCrowns(word) ? crownsFor(reader) : coins.has(word) ? word : coinOf(word)
}

/** What of a code no cell of ours shows. */
function lostOf(code: string, format: CellFormat): Omission[] {
  if (format.numberFormat === 'date' || format.numberFormat === 'time' || format.numberFormat === 'text') return []
  const [positive = '', negative = ''] = code.split(';')
  const bare = positive.replaceAll(/\[[^\]]*\]/g, '')
  const hasSign = /\[\$[^\]-]/.test(positive) || /"\s*kr\.?\s*"/i.test(positive)
  const hasWords = /"[^"]*[^"\s][^"]*"/.test(bare)
  // "00000" keeps the zeros of a post code, "0," counts thousands.
  const isOther = /^0{2,}/.test(bare) || /[0#],+(?![0#,])/.test(bare)
  return [
    ...(hasSign && !format.currency ? (['currencies'] as const) : []),
    ...((hasWords && !hasSign && !format.currency) || isOther ? (['numberCodes'] as const) : []),
    ...(/\[(?:red|blue|green|yellow|magenta|cyan|color ?\d+)\]/i.test(negative) ? (['redNumbers'] as const) : []),
  ]
}

/** The code that every program shows in the way of its reader. */
const usualDay = 'm/d/yyyy'

function numberFormatOf(code: string, reader: Reader): CellFormat {
  const { locale } = reader
  const currency = currencyIn(code, reader)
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
  reader: Reader,
) {
  const theme = themeColors && countedTheme(themeColors)
  const colorOf = (color?: WorkbookColor) => workbookColorToHex(color, theme)
  const known = new Map<string, CellFormat | undefined>()
  /** What cells have that is left out. */
  const lost = new Set<Omission>()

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
    const { horizontal, vertical, wrapText, textRotation, indent } = alignment
    const numberFormat = numberFormatOf(numFmt, reader)
    for (const kind of lostOf(numFmt, numberFormat)) lost.add(kind)
    if (textRotation || indent || font.vertAlign) lost.add('letters')
    const format: CellFormat = {
      ...numberFormat,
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
    lost,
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
