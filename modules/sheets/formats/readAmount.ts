import { currencyOfCountry } from '~/packages/core/currencyOfCountry'
import { currencyNamed } from '~/packages/core/currencyNamed'
import { plainDigits } from '~/packages/core/languages/plainDigits'
import { readNumber } from '~/packages/core/readNumber'
import { hasDecimalComma, usualDateFormat } from './customs'
import type { Reading, Way } from './readValue'

const signs: { [sign: string]: string | undefined } = { '€': 'EUR', '£': 'GBP', $: 'USD', '¥': 'JPY', '₹': 'INR' }

/** What a sign alone means: the own currency where that has the same one, as pesos and dollars do. */
export function currencyOfSign(sign: string, own: string | undefined): string | undefined {
  const look = { style: 'currency', currency: own, currencyDisplay: 'narrowSymbol' } as const
  return own && new Intl.NumberFormat('en', look).format(1).includes(sign) ? own : signs[sign]
}

/** Codes that stand beside amounts all over the world. Others are words, too: "TOP 10", "ALL 5". */
const worldly = new Set('USD EUR GBP CHF JPY CNY SEK NOK DKK PLN CZK HUF INR KRW BRL MXN AUD CAD NZD ZAR'.split(' '))
/** Written without the rest of their names. */
const unitsOfAsia: { [unit: string]: string[] | undefined } = {
  円: ['JPY'],
  元: ['CNY', 'TWD', 'HKD', 'MOP'],
  圆: ['CNY'],
  圓: ['TWD', 'HKD'],
  원: ['KRW'],
}

const bare = (unit: string) => unit.replaceAll(/[\s.\p{Cf}]/gu, '').toLowerCase()
const units = new Map<string, string | undefined>()

/** As the grid writes the own currency: "kr", "R$", "ر.س". */
function isOwnUnit(unit: string, locale: string, currency: string): boolean {
  return (['symbol', 'narrowSymbol', 'code'] as const).some((currencyDisplay) =>
    new Intl.NumberFormat(locale, { style: 'currency', currency, currencyDisplay })
      .formatToParts(1)
      .some(({ type, value }) => type === 'currency' && bare(value) === bare(unit)),
  )
}

function findCurrency(unit: string, locale: string, own: string): string | undefined {
  // Small letters are kilometres, wherever marks are paid with.
  if (unit === 'km') return undefined
  if (isOwnUnit(unit, locale, own)) return own
  const asian = unitsOfAsia[unit]
  if (asian) return asian.find((one) => one === own) ?? asian[0]
  const { region } = new Intl.Locale(locale).maximize()
  const home = currencyOfCountry(region ?? '')
  const found = currencyNamed(unit, own, home)
  // "K4" and "RM 12" are things and rooms, but where people pay with them.
  const isMeant = found === own || found === home || !/^[a-z.]+$/i.test(unit) || worldly.has(unit)
  return isMeant ? found : undefined
}

/** The currency that stands beside an amount. Undefined for any other word: "5 kg" is a text. */
function currencyOfUnit(unit: string, { locale, currency }: Way): string | undefined {
  const key = `${unit} ${locale} ${currency}`
  if (!units.has(key)) units.set(key, findCurrency(unit, locale, currency))
  return units.get(key)
}

/** "(1,250.00)" is owed. */
const inBrackets = /^([^\d()]*)\(([^()]+)\)([^\d()]*)$/
/** "22 33 44 55" is a telephone number. */
const hasOtherGroups = (text: string) => /\d\s\d/.test(text) && !/^\d{1,3}(?:\s\d{3})+(?!\d|\s\d)/.test(text)

function sizeOf(digits: string, { locale, decimal }: Way): number | undefined {
  const mark = decimal ?? (hasDecimalComma(locale) ? ',' : '.')
  const [whole = '', rest, more] = digits.split(mark)
  // With as many digits as a third has.
  if (rest && more === undefined && /^\d{0,15}$/.test(whole) && /^\d{1,20}$/.test(rest))
    return Number(`${whole}.${rest}`)
  return readNumber(digits, decimal ? (decimal === ',' ? 'de' : 'en') : locale)
}

/** A number with all that stands beside it: "1,250.50", "12 %", "250 kr", "(€5)". Post codes and telephone numbers are none. */
export function readAmount(text: string, way: Way): Reading | undefined {
  if (text.length > 60 || /^0\d|^\+[\d\s()-]{5,}$/.test(text)) return undefined
  const [bracketed, head = '', held = '', tail = ''] = inBrackets.exec(text) ?? []
  const plain = plainDigits(bracketed ? head + held + tail : text)
    .replaceAll(/\p{Cf}/gu, '')
    .trim()
  const start = plain.search(/[.,٫]?\d/)
  if (start === -1) return undefined
  const end = plain.search(/\D*$/)
  const [before, digits, after] = [plain.slice(0, start), plain.slice(start, end), plain.slice(end)]
  if (hasOtherGroups(digits)) return undefined
  // "250,-" and "250:-" are amounts without coins.
  const rest = after.replace(/^[.,:]\s?[-−–—]{1,2}/, '')
  // "14.5." is a day where days have dots.
  if (rest.startsWith('.') && /[.,]/.test(digits) && usualDateFormat(way.locale).includes('.')) return undefined
  const unit = (before.replace(/[-−–+]/, '') + rest.replace(/^[.,](?=$|\s?%)/, '')).trim()
  const isShare = unit === '%'
  const currency = isShare ? undefined : unit ? currencyOfUnit(unit, way) : rest === after ? undefined : way.currency
  if (unit && !isShare && !currency) return undefined
  const sign = /[-−–]/.test(before) ? -1 : 1
  if (bracketed && sign < 0) return undefined
  const size = sizeOf(digits, way)
  if (size === undefined) return undefined
  const value = size === 0 ? 0 : size * sign * (bracketed ? -1 : 1)
  const coins = /[.,٫](\d+)$/.exec(digits)?.[1] ?? ''
  const decimalPlaces = coins.length === 3 && Number.isInteger(size) ? 0 : coins.length
  if (isShare) return { value: value / 100, format: { numberFormat: 'percent', decimalPlaces } }
  if (currency) return { value, format: { numberFormat: 'currency', currency } }
  const isGrouped = /\d[\s.,’'٬]\d{3}(?!\d)/.test(digits) && size >= 1000
  return isGrouped ? { value, format: { numberFormat: 'number', decimalPlaces } } : { value }
}
