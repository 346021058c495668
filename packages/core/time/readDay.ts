import { plainDigits } from '~/packages/core/languages/plainDigits'
import { addDays, dateOf, dayOf, nextWorkWeek } from './days'
import { monthOf as monthAbroad } from './writtenDay'

/** Without accents and points. Signs of other letters stay: in Bengali they are all that tells January from June. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f\u0591-\u05c7\u064b-\u065f]/g, '')
    .toLowerCase()

const wordsIn = (text: string): string[] => text.match(/[\p{L}\p{M}]+/gu) ?? []

function namesOf(locale: string, options: Intl.DateTimeFormatOptions, type: 'month' | 'weekday', dates: Date[]) {
  const format = new Intl.DateTimeFormat(locale, options)
  return dates.map((date) => plain(format.formatToParts(date).find((part) => part.type === type)?.value ?? ''))
}

/** Its place among the names, where three letters are enough if they begin one alone: "jui" may be two months. */
function placeOf(word: string, ...lists: string[][]): number {
  for (const names of lists) {
    // In "tháng 3" the number says which it is.
    if (names.some((name) => /\d/.test(name))) continue
    const whole = names.indexOf(word)
    if (whole !== -1) return whole
    const begun = word.length < 3 ? [] : names.filter((name) => name.startsWith(word))
    if (begun.length > 0) return begun.length === 1 ? names.indexOf(begun[0]!) : -1
  }
  return -1
}

const months = Array.from({ length: 12 }, (_, month) => new Date(2026, month, 1))

/** Of a whole day as the locale writes it: "15 ม.ค. 2027", "1 בינואר", "1 d’ag.". */
function writtenMonth(words: string[], locale: string): number {
  const typed = words.join('')
  for (const month of ['short', 'long'] as const) {
    for (const year of [undefined, 'numeric'] as const) {
      const format = new Intl.DateTimeFormat(locale, { day: 'numeric', month, year })
      const written = months.map((date) => wordsIn(plain(format.format(date))).join(''))
      if (new Set(written).size === 12 && written.includes(typed)) return written.indexOf(typed)
    }
  }
  return -1
}

/** What stands around the numbers of a day: "年", "월", "tháng", and the weekday. */
function wordsAround(locale: string): Set<string> {
  const fields = new Intl.DisplayNames(locale, { type: 'dateTimeField' })
  const week = Array.from({ length: 7 }, (_, day) => new Date(2026, 0, day + 1))
  const names = [
    ...(['day', 'month', 'year'] as const).map((field) => plain(fields.of(field) ?? '')),
    ...(['short', 'long'] as const).flatMap((weekday) => namesOf(locale, { weekday }, 'weekday', week)),
    ...(['short', 'long'] as const).map((month) =>
      plain(new Intl.DateTimeFormat(locale, { day: 'numeric', month, year: 'numeric' }).format(months[0])),
    ),
  ]
  return new Set(names.flatMap(wordsIn))
}

function monthOf(word: string, locale: string): number {
  return placeOf(
    word,
    namesOf(locale, { month: 'long' }, 'month', months),
    namesOf(locale, { month: 'long', day: 'numeric' }, 'month', months),
    namesOf(locale, { month: 'short', day: 'numeric' }, 'month', months),
  )
}

const weekdays = new Map<string, string[]>()

/** The longest first. In Vietnamese they are numbered: "Thứ 4". */
function weekdaysOf(locale: string): string[] {
  const before = weekdays.get(locale)
  if (before) return before
  const week = Array.from({ length: 7 }, (_, day) => new Date(2026, 0, day + 1))
  const forms = (['short', 'long'] as const).flatMap((weekday) => [{ weekday }, { weekday, day: 'numeric' } as const])
  const names = forms.flatMap((form) => namesOf(locale, form, 'weekday', week).map((name) => name.replace(/\.$/, '')))
  const known = [...new Set(names)].filter(Boolean).toSorted((one, other) => other.length - one.length)
  weekdays.set(locale, known)
  return known
}

