import { FormulaError, NUM, VALUE } from '~/modules/sheets/formulas/errors'
import { type Argument, flat, toNumber, toText, type Value } from '~/modules/sheets/formulas/values'
import { fromSerial, serialNow, toSerial } from '~/modules/sheets/formats/dates'
import { single } from './conditions'
import { define, type Functions } from './definition'

export const ofDays = (parameters: string, work: (day: number, ...more: number[]) => number) =>
  define(parameters, ['one'], (args) => {
    const days: number[] = []
    for (const one of args) {
      const day = toNumber(single(one))
      if (typeof day !== 'number') return day
      days.push(day)
    }
    const [first, ...more] = days
    if (first === undefined) return VALUE
    const result = work(first, ...more)
    return Number.isFinite(result) ? result : NUM
  })

const at = (year: number, month: number, day: number) =>
  toSerial(new Date(Date.UTC(year, month, day)).setUTCFullYear(year, month, day))

/** The same day some months on, or the last one of a shorter month. */
export function addMonths(day: number, months: number): number {
  const date = fromSerial(day)
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth() + Math.trunc(months)]
  return Math.min(at(year, month, date.getUTCDate()), at(year, month + 1, 0))
}

/**
 * The free days of a week, from Sunday on: the usual two, those of a number (1 to 7 for two days, 11 to 17 for one), or all that are 1
 * in "0000011", which begins on Monday.
 */
function weekendOf(value: Value): number[] | FormulaError {
  if (value === null) return [6, 0]
  const week = [1, 2, 3, 4, 5, 6, 0]
  if (typeof value === 'string' && /^[01]{7}$/.test(value))
    return value.includes('0') ? week.filter((_, at) => value[at] === '1') : VALUE
  const number = toNumber(value)
  if (typeof number !== 'number') return number
  const kind = Math.trunc(number)
  if (kind >= 1 && kind <= 7) return [(kind + 5) % 7, (kind + 6) % 7]
  return kind >= 11 && kind <= 17 ? [kind - 11] : NUM
}

const isWorkday = (day: number, weekend: number[], free: Set<number>) =>
  !weekend.includes(fromSerial(day).getUTCDay()) && !free.has(day)

const holidaysIn = (value: Argument | undefined) =>
  new Set(flat([value ?? null]).flatMap((one) => (typeof one === 'number' ? Math.floor(one) : [])))

/** Longer than anybody plans. */
const farthest = 200_000

type Given = Argument | undefined

/** How many days of work lie between two days, with both. */
export function workdaysBetween(start: Given, end: Given, weekend: Given, holidays: Given): Value {
  const [from, to] = [toNumber(single(start)), toNumber(single(end))]
  const [off, free] = [weekendOf(single(weekend)), holidaysIn(holidays)]
  if (typeof from !== 'number') return from
  if (typeof to !== 'number') return to
  if (off instanceof FormulaError) return off
  if (Math.abs(to - from) > farthest) return NUM
  let count = 0
  for (let day = Math.floor(Math.min(from, to)); day <= Math.max(from, to); day++)
    if (isWorkday(day, off, free)) count++
  return to < from ? -count : count
}

/** The day that lies so many days of work after another one, or before it. */
export function workdayAfter(start: Given, count: Given, weekend: Given, holidays: Given): Value {
  const [from, wanted] = [toNumber(single(start)), toNumber(single(count))]
  const [off, free] = [weekendOf(single(weekend)), holidaysIn(holidays)]
  if (typeof from !== 'number') return from
  if (typeof wanted !== 'number') return wanted
  if (off instanceof FormulaError) return off
  if (Math.abs(wanted) > farthest) return NUM
  let day = Math.floor(from)
  for (let left = Math.abs(Math.trunc(wanted)); left > 0;) {
    day += Math.sign(wanted)
    if (isWorkday(day, off, free)) left--
  }
  return day
}

