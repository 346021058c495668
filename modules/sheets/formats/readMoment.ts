import { plainDigits } from '~/packages/core/languages/plainDigits'
import { plainLetters } from '~/packages/core/languages/plainLetters'
import { readTime } from '~/packages/core/time/times'
import { readDayIn } from '~/shared/records/columnReaders'
import { toSerial } from './dates'
import { timePatternOf, usualDateFormat } from './customs'
import type { Reading, Way } from './readValue'

const lettersOf = (text: string) => (plainLetters(text).match(/[\p{L}\p{M}]+/gu) ?? []).join('')
const months = Array.from({ length: 12 }, (_, month) => new Date(2026, month, 2))
const week = Array.from({ length: 7 }, (_, day) => new Date(2026, 0, day + 1))

const words = new Map<string, { days: Set<string>; weekdays: Set<string> }>()

/** All letters of a day in a language: "may", "demaiode", "年月日". */
function wordsOf(locale: string) {
  const before = words.get(locale)
  if (before) return before
  const days = new Set(['年月日', '月日', '년월일', '월일'])
  for (const month of ['short', 'long'] as const)
    for (const more of [{}, { day: 'numeric' }, { day: 'numeric', year: 'numeric' }] as const) {
      const format = new Intl.DateTimeFormat(locale, { month, ...more })
      for (const date of months) {
        days.add(lettersOf(format.format(date)))
        const name = lettersOf(format.formatToParts(date).find(({ type }) => type === 'month')?.value ?? '')
        days.add(name)
        if (/^[a-z]{4,}$/.test(name)) days.add(name.slice(0, 3))
      }
    }
  const weekdays = new Set(
    (['short', 'long'] as const).flatMap((weekday) => {
      const format = new Intl.DateTimeFormat(locale, { weekday })
      return week.map((date) => lettersOf(format.format(date)))
    }),
  )
  // Where months are numbered, as in "5月", no letters are left of some.
  days.delete('')
  const found = { days, weekdays }
  words.set(locale, found)
  return found
}

const numeric = /^(?:\d{4}([./-])\s?\d{1,2}\1\s?\d{1,2}\.?|\d{1,2}([./-])\s?\d{1,2}[./-]\s?(?:\d{4}|\d\d)\.?)$/
/** Two numbers may be a share or a size, so a day without its year has slashes or a last dot. */
const withoutYear = /^(?:\d{1,2}\/\d{1,2}|\d{1,2}\.\s?\d{1,2}\.)$/

