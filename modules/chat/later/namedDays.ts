/** Words that name a day, as people write them in messages. */

export type Found = {
  confidence: 'high' | 'medium' | 'low'
  category:
    | 'explicit_time'
    | 'relative_day'
    | 'named_day'
    | 'relative_week_month'
    | 'planning_language'
    | 'duration_range'
  /** By the clock of whoever writes. */
  resolvedDate?: Date
  /** "15:30" */
  resolvedTime?: string
}
export type Candidate = Found & { phrase: string; index: number }

const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
export const dayName =
  '(mon(?:day)?|tue(?:s(?:day)?)?|wed(?:nesday)?|thu(?:rs?(?:day)?)?|fri(?:day)?|sat(?:urday)?|sun(?:day)?)'
export const amount = '(\\d{1,3}|an?|one|two|three|four)'
const amounts: Record<string, number> = { a: 1, an: 1, one: 1, two: 2, three: 3, four: 4 }
export const amountOf = (word = '') => amounts[word.toLowerCase()] ?? Number(word)

export const inDays = (now: Date, days: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() + days)

/** Every place where whole words fit, with what they mean. */
export function find(
  text: string,
  words: string,
  read: (groups: string[], after: string) => Found | undefined,
): Candidate[] {
  return [...text.matchAll(new RegExp(`\\b(?:${words.replaceAll(' ', '\\s+')})(?!\\w)`, 'gi'))].flatMap((match) => {
    const [phrase, ...groups] = match
    const found = read(groups, text.slice(match.index + phrase.length, match.index + phrase.length + 10))
    return found ? [{ ...found, phrase, index: match.index }] : []
  })
}

const partsOfDay: Record<string, string> = { morning: '09:00', afternoon: '14:00', evening: '18:00', night: '20:00' }

export function findDays(text: string, now: Date): Candidate[] {
  const read = (days: number, part?: string): Found => ({
    confidence: part ? 'high' : 'medium',
    category: 'relative_day',
    resolvedDate: inDays(now, days),
    resolvedTime: partsOfDay[part?.toLowerCase() ?? ''],
  })
  return [
    ...find(text, 'day after tomorrow', () => read(2)),
    ...find(text, '(?<!day after )tomorrow(?: (morning|afternoon|evening|night))?', ([part]) => read(1, part)),
    ...find(text, 'this (afternoon|evening)', ([part]) => read(0, part)),
    ...find(text, 'tonight', () => read(0, 'night')),
    ...find(text, `in ${amount} days?`, ([days]) => read(amountOf(days))),
  ]
}

/** The next such day after today; with `isNext` the one of the week that begins on Monday. */
export function resolveDay(name: string, now: Date, isNext: boolean): Date | undefined {
  const day = weekdays.indexOf(name.slice(0, 3).toLowerCase())
  if (day === -1) return undefined
  const fromMonday = (weekday: number) => (weekday + 6) % 7
  if (isNext) return inDays(now, 7 - fromMonday(now.getDay()) + fromMonday(day))
  return inDays(now, (day - now.getDay() + 7) % 7 || 7)
}

export function findNamedDays(text: string, now: Date): Candidate[] {
  const read = (name = '', isNext = false): Found | undefined => {
    const resolvedDate = resolveDay(name, now, isNext)
    return resolvedDate && { confidence: 'medium', category: 'named_day', resolvedDate }
  }
  return [
    ...find(text, `on ${dayName}`, ([name]) => read(name)),
    ...find(text, `this ${dayName}`, ([name]) => read(name)),
    ...find(text, `next ${dayName}`, ([name], after) => (/^\s*week/i.test(after) ? undefined : read(name, true))),
  ]
}

const letter = '[\\p{Script=Latin}\\p{Script=Cyrillic}\\p{Script=Greek}\\p{M}]'

/** Sunday first, as a language writes them in a sentence. */
const weekdaysIn = (language: string): string[] => {
  const format = new Intl.DateTimeFormat(language, { weekday: 'long' })
  return weekdays.map((_, day) => format.format(new Date(2026, 1, 1 + day)).toLocaleLowerCase(language))
}

