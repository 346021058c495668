import type { CellFormat } from '~/modules/sheets/model/sheet'
import { usualDateFormat } from './customs'
import { formatValue } from './formatValue'
import { classifyNumberFormatCode, numberFormatCode } from './numberFormatCodes'
import { datePatternOf, readCode } from './readCode'
import { currencyOfSign } from './readAmount'
import { writeByCode } from './writeByCode'

/** Crowns, dollars and yen look alike in several countries: the number of the language tells which are meant. */
const ofLanguage: { [language: string]: string | undefined } = {
  '414': 'NOK',
  '814': 'NOK',
  '41D': 'SEK',
  '406': 'DKK',
  '40F': 'ISK',
  '409': 'USD',
  '80A': 'MXN',
  '2C0A': 'ARS',
  '340A': 'CLP',
  '240A': 'COP',
  '380A': 'UYU',
  '1009': 'CAD',
  C09: 'AUD',
  '1409': 'NZD',
  '4809': 'SGD',
  C04: 'HKD',
  '804': 'CNY',
  '411': 'JPY',
}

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
    return currencyOfSign(sign, reader.currency) ?? (isCrowns(sign) ? crownsFor(reader) : coinOf(sign.trim()))
  }
  const written = /[€£¥₹$]/.exec(code.replaceAll(/\[[^\]]*\]/g, ''))?.[0]
  if (written) return currencyOfSign(written, reader.currency)
  const word = /"\s*([^"\s]+)\s*"/.exec(code)?.[1] ?? ''
  return isCrowns(word) ? crownsFor(reader) : coins.has(word) ? word : coinOf(word)
}

/** The code that every program shows in the way of its reader. */
const usualDay = 'm/d/yyyy'

/** The kind that comes nearest to a code. */
function kindOf(code: string, reader: Reader | undefined): CellFormat {
  const [{ pieces } = { pieces: [] }] = readCode(code)
  const moments = pieces.filter(({ sign }) => sign === 'moment').map(({ text }) => text)
  if (moments.length > 0 && !pieces.some(({ sign }) => sign === 'place'))
    return {
      numberFormat: moments.some((text) => /[YMD]/.test(text)) ? 'date' : 'time',
      dateFormat: datePatternOf(code),
    }
  const currency = reader && currencyIn(code, reader)
  const decimalPlaces = /\.(0+)/.exec(code.split(';')[0] ?? '')?.[1]?.length ?? 0
  if (currency) return { numberFormat: code.startsWith('_') ? 'accounting' : 'currency', currency, decimalPlaces }
  const [kind, places] = classifyNumberFormatCode(code)
  if (kind !== 'general') return { numberFormat: kind, ...(places !== undefined && { decimalPlaces: places }) }
  return pieces.some(({ sign }) => sign === 'place') ? { decimalPlaces } : {}
}

const someNumbers = [1234.567, 4, -1234.567, 0, 0.4]
const someMoments = [45_356.378_45, 45_991.9]

/** Whether a kind writes numbers as the code does. */
function isShownBy(format: CellFormat, code: string): boolean {
  if (format.numberFormat === 'text') return true
  if (readCode(code).some(({ color }) => color)) return false
  const isMoney = format.numberFormat === 'currency' || format.numberFormat === 'accounting'
  // Where the sign of a currency stands is up to the reader.
  const bare = (text: string) => (isMoney ? text.replace(/[\p{L}\p{Sc}]+\.?/u, '').replaceAll(/\s/g, '') : text.trim())
  const share = format.numberFormat === 'percent' ? 1000 : 1
  const customs = { locale: 'en', currency: format.currency ?? 'USD' }
  return (format.dateFormat ? someMoments : someNumbers.map((number) => number / share)).every(
    (number) => bare(writeByCode(number, code)) === bare(formatValue(number, format, customs)),
  )
}

/** What a code of other programs, such as "#,##0.00", means for a cell: a kind, and the code itself where none shows the same. */
export function formatOfCode(code: string, reader?: Reader): CellFormat {
  if (!code || /^general$/i.test(code)) return {}
  const [kind, decimalPlaces] = classifyNumberFormatCode(code)
  if (kind !== 'general' && numberFormatCode(kind, decimalPlaces) === code && !(reader && currencyIn(code, reader)))
    return { numberFormat: kind, ...(decimalPlaces !== undefined && { decimalPlaces }) }
  if (reader && code.startsWith(usualDay)) {
    const [positive = ''] = code.split(';')
    const dateFormat = positive.replace(usualDay, usualDateFormat(reader.locale)).replace('h:', 'HH:')
    return { numberFormat: 'date', dateFormat }
  }
  const format = kindOf(code, reader)
  if (isShownBy(format, code)) return format
  const { numberFormat = 'number', currency } = format
  return { numberFormat, ...(currency && { currency }), numberCode: code }
}