/** "14 May", "12-May-26", "14. mai 2026", "2026年5月14日", but not "12 sets": no other word may stand there. */
function isNamedDay(text: string, locale: string): boolean {
  const numbers = text.match(/\d+/g) ?? []
  if (numbers.length === 0 || numbers.length > 3 || !/^[\d\p{L}\p{M}\s.,'’/ºª-]+$/u.test(text)) return false
  const typed = text.replace(/(\d)(?:st|nd|rd|th|er|º|ª)(?![\p{L}\p{M}])/iu, '$1')
  const letters = lettersOf(typed)
  const isNumbered = /[月월]|thang/.test(letters)
  if (isNumbered && numbers.length < 2) return false
  return [locale, 'en'].some((language) => {
    const { days, weekdays } = wordsOf(language)
    const first = lettersOf(/^[^\d\s,]+/.exec(typed)?.[0] ?? '')
    return days.has(letters) || (weekdays.has(first) && days.has(letters.slice(first.length)))
  })
}

/** No day lies nearer to others of its year than the middle one. */
const today = () => `${new Date().getFullYear()}-07-02`

/** The day number of a text that is a day and nothing else. */
function readDate(written: string, { locale, order, isFile }: Way): number | undefined {
  // Both are October in Hindi.
  const text = written.replace('अक्तू', 'अक्टू')
  if (text.length > 50 || !/\d/.test(text)) return undefined
  const isDay =
    numeric.test(text) || (!isFile && withoutYear.test(text)) || (/\p{L}/u.test(text) && isNamedDay(text, locale))
  const day = isDay && readDayIn(text, order, locale, today())
  return day ? toSerial(Date.parse(day)) : undefined
}

/** The number that is nearest to a moment, as files have it. */
const exact = (value: number) => Math.round(value * 86_400_000) / 86_400_000

/** "9:30", "9:30:15", "9:30 pm", "오후 3:20", "15時20分", "9h30". A share of a day; "27:15" is more than one. */
function readClock(text: string): { value: number; hasSeconds: boolean } | undefined {
  const isClock =
    /(?<![\d:])\d{1,5}:[0-5]\d(?!\d)|\d\s?[時时点點시]|^\d{1,2}h\d\d$/.test(text) || /\d\s?[ap]\.?\s?m\.?$/i.test(text)
  if (!isClock || text.length > 30) return undefined
  const [, hours, minutes, seconds] = /^(\d{1,5}):([0-5]\d)(?::([0-5]\d(?:\.\d+)?))?$/.exec(text) ?? []
  if (hours) {
    const value = (Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds ?? 0)) / 86_400
    return { value, hasSeconds: Number(seconds ?? 0) > 0 }
  }
  const [part = '', rest = ''] = /:\d\d:([0-5]\d)(?!\d)/.exec(text) ?? []
  const time = readTime(part ? text.replace(part, part.slice(0, 3)) : text)
  if (!time) return undefined
  const [hour = 0, minute = 0] = time.split(':').map(Number)
  return { value: (hour * 3600 + minute * 60 + Number(rest)) / 86_400, hasSeconds: Number(rest) > 0 }
}

const withSeconds = (pattern: string) => pattern.replace('mm', 'mm:ss')

const joints = new Map<string, string>()

/** The word between a day and its time: "14 May 2026 at 9:30", "14. Mai 2026 um 09:30". */
function jointOf(locale: string): string {
  const known = joints.get(locale)
  if (known !== undefined) return known
  const parts = new Intl.DateTimeFormat(locale, { dateStyle: 'long', timeStyle: 'short' }).formatToParts()
  const before = parts[parts.findIndex(({ type }) => type === 'hour') - 1]?.value ?? ''
  // In "5月14日 9:30" it belongs to the day.
  const joint = /^[\s,]/.test(before) ? before.trimEnd() : ''
  joints.set(locale, joint)
  return joint
}

/** A day, a time, or a day with its time. */
export function readMoment(typed: string, way: Way): Reading | undefined {
  const text = plainDigits(typed)
    .replaceAll(/\p{Cf}/gu, '')
    .trim()
  const dateFormat = usualDateFormat(way.locale)
  const day = readDate(text, way)
  if (day !== undefined) return { value: day, format: { numberFormat: 'date', dateFormat } }
  const clock = readClock(text)
  if (clock) {
    const pattern = clock.value >= 1 ? '[h]:mm' : timePatternOf(way.locale)
    const isUsual = clock.value < 1 && !clock.hasSeconds
    const look = isUsual ? {} : { dateFormat: clock.hasSeconds ? withSeconds(pattern) : pattern }
    return { value: clock.value, format: { numberFormat: 'time', ...look } }
  }
  const start = text.search(/(?<!\d)\d{1,2}:\d\d/)
  if (start < 4) return undefined
  // "오후" and "下午" stand before the time.
  const [half = ''] = /(?<=\s)\p{L}{2,3}\s?$/u.exec(text.slice(0, start)) ?? []
  for (const at of [start, start - half.length]) {
    const before = text.slice(0, at).replace(/[\sT,،]+$/, '')
    const joint = jointOf(way.locale)
    const date = readDate(joint && before.endsWith(joint) ? before.slice(0, -joint.length) : before, way)
    const time = date === undefined ? undefined : readClock(text.slice(at).replace(/(?<=:\d\d(?:\.\d+)?)Z$/, ''))
    if (date === undefined || !time || time.value >= 1) continue
    const pattern = timePatternOf(way.locale)
    return {
      value: exact(date + time.value),
      format: { numberFormat: 'date', dateFormat: `${dateFormat} ${time.hasSeconds ? withSeconds(pattern) : pattern}` },
    }
  }
  return undefined
}