/** "last", as languages have it before a weekday or after it. "vendredi dernier délai" is one that comes. */
const lastBefore = new RegExp(
  `(?<!${letter})(?:forrige|siste?|(?:letzt|vorig|vergangen)e[nr]?|pass?ad[ao]|últim[ao]|прошл${letter}+)\\s+$|(?:先週|前)の?$|(?<![晚早马])上个?$`,
  'iu',
)
const lastAfter = /^\s+(?:dernier(?! délai)|passé|pass?ad[ao]|الماضي|שעבר|האחרון)/iu

/**
 * Weekdays in the language of whoever writes, each as a whole word, without those that are over. Those in English have readers of
 * their own.
 */
export function findOwnDays(text: string, now: Date, language: string): Candidate[] {
  if (/^en\b/i.test(language)) return []
  const names = weekdaysIn(language)
  const words = new RegExp(`(?<!${letter})(?:${names.join('|')})(?!${letter})`, 'giu')
  return [...text.matchAll(words)].flatMap(({ 0: phrase, index }) => {
    const end = index + phrase.length
    if (lastBefore.test(text.slice(Math.max(0, index - 20), index)) || lastAfter.test(text.slice(end, end + 20)))
      return []
    const day = names.indexOf(phrase.toLocaleLowerCase(language))
    const resolvedDate = inDays(now, (day - now.getDay() + 7) % 7 || 7)
    return [{ confidence: 'medium', category: 'named_day', resolvedDate, phrase, index }]
  })
}

/** Whether a sentence names a date in a language: "3. oktober", "4 de mayo". */
function namesOwnDate(sentence: string, language: string): boolean {
  const format = new Intl.DateTimeFormat(language, { month: 'long', day: 'numeric' })
  const names = Array.from(
    { length: 12 },
    (_, place) => format.formatToParts(new Date(2026, place, 1)).find(({ type }) => type === 'month')?.value,
  )
  return new RegExp(`\\d\\.? ?(?:${letter}{1,3} )?(?:${names.join('|')})`, 'iu').test(sentence)
}

const months = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']
const month = `(?:${months.join('|')})`
const dates = new RegExp(`\\d(?:st|nd|rd|th)\\b|\\d[./-]\\d|\\d\\.? (?:of )?${month}|\\b${month}[a-z]* \\d`, 'i')
const datesWithMonth = new RegExp(
  `(\\d{1,2})(?:st|nd|rd|th|\\.)? (?:of )?(${month})|\\b(${month})[a-z]* (\\d{1,2})(?!\\d)`,
  'i',
)

/** The date that a sentence names, as "12 January" or "May 3rd", the next time that it comes. */
export function findDate(sentence: string, now: Date): Date | undefined {
  const [, day, name, nameBefore = '', dayAfter] = datesWithMonth.exec(sentence) ?? []
  const place = months.indexOf((name ?? nameBefore).toLowerCase())
  if (place === -1) return undefined
  const dateIn = (year: number) => new Date(year, place, Number(day ?? dayAfter))
  const date = dateIn(now.getFullYear())
  // Somebody may still write of last week.
  return date < inDays(now, -31) ? dateIn(now.getFullYear() + 1) : date
}

/**
 * The day of which a sentence speaks. Nothing where it names none or several, or a date, which nobody reads here: "not
 * tomorrow but on 12 January".
 */
export function findOnlyDay(sentence: string, now: Date, language: string): Date | undefined {
  if (dates.test(sentence) || namesOwnDate(sentence, language)) return undefined
  const read = (resolvedDate?: Date): Found => ({ confidence: 'medium', category: 'named_day', resolvedDate })
  const found = [
    ...findNamedDays(sentence, now),
    ...findDays(sentence, now),
    ...find(sentence, '(today|yesterday)', ([name]) => read(inDays(now, name?.toLowerCase() === 'today' ? 0 : -1))),
    ...find(sentence, '((?:mon|tues|wednes|thurs|fri|satur|sun)day)', ([name = '']) =>
      read(resolveDay(name, now, false)),
    ),
    ...findOwnDays(sentence, now, language),
  ].flatMap(({ resolvedDate }) => resolvedDate ?? [])
  // "next Friday" is a Friday, too.
  return new Set(found.map((day) => day.getDay())).size === 1 ? found[0] : undefined
}
