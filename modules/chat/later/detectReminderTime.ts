import { browserZone, dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { dateOf } from '~/shared/ui/days'

type Found = {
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
type Candidate = Found & { phrase: string; index: number }

/** When a message speaks of meeting, as far as it says so. */
export type ReminderSuggestion = Found & { detectedPhrase: string }

const ranks = { high: 0, medium: 1, low: 2 }
const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const dayName =
  '(mon(?:day)?|tue(?:s(?:day)?)?|wed(?:nesday)?|thu(?:rs?(?:day)?)?|fri(?:day)?|sat(?:urday)?|sun(?:day)?)'
const amount = '(\\d{1,3}|an?|one|two|three|four)'
const amounts: Record<string, number> = { a: 1, an: 1, one: 1, two: 2, three: 3, four: 4 }
const amountOf = (word = '') => amounts[word.toLowerCase()] ?? Number(word)

const two = (part: number) => String(part).padStart(2, '0')
const timeOf = (date: Date) => `${two(date.getHours())}:${two(date.getMinutes())}`
const inDays = (now: Date, days: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() + days)

/** Every place where whole words fit, with what they mean. */
function find(text: string, words: string, read: (groups: string[], after: string) => Found | undefined): Candidate[] {
  return [...text.matchAll(new RegExp(`\\b(?:${words.replaceAll(' ', '\\s+')})(?!\\w)`, 'gi'))].flatMap((match) => {
    const [phrase, ...groups] = match
    const found = read(groups, text.slice(match.index + phrase.length, match.index + phrase.length + 10))
    return found ? [{ ...found, phrase, index: match.index }] : []
  })
}

function findTimes(text: string, now: Date): Candidate[] {
  const read = (hours: number, minutes: number): Found | undefined => {
    if (hours > 23 || minutes > 59) return undefined
    const time = `${two(hours)}:${two(minutes)}`
    // What is over for today is meant for tomorrow.
    const resolvedDate = inDays(now, time > timeOf(now) ? 0 : 1)
    return { confidence: 'high', category: 'explicit_time', resolvedDate, resolvedTime: time }
  }
  return [
    ...find(text, '(?:at )?(\\d{1,2})(?:[:.](\\d{2}))?\\s?([ap])\\.?m', ([hours, minutes = '0', half = '']) =>
      Number(hours) > 12 ? undefined : read((Number(hours) % 12) + (/p/i.test(half) ? 12 : 0), Number(minutes)),
    ),
    ...find(text, '(?:at )?(\\d{1,2}):(\\d{2})(?!\\s?[ap]\\.?m)', ([hours, minutes]) =>
      read(Number(hours), Number(minutes)),
    ),
    ...find(text, '(?:at )?noon', () => read(12, 0)),
  ]
}

const partsOfDay: Record<string, string> = { morning: '09:00', afternoon: '14:00', evening: '18:00', night: '20:00' }

function findDays(text: string, now: Date): Candidate[] {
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
function resolveDay(name: string, now: Date, isNext: boolean): Date | undefined {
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

function findWeeks(text: string, now: Date): Candidate[] {
  const read = (resolvedDate: Date): Found => ({ confidence: 'medium', category: 'relative_week_month', resolvedDate })
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  return [
    ...find(text, `${dayName} next week|next ${dayName} week`, ([first, second]) => {
      const resolved = resolveDay(first ?? second ?? '', now, true)
      return resolved && read(resolved)
    }),
    ...find(text, 'next week', () => read(resolveDay('mon', now, true) ?? now)),
    ...find(text, 'next month', () => read(new Date(year, month + 1, 1))),
    ...find(text, `in ${amount} weeks?`, ([weeks]) => read(inDays(now, 7 * amountOf(weeks)))),
    ...find(text, `in ${amount} months?`, ([months]) => read(new Date(year, month + amountOf(months), day))),
  ]
}

const meet = '(?:meet|catch up|hop on|sync|connect|chat|discuss|talk|schedule|plan|regroup)'
const planning = [
  `let'?s ${meet}`,
  `we should ${meet}`,
  'we need to (?:meet|talk|discuss|sync|catch up)',
  'can we (?:meet|hop on|catch up|sync|connect|chat|discuss|talk|schedule|set up)',
  'are you (?:free|available)',
  '(?:reminder|remind me) to',
  "don'?t forget to",
  'remember to',
  '(?:set up|schedule|book|arrange)(?: a)? (?:meeting|call|chat|sync|catch-up|catch up|catchup)',
  'when works? (?:for you|best)',
  'what time works',
  'want to grab (?:coffee|lunch|dinner|breakfast|drinks)',
  'how about we',
  `does ${dayName} work`,
]

export const findPlanningLanguage = (text: string): Candidate[] =>
  planning.flatMap((words) => find(text, words, () => ({ confidence: 'low', category: 'planning_language' })))

function findDurations(text: string, now: Date): Candidate[] {
  const later = (minutes: number): Found => {
    const at = new Date(now.getTime() + minutes * 60_000)
    return { confidence: 'high', category: 'duration_range', resolvedDate: inDays(at, 0), resolvedTime: timeOf(at) }
  }
  return [
    ...find(text, `in ${amount} (?:minutes?|mins?)`, ([minutes]) => later(amountOf(minutes))),
    ...find(text, `in ${amount} (?:hours?|hrs?)`, ([hours]) => later(60 * amountOf(hours))),
  ]
}

const findRanges = (text: string): Candidate[] =>
  find(text, '\\d{1,3}\\s?(?:-|–|to)\\s?\\d{1,3} (?:minutes|mins|hours|hrs|days|weeks)', () => ({
    confidence: 'low',
    category: 'duration_range',
  }))

/** "next Tuesday at 15:00" is one moment, though two phrases name it. */
function combine(candidates: Candidate[], text: string): Candidate[] {
  const day = candidates.find(({ resolvedDate, category }) => resolvedDate && !/time|range/.test(category))
  const time = candidates.find(({ category }) => category === 'explicit_time')
  if (!day || !time) return []
  const index = Math.min(day.index, time.index)
  const end = Math.max(day.index + day.phrase.length, time.index + time.phrase.length)
  return [{ ...day, confidence: 'high', resolvedTime: time.resolvedTime, index, phrase: text.slice(index, end) }]
}

function clockIn(zone: string): Date {
  const { date, time } = dateToZonedWallTime(new Date(), zone)
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  const now = dateOf(date)
  now.setHours(hours, minutes)
  return now
}

/** The time that a message being written speaks of, for a reminder. Longer texts are no appointments. */
export function detectReminderTime(
  written: string,
  zone = browserZone(),
  now = clockIn(zone),
): ReminderSuggestion | null {
  if (!written.trim()) return null
  const text = written.slice(0, 2000).replace(/[‘’]/g, "'")
  const all = [
    ...findTimes(text, now),
    ...findDays(text, now),
    ...findNamedDays(text, now),
    ...findWeeks(text, now),
    ...findPlanningLanguage(text),
    ...findDurations(text, now),
    ...findRanges(text),
  ]
  const isPlanned = all.some(({ category }) => category !== 'duration_range')
  const kept = all.filter(
    ({ confidence, category }) => isPlanned || confidence !== 'low' || category !== 'duration_range',
  )
  const [first] = [...combine(kept, text), ...kept].toSorted(
    (one, other) => ranks[one.confidence] - ranks[other.confidence] || one.index - other.index,
  )
  if (!first) return null
  const { phrase, index: _, ...found } = first
  return { ...found, detectedPhrase: phrase }
}

/** What the dialog begins with: to five minutes, which may reach into the next hour or day. */
export function applyReminderSuggestion({ confidence, resolvedDate, resolvedTime }: ReminderSuggestion): {
  day?: Date
  time?: string
} {
  if (!resolvedDate || confidence === 'low') return {}
  if (confidence === 'medium' || !resolvedTime) return { day: resolvedDate }
  const [hours = 0, minutes = 0] = resolvedTime.split(':').map(Number)
  const at = new Date(resolvedDate)
  at.setHours(hours, Math.round(minutes / 5) * 5)
  return { day: at, time: timeOf(at) }
}
