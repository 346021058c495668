import { formatDateValue } from '~/modules/sheets/formats/dates'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { type Reading, readValue, type Way } from '~/modules/sheets/formats/readValue'
import type { DecimalMark } from '~/packages/core/amounts'
import { type DayOrder, orderByRows } from '~/shared/records/columnReaders'

/** The sign before the decimals, where the texts show one that can mean nothing else. */
export function decimalMarkOf(texts: Iterable<string>): DecimalMark | undefined {
  for (const text of texts) {
    const sign = /^\D{0,6}\d+(?:[\s.,'’]\d{3})*([.,])(?:\d{1,2}|\d{4,20})\D{0,6}$/.exec(text)?.[1]
    if (sign) return sign as DecimalMark
  }
  return undefined
}

/** What a column is read by where its own texts tell nothing. */
export type Beside = { decimal?: DecimalMark; order?: DayOrder }

const isBare = (text: string) => /^[\d\s]+$/.test(text)
/** Post codes, telephone numbers. */
const isNumbered = (text: string) => /^0\d+$|^0\d[\d\s]+$|^\+\d[\d\s()-]{5,}$/.test(text)
const isArticle = (text: string) => /^(?=\S*\d)(?=\S*\p{L})[\p{L}\d/-]{2,20}$/u.test(text)

/** Whether the numbers of a column name things, and are nothing to reckon with. */
function namesThings(texts: string[], readings: (Reading | undefined)[]): boolean {
  if (readings.some((reading) => reading?.format || (reading && !Number.isInteger(reading.value)))) return false
  if (texts.some(isNumbered)) return true
  const articles = texts.filter((text, at) => !readings[at] && isArticle(text)).length
  return articles * 4 > texts.length
}

const patterns = ['YYYY-MM-DD', 'DD.MM.YYYY', 'D.M.YYYY', 'DD/MM/YYYY', 'D/M/YYYY', 'MM/DD/YYYY', 'M/D/YYYY']

/** A day stays as its file writes it, where one of the usual ways does. */
function lookOf(text: string, { value, format }: Reading, places: number): Reading['format'] {
  if (format?.numberFormat === 'percent') return { ...format, decimalPlaces: places }
  if (format?.numberFormat === 'number') return undefined
  if (format?.numberFormat !== 'date') return format
  const [, clock = ''] = /( \d\d:\d\d(?::\d\d)?)$/.exec(text) ?? []
  const times = clock && (clock.length > 6 ? ' HH:mm:ss' : ' HH:mm')
  const own = patterns.find((pattern) => formatDateValue(value, pattern + times) === text)
  return own ? { numberFormat: 'date', dateFormat: own + times } : format
}

/**
 * Reads the texts of a column, which decide together: whether "1,250" is more than a thousand, whether "2/3/2026" is in March, and
 * whether "4150" is a post code like the "0150" below it.
 */
export function columnReader(
  texts: string[],
  customs: Customs,
  beside: Beside = {},
): (text: string) => Reading | undefined {
  const distinct = [...new Set(texts)]
  const decimal = decimalMarkOf(distinct) ?? beside.decimal
  const way: Way = { ...customs, decimal, order: orderByRows(distinct) ?? beside.order, isFile: true }
  const readings = distinct.map((text) => readValue(text, way))
  const isNamed = namesThings(distinct, readings)
  const places = Math.max(0, ...readings.map((one) => one?.format?.decimalPlaces ?? 0).slice(0, 10_000))
  // Telephone numbers have blanks between their digits, and each as many digits as the others.
  const isSized = readings.some((one) => one?.format?.numberFormat === 'currency' || !Number.isInteger(one?.value ?? 0))
  const lengths = new Set(distinct.filter(isBare).map((text) => text.replaceAll(/\s/g, '').length))
  const known = new Map<string, Reading | undefined>()
  for (const [at, text] of distinct.entries()) {
    const reading = readings[at]
    const isText = isBare(text) && (isNamed || (/\s/.test(text) && !isSized && lengths.size < 2))
    const format = reading && lookOf(text, reading, places)
    known.set(text, reading && !isText ? { value: reading.value, ...(format && { format }) } : undefined)
  }
  return (text) => known.get(text)
}
