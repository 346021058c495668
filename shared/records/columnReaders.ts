import type { DecimalMark } from '~/packages/core/amounts'
import { plainDigits } from '~/packages/core/languages/plainDigits'
import { readNumber } from '~/packages/core/readNumber'
import { isMonthFirst, readDay } from '~/packages/core/time/readDay'

/** "03.04.2026 14:22" without its clock, as it was written. */
export const withoutClock = (text: string): string => text.trim().replace(/[T ,]{1,3}\d{1,2}:\d\d.*$/, '')

export type DayOrder = 'day' | 'month'

const numericDay = /^(\d{1,2})([./-])\s?(\d{1,2})\2\s?(\d{4}|\d{2})\.?$/

/** Whose order the days have: "14/05/2026" in one line tells it for all, and so do dots. Undefined where each could be two. */
export function orderByRows(texts: string[]): DayOrder | undefined {
  let hasDots = false
  for (const text of texts) {
    const [, first, sign, second] = numericDay.exec(plainDigits(withoutClock(text))) ?? []
    if (Number(first) > 12) return 'day'
    if (Number(second) > 12) return 'month'
    hasDots ||= sign === '.'
  }
  return hasDots ? 'day' : undefined
}

/** "2026年12月2日", "2026. 12. 2." and "20261202" as all programs read them. Also "03.04.2024.", as banks write it in Serbia. */
const plainDay = (text: string): string =>
  plainDigits(withoutClock(text))
    .replace(/^(\d{4})\s?[年년]\s?(\d{1,2})\s?[月월]\s?(\d{1,2})\s?[日일]?$/, '$1-$2-$3')
    .replace(/^((?:19|20|25)\d\d)(\d\d)(\d\d)$/, '$1-$2-$3')
    .replace(/^(\d{4})([./])\s?(\d{1,2})\2\s?(\d{1,2})\.?$/, '$1-$3-$4')
    .replace(/^(\d{1,2}\.\s?\d{1,2}\.\s?\d{4})\.$/, '$1')

/** Reads a day in the order of its column. Months have names in the language of whoever reads, or in another one. */
export function readDayIn(text: string, order: DayOrder | undefined, locale: string, today: string) {
  const day = plainDay(text)
  if (!/\d/.test(day)) return undefined
  // In Thailand two digits may be a year of its own count.
  const isKept = !order || /\p{L}/u.test(day) || (order === 'day' && locale.startsWith('th'))
  if (isKept) return readDay(day, locale, today)
  // Dots would say that the day comes first.
  return order === 'day' ? readDay(day, 'en-GB', today) : readDay(day.replace(/\.\s?(?=\d)/g, '/'), 'en-US', today)
}

/** Whether a cell is a whole day: "Invoice 3" and "Marit 12" are none. */
export function isWholeDay(text: string): boolean {
  const day = plainDay(text)
  if (day.length > 30 || !/^(?:\D*\d+){2,3}\D*$/.test(day)) return false
  const isNumeric = /^\d{1,4}([./-])\s?\d{1,2}\1\s?\d{1,4}$/.test(day)
  const isWritten =
    /\p{L}/u.test(day) && /(?<!\d)\d{1,2}(?!\d)/.test(day) && /(?<!\d)(?:\d{4}|\d\d)\.?$|^\d{4}/.test(day)
  return (isNumeric || isWritten) && ['en-GB', 'en-US'].some((locale) => readDay(day, locale, '2026-01-01'))
}

/**
 * The order of days that have been, as in a statement. Where no row tells it: the one by which fewer lie ahead, else that of the reader's
 * own fields.
 */
export function orderOfPastDays(texts: string[], locale: string, today: string): DayOrder {
  const known = orderByRows(texts)
  if (known) return known
  const days = [...new Set(texts)]
  const ahead = (order: DayOrder) => days.filter((text) => (readDayIn(text, order, locale, today) ?? '') > today).length
  const [dayFirst, monthFirst] = [ahead('day'), ahead('month')]
  if (dayFirst !== monthFirst) return dayFirst < monthFirst ? 'day' : 'month'
  return isMonthFirst(locale) && texts.some((text) => text.includes('/')) ? 'month' : 'day'
}

/** Reads the days of a column that comes in, each in the order of the others. */
export function dayReader(texts: string[], locale: string, today: string): (text: string) => string | undefined {
  const order = orderByRows(texts)
  const known = new Map<string, string | undefined>()
  return (text) => {
    if (!known.has(text)) known.set(text, readDayIn(text, order, locale, today))
    return known.get(text)
  }
}

/** The sign before the coins. Where no amount shows any, the one that groups no thousands: `digits` is how many may follow it. */
export function decimalMarkIn(texts: string[], usual: DecimalMark, digits = 2): DecimalMark {
  const last = texts.map((text) => /([.,])(?:\d{1,2}|\d{4,20})\D*$/.exec(text)?.[1]).find(Boolean)
  if (last) return last === ',' ? ',' : '.'
  const group = digits < 3 && texts.map((text) => /\d([.,])\d{3}(?!\d)/.exec(text)?.[1]).find(Boolean)
  return group ? (group === ',' ? '.' : ',') : usual
}

/** Reads the amounts of a column that comes in, each in the form of the others: "45,000" is no pay of 45. */
export function amountReader(texts: string[], locale: string, digits = 2): (text: string) => number | undefined {
  const usual = readNumber('1,250', locale) === 1250 ? '.' : ','
  const mark = decimalMarkIn(texts, usual, digits)
  const form = mark === ',' ? 'de' : 'en'
  return (text) => readNumber(text, form)
}
