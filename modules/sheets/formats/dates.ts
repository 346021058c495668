const day = 86_400_000
/** Day 0 of all spreadsheets, so that day 1 of January 1900 is 2, as files of other programs have it. */
const firstDay = Date.UTC(1899, 11, 30)

export const toSerial = (moment: Date | number): number => (Number(moment) - firstDay) / day

/** A day number as a moment; its hours count as they are written, in every time zone. */
export const fromSerial = (serial: number): Date => new Date(Math.round(serial * 86_400) * 1000 + firstDay)

/** This very moment as the clock on the wall shows it. */
export function serialNow(now = new Date()): number {
  return toSerial(now.getTime() - now.getTimezoneOffset() * 60_000)
}

function readMoment(value: string | number | null): Date | undefined {
  const moment = typeof value === 'number' ? fromSerial(value) : new Date(typeof value === 'string' ? value : NaN)
  return Number.isNaN(moment.getTime()) ? undefined : moment
}

const two = (number: number) => String(number).padStart(2, '0')
const tokens = /\[(?:h+|m+|s+)\]|YYYY|YY|MMMM|MMM|MM|M|DDDD|DDD|DD|D|HH|H|hh|h|mm|ss|A/g

const lengths: { [unit: string]: number | undefined } = { h: 3_600_000, m: 60_000, s: 1000 }

const monthNames = new Map<string, string>()
function monthName(moment: Date, month: 'long' | 'short', locale: string): string {
  const key = `${locale} ${month} ${moment.getUTCMonth()}`
  // With a day beside it a month stands in the form that dates want.
  const parts = () => new Intl.DateTimeFormat(locale, { month, day: 'numeric', timeZone: 'UTC' }).formatToParts(moment)
  const name = monthNames.get(key) ?? parts().find(({ type }) => type === 'month')?.value ?? ''
  monthNames.set(key, name)
  return name
}

/** A day number, or a date as text, by a pattern such as "DD/MM/YYYY" or "hh:mm A". What is no date stays as it is. */
export function formatDateValue(value: string | number | null, pattern: string, locale = 'en'): string {
  // Hours that are owed: half an hour below nought is -0:30, not -1:30.
  if (typeof value === 'number' && value < 0 && pattern.includes('['))
    return `-${formatDateValue(-value, pattern, locale)}`
  const moment = readMoment(value)
  if (!moment) return String(value ?? '')
  const [year, month, date] = [moment.getUTCFullYear(), moment.getUTCMonth() + 1, moment.getUTCDate()]
  const [hours, minutes, seconds] = [moment.getUTCHours(), moment.getUTCMinutes(), moment.getUTCSeconds()]
  const written: { [token: string]: () => string | number } = {
    YYYY: () => year,
    YY: () => two(year % 100),
    MMMM: () => monthName(moment, 'long', locale),
    MMM: () => monthName(moment, 'short', locale),
    MM: () => two(month),
    M: () => month,
    DDDD: () => moment.toLocaleDateString(locale, { weekday: 'long', timeZone: 'UTC' }),
    DDD: () => moment.toLocaleDateString(locale, { weekday: 'short', timeZone: 'UTC' }),
    DD: () => two(date),
    D: () => date,
    HH: () => two(hours),
    H: () => hours,
    hh: () => two(hours % 12 || 12),
    h: () => hours % 12 || 12,
    mm: () => two(minutes),
    ss: () => two(seconds),
    A: () => (hours < 12 ? 'AM' : 'PM'),
  }
  /** All hours, minutes or seconds of a duration, also beyond a day: "[h]". */
  const counted = (token: string) =>
    String(Math.floor((moment.getTime() - firstDay) / (lengths[token[1] ?? ''] ?? day))).padStart(token.length - 2, '0')
  return pattern.replace(tokens, (token) => (token.startsWith('[') ? counted(token) : String(written[token]?.())))
}
