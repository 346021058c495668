import { directionOf } from '~/packages/core/languages/directionOf'
import { languageOfTag, storedFormats } from '~/packages/core/languages/formats'

/** Days are kept as the database keeps them: "2026-05-14". They have no hour and no time zone. */

export function dayOf(date: Date): string {
  const pad = (part: number, length: number) => String(part).padStart(length, '0')
  return `${pad(date.getFullYear(), 4)}-${pad(date.getMonth() + 1, 2)}-${pad(date.getDate(), 2)}`
}

export function dateOf(day: string): Date {
  const [year = 0, month = 1, date = 1] = day.split('-').map(Number)
  return new Date(year, month - 1, date)
}

/** Whether there is such a day: no month has the number 14. */
export function isDay(text: string): boolean {
  const date = new Date(`${text}T00:00:00Z`)
  return /^\d{4}-\d{2}-\d{2}$/.test(text) && !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text)
}

export function addDays(day: string, count: number): string {
  const date = dateOf(day)
  date.setDate(date.getDate() + count)
  return dayOf(date)
}

type WeekInfo = { firstDay: number; weekend: number[] }

declare global {
  // oxlint-disable-next-line typescript/no-namespace -- the compiler does not know this part of the browser yet
  namespace Intl {
    interface Locale {
      getWeekInfo?: () => WeekInfo
      weekInfo?: WeekInfo
    }
  }
}

/** The week of the company's country, in whichever language somebody works there. Visitors have that of their language. */
function weekInfo(locale: string): WeekInfo {
  const { country } = storedFormats()
  const weeks = new Intl.Locale(locale, country ? { region: country } : {})
  return weeks.getWeekInfo?.() ?? weeks.weekInfo ?? { firstDay: 1, weekend: [6, 7] }
}

/** 0 for Sunday to 6 for Saturday, as the country begins its week. */
export function firstWeekday(locale: string): 0 | 1 | 2 | 3 | 4 | 5 | 6 {
  return ([0, 1, 2, 3, 4, 5, 6] as const)[weekInfo(locale).firstDay % 7] ?? 1
}

export function startOfWeek(day: string, locale: string): string {
  return addDays(day, -((dateOf(day).getDay() - firstWeekday(locale) + 7) % 7))
}

export const isWeekend = (day: string, locale: string): boolean =>
  weekInfo(locale).weekend.includes(dateOf(day).getDay() || 7)

/** Weeks of work begin on Mondays for everybody: what people of two languages hand in covers the same days. */
export const mondayOf = (day: string): string => addDays(day, -((dateOf(day).getDay() + 6) % 7))

/** The day on which people are back at work: a Monday, or a Sunday where the weekend is Friday and Saturday. */
export function nextWorkWeek(today: string, locale: string): string {
  const { weekend } = weekInfo(locale)
  let day = addDays(startOfWeek(today, locale), 7)
  while (weekend.includes(dateOf(day).getDay() || 7)) day = addDays(day, 1)
  return day
}

const formats = new Map<string, Intl.DateTimeFormat>()

/** Making a format takes as long as writing many days with it. */
function format(day: string, locale: string, options: Intl.DateTimeFormatOptions): string {
  const key = locale + JSON.stringify(options)
  // In no time zone but one, as people travel with an open page.
  const known = formats.get(key) ?? new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' })
  formats.set(key, known)
  const date = dateOf(day)
  const whole = known.format(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()))
  // Some shorten the month alone: "31 de des. del 2026" and "31 дек. 2026 г." leave no room in a column.
  const isShort = options.month === 'short' || options.dateStyle === 'medium'
  const text = isShort ? whole.replaceAll(/ del? /g, ' ').replace(/\sг\.$/, '') : whole
  // Behind a number in Latin letters its day would go to the left of it, and the month to the other side.
  return directionOf(languageOfTag(locale)) === 'rtl' ? `\u200f${text}` : text
}

export const writeDay = (day: string, locale: string): string => format(day, locale, { dateStyle: 'medium' })

/** "May 2026", from a month ("2026-05") or a day in it. Anything else stays as it is. */
export function writeMonth(month: string, locale: string): string {
  const day = isDay(month) ? month : `${month}-01`
  // Finnish cuts no month short beside a year.
  const length = locale.startsWith('fi') ? 'long' : 'short'
  return isDay(day) ? format(day, locale, { month: length, year: 'numeric' }) : month
}

/** Where a day with its month and year is wider than columns are: "2026年10月20日". */
const longNames = /^(?:ar|ja|vi|zh)\b/

/** "May 14", with the year when it is not this one. */
export function shortDay(day: string, locale: string, today: string): string {
  const year = day.slice(0, 4) === today.slice(0, 4) ? undefined : 'numeric'
  const month = year && longNames.test(locale) ? 'numeric' : 'short'
  return format(day, locale, { month, day: 'numeric', year })
}

/** How many days later the second one is. Rounded, as a day in which the clock changes has 23 or 25 hours. */
export const daysBetween = (first: string, second: string): number =>
  Math.round((dateOf(second).getTime() - dateOf(first).getTime()) / 86_400_000)

/** "Yesterday", "Today", "Tomorrow", and any other day as "May 14". */
export function nearDay(value: string, locale: string, today: string): string {
  const distance = daysBetween(today, value)
  if (Math.abs(distance) > 1) return shortDay(value, locale, today)
  const name = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(distance, 'day')
  return name.charAt(0).toLocaleUpperCase(locale) + name.slice(1)
}

/** A day as a strip of seven shows it, and its whole name, which begins with what is seen. */
export function dayOnStrip(day: string, locale: string) {
  const date = dateOf(day)
  const weekday = date.toLocaleDateString(locale, { weekday: 'short' })
  const number = date.getDate()
  const month = date.toLocaleDateString(locale, { month: 'long', year: 'numeric' })
  return { weekday, number, name: `${weekday} ${number}, ${month}` }
}