/** Weekdays go first: "mar." may be one in French and Spanish, and no month. Japanese and Chinese ones stand behind. */
function withoutWeekday(typed: string, locale: string): string {
  for (const name of weekdaysOf(locale)) {
    const rest = typed.startsWith(name) ? typed.slice(name.length) : ''
    if (rest && !/^[\p{L}\p{M}\d]/u.test(rest)) return rest.replace(/^[\s.,،]{1,4}/, '')
    const [whole = ''] = typed.split(')')
    const head = whole.endsWith(name) ? whole.slice(0, -name.length) : ''
    if (/[日\s(,]$/.test(head)) return head.replace(/[\s(,]{1,3}$/, '')
  }
  return typed
}

/** "Today", "tomorrow", "next week", "Friday": the next one to come. */
function readWord(text: string, locale: string, today: string): string | undefined {
  const relative = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' })
  for (const days of [0, 1, -1]) if (plain(relative.format(days, 'day')) === text) return addDays(today, days)
  if (plain(relative.format(1, 'week')) === text) return nextWorkWeek(today, locale)
  const ahead = Array.from({ length: 7 }, (_, days) => addDays(today, days + 1))
  const weekday = placeOf(text, namesOf(locale, { weekday: 'long' }, 'weekday', ahead.map(dateOf)))
  return ahead[weekday]
}

/** The year that brings the day closest to today: in December "3 Jan" means the next one. */
function nearestYear(month: number, date: number, today: string): number {
  const now = dateOf(today)
  const distance = (year: number) => Math.abs(new Date(year, month, date).getTime() - now.getTime())
  const year = now.getFullYear()
  return [year, year - 1, year + 1].reduce((best, other) => (distance(other) < distance(best) ? other : best))
}

function wholeYear(typed: string, today: string, locale: string): number {
  const year = Number(typed)
  // Thailand counts 543 years more.
  if (typed.length > 2) return year > 2400 ? year - 543 : year
  const now = dateOf(today).getFullYear()
  const century = Math.floor(now / 100) * 100
  const common = century + year > now + 20 ? century + year - 100 : century + year
  const thai = 2500 + year - 543
  return locale.startsWith('th') && thai < now + 10 && Math.abs(thai - now) < Math.abs(common - now) ? thai : common
}

/** Who writes "2027-03-05", but puts the day first wherever no year stands before it. */
const yearFirstAlone = /^(?:en-ZA|fr-CA)\b/

/** Lists hold thousands of days, and asking how a locale writes them takes much longer than reading one. */
const orders = new Map<string, { isMonthFirst: boolean; first: string | undefined; hasDots: boolean }>()

function orderOf(locale: string) {
  const before = orders.get(locale)
  if (before) return before
  const types = new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'numeric' })
    .formatToParts()
    .map(({ type }) => type)
  const parts = new Intl.DateTimeFormat(locale).formatToParts()
  const order = {
    isMonthFirst: types.indexOf('month') < types.indexOf('day') && !yearFirstAlone.test(locale),
    first: parts[0]?.type,
    hasDots: parts.some(({ value }) => value.trim() === '.'),
  }
  orders.set(locale, order)
  return order
}

/** Whether "5/4" is a day in May. */
export const isMonthFirst = (locale: string): boolean => orderOf(locale).isMonthFirst

/** Reads a day as people type it: "14.5.", "5/14/26", "May 14", "2026-05-14", "tomorrow". */
export function readDay(text: string, locale: string, today: string): string | undefined {
  const typed = plain(plainDigits(text).trim())
  if (!/\d/.test(typed)) return readWord(typed, locale, today)
  const rest = withoutWeekday(typed, locale)
  return readNumbers(rest, locale, today) ?? (rest === typed ? undefined : readNumbers(typed, locale, today))
}

function readNumbers(typed: string, locale: string, today: string): string | undefined {
  const numbers = typed.match(/\d+/g) ?? []
  const words = wordsIn(typed)
  const months =
    words.length === 0
      ? []
      : [
          writtenMonth(words, locale),
          ...words.map((word) => monthOf(word, locale)),
          ...words.map((word) => monthAbroad(word) - 1),
        ]
  const month = months.find((place) => place !== -1)
  const usual = orderOf(locale)
  // Nobody writes dots between numbers with the month first, but where all days have them.
  const hasDots = /^\d+\.\s*\d/.test(typed) && !usual.hasDots
  const isDayFirst = hasDots || !usual.isMonthFirst
  // Swedes write 14/5-26 and 26-05-14.
  const startsWithYear =
    usual.first === 'year' && !yearFirstAlone.test(locale) && !hasDots && !(isDayFirst && typed.includes('/'))
  const isShortYearFirst = numbers.length === 3 && numbers[2]!.length < 3 && startsWithYear
  const isYearFirst = (numbers[0]?.length ?? 0) > 2 || isShortYearFirst
  const hasMonthFirst = isYearFirst || !isDayFirst
  const rest = isYearFirst ? numbers.slice(1) : numbers.slice(0, 2)
  const year = isYearFirst ? numbers[0] : numbers[month === undefined ? 2 : 1]
  // One digit too many or too few is a slip, not a year in the far future or past.
  if (year && year.length !== 4 && year.length > 2) return undefined
  if (month === undefined) {
    const around = words.length > 0 ? wordsAround(locale) : new Set<string>()
    if (words.some((word) => !around.has(word)) || rest.length !== 2 || numbers.length > 3) return undefined
  }

  const [first = 0, second = 0] = rest.map(Number)
  const date = month !== undefined ? first : hasMonthFirst ? second : first
  const place = month ?? (hasMonthFirst ? first : second) - 1
  const found = new Date(year ? wholeYear(year, today, locale) : nearestYear(place, date, today), place, date)
  return found.getMonth() === place && found.getDate() === date ? dayOf(found) : undefined
}