function difference(start: number, end: number, unit: string): Value {
  if (end < start) return NUM
  const [from, to] = [fromSerial(start), fromSerial(end)]
  let months = (to.getUTCFullYear() - from.getUTCFullYear()) * 12 + to.getUTCMonth() - from.getUTCMonth()
  if (to.getUTCDate() < from.getUTCDate()) months -= 1
  const units: { [unit: string]: number } = {
    D: Math.floor(end) - Math.floor(start),
    M: months,
    Y: Math.floor(months / 12),
    YM: months % 12,
    // What is left after whole months, or after whole years.
    MD: Math.floor(end) - addMonths(Math.floor(start), months),
    YD: Math.floor(end) - addMonths(Math.floor(start), months - (months % 12)),
  }
  return units[unit.toUpperCase()] ?? NUM
}

export const days: Functions = {
  TODAY: define('', [], () => Math.floor(serialNow()), { isVolatile: true }),
  NOW: define('', [], () => serialNow(), { isVolatile: true }),
  DATE: ofDays('year, month, day', (year, month = 1, day = 1) => at(year < 1900 ? year + 1900 : year, month - 1, day)),
  TIME: ofDays('hours, minutes, seconds', (hours, minutes = 0, seconds = 0) => {
    const time = ((Math.trunc(hours) * 60 + Math.trunc(minutes)) * 60 + Math.trunc(seconds)) / 86_400
    return time < 0 ? NaN : time % 1
  }),
  YEAR: ofDays('date', (day) => fromSerial(day).getUTCFullYear()),
  MONTH: ofDays('date', (day) => fromSerial(day).getUTCMonth() + 1),
  DAY: ofDays('date', (day) => fromSerial(day).getUTCDate()),
  HOUR: ofDays('time', (day) => fromSerial(day).getUTCHours()),
  MINUTE: ofDays('time', (day) => fromSerial(day).getUTCMinutes()),
  SECOND: ofDays('time', (day) => fromSerial(day).getUTCSeconds()),
  WEEKDAY: ofDays('date, [type]', (day, type = 1) => {
    const weekday = fromSerial(day).getUTCDay()
    if (type === 3) return (weekday + 6) % 7
    // From 11 on the type says with which day a week begins: 11 with Monday, 17 with Sunday.
    const first = type === 2 ? 1 : type >= 11 && type <= 17 ? type - 10 : type === 1 ? 0 : NaN
    return ((weekday - first + 7) % 7) + 1
  }),
  ISOWEEKNUM: ofDays('date', (day) => {
    const thursday = Math.floor(day) + 4 - (fromSerial(day).getUTCDay() || 7)
    return Math.floor((thursday - at(fromSerial(thursday).getUTCFullYear(), 0, 1)) / 7) + 1
  }),
  DAYS: ofDays('end, start', (end, start = 0) => Math.floor(end) - Math.floor(start)),
  DATEVALUE: define('text', ['one'], ([text]) => {
    const written = single(text)
    if (written instanceof FormulaError) return written
    const day = typeof written === 'string' && /[/:a-z]|\d[-.]\d+[-.]/i.test(written) ? toNumber(written) : VALUE
    return typeof day === 'number' ? Math.floor(day) : day
  }),
  EDATE: ofDays('start, months', (start, months = 0) => addMonths(start, months)),
  EOMONTH: ofDays('start, months', (start, months = 0) => {
    const date = fromSerial(start)
    return at(date.getUTCFullYear(), date.getUTCMonth() + Math.trunc(months) + 1, 0)
  }),
  DATEDIF: define('start, end, unit', ['one'], ([start, end, unit]) => {
    const [from, to] = [toNumber(single(start)), toNumber(single(end))]
    if (typeof from !== 'number') return from
    return typeof to === 'number' ? difference(from, to, toText(single(unit))) : to
  }),
  NETWORKDAYS: define('start, end, [holidays]', ['one', 'one', 'range'], ([start, end, holidays]) =>
    workdaysBetween(start, end, null, holidays),
  ),
  WORKDAY: define('start, days, [holidays]', ['one', 'one', 'range'], ([start, count, holidays]) =>
    workdayAfter(start, count, null, holidays),
  ),
}
