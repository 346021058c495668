import { addDays, dateOf, dayOf, nextWorkWeek } from './days'

const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()

function namesOf(locale: string, options: Intl.DateTimeFormatOptions, type: 'month' | 'weekday', dates: Date[]) {
  const format = new Intl.DateTimeFormat(locale, options)
  return dates.map((date) => plain(format.formatToParts(date).find((part) => part.type === type)?.value ?? ''))
}

/** Its place among the names, where three letters are enough. */
function placeOf(word: string, ...lists: string[][]): number {
  for (const names of lists) {
    const place = names.findIndex((name) => name === word || (word.length >= 3 && name.startsWith(word)))
    if (place !== -1) return place
  }
  return -1
}

function monthOf(word: string, locale: string): number {
  const months = Array.from({ length: 12 }, (_, month) => new Date(2026, month, 1))
  return placeOf(
    word,
    namesOf(locale, { month: 'long' }, 'month', months),
    namesOf(locale, { month: 'long', day: 'numeric' }, 'month', months),
    namesOf(locale, { month: 'short', day: 'numeric' }, 'month', months),
  )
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

function wholeYear(typed: string, today: string): number {
  const year = Number(typed)
  if (typed.length > 2) return year
  const century = Math.floor(dateOf(today).getFullYear() / 100) * 100
  return century + year > dateOf(today).getFullYear() + 20 ? century + year - 100 : century + year
}

/** Reads a day as people type it: "14.5.", "5/14/26", "May 14", "2026-05-14", "tomorrow". */
export function readDay(text: string, locale: string, today: string): string | undefined {
  const typed = plain(text.trim())
  const numbers = typed.match(/\d+/g) ?? []
  const words = typed.match(/\p{L}+/gu) ?? []
  if (numbers.length === 0) return readWord(typed, locale, today)

  const month = words.map((word) => monthOf(word, locale)).find((place) => place !== -1)
  const order = new Intl.DateTimeFormat(locale).formatToParts().map((part) => part.type)
  const isYearFirst = (numbers[0]?.length ?? 0) > 2
  // Nobody writes dots between numbers with the month first.
  const isMonthFirst = isYearFirst || (!/^\d+\.\s*\d/.test(typed) && order.indexOf('month') < order.indexOf('day'))
  const rest = isYearFirst ? numbers.slice(1) : numbers.slice(0, 2)
  const year = isYearFirst ? numbers[0] : numbers[month === undefined ? 2 : 1]
  if (month === undefined && (words.length > 0 || rest.length !== 2 || numbers.length > 3)) return undefined

  const [first = 0, second = 0] = rest.map(Number)
  const date = month !== undefined ? first : isMonthFirst ? second : first
  const place = month ?? (isMonthFirst ? first : second) - 1
  const found = new Date(year ? wholeYear(year, today) : nearestYear(place, date, today), place, date)
  return found.getMonth() === place && found.getDate() === date ? dayOf(found) : undefined
}
