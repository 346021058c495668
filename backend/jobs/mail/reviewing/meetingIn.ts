import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { dayIn } from '~/packages/core/meetings/dayIn'

const about =
  /(?<!\p{L})(?:meet|meeting|call|talk|visit|lunch|coffee|møte|møtes|møtet|ringe|prate|besøk|lunsj|kaffe)(?!\p{L})/iu
const months = 'jan feb mar apr may jun jul aug sep oct nov dec'.split(' ')
/** Where they begin otherwise in Norwegian. */
const norwegian: Record<string, string> = { mai: 'may', okt: 'oct', des: 'dec' }
const dayAndMonth = /(?<![\d.])(\d{1,2})(?:st|nd|rd|th|\.)? (?:of )?(\p{L}{3,9})(?!\p{L})/iu
const monthAndDay = /(?<!\p{L})(\p{L}{3,9}) (\d{1,2})(?:st|nd|rd|th)?(?![\d:])/iu
const wholeDate = /(?<!\d)(\d{4})-(\d{2})-(\d{2})(?!\d)/
const clock = /(?<![\d:.])(\d{1,2})[:.](\d{2}) ?(am|pm)?(?!\d|\.\d)/i
const hourOnly = /(?<![\d:.])(\d{1,2}) ?(am|pm)(?!\p{L})/iu
const afterWord = /(?<!\p{L})(?:at|kl\.?|klokken|klokka) (\d{1,2})(?![\d.:])/iu

const pad = (part: number) => String(part).padStart(2, '0')

/** "14:30" for "2.30 pm". */
function timeIn(sentence: string): string | undefined {
  const [, hour, minute = '0', half] = clock.exec(sentence) ?? []
  const [, whole, wholeHalf] = hourOnly.exec(sentence) ?? afterWord.exec(sentence) ?? []
  const said = Number(hour ?? whole ?? NaN)
  const part = (half ?? wholeHalf)?.toLowerCase()
  const hours = part === 'pm' && said < 12 ? said + 12 : part === 'am' && said === 12 ? 0 : said
  return hours < 24 && Number(minute) < 60 ? `${pad(hours)}:${pad(Number(minute))}` : undefined
}

function monthOf(word = ''): number {
  const start = word.slice(0, 3).toLowerCase()
  return months.indexOf(norwegian[start] ?? start) + 1
}

/** The day that a sentence names, as the calendar writes it; of a month without a year the next one to come. */
function dateIn(sentence: string, today: string): string | undefined {
  const whole = wholeDate.exec(sentence)
  if (whole) return whole[0]
  const [, firstDay, firstMonth] = dayAndMonth.exec(sentence) ?? []
  const [, secondMonth, secondDay] = monthAndDay.exec(sentence) ?? []
  const [month, day] = monthOf(firstMonth) ? [monthOf(firstMonth), firstDay] : [monthOf(secondMonth), secondDay]
  if (!month || !day) return dayIn(sentence, today) ?? undefined
  const date = `${pad(month)}-${pad(Number(day))}`
  const year = Number(today.slice(0, 4))
  return `${date < today.slice(5) ? year + 1 : year}-${date}`
}

/** Not the dot of "kl. 10" or "3. mars". */
const sentenceEnd = /[!?\n]|(?<!\d|kl)\.(?= |$)/i
const longest = 4000
const hour = 3_600_000

/** What a clock on the wall shows at an instant: "2027-03-14T10:00". */
export function wallTimeAt(instant: Date | string, zone: string): string {
  const { date, time } = dateToZonedWallTime(instant, zone)
  return `${date}T${time}`
}

/**
 * When a mail wants to meet: a sentence that names a day and a time, in a mail that speaks of meeting. As people write it, without a
 * zone: it holds by the clock of whoever reads it.
 */
export function meetingIn(text: string, receivedAt: string, zone: string): { start: string; end: string } | undefined {
  const said = text.slice(0, longest)
  if (!about.test(said)) return undefined
  const received = wallTimeAt(receivedAt, zone)
  for (const sentence of said.split(sentenceEnd)) {
    const [day, time] = [dateIn(sentence, received.slice(0, 10)), timeIn(sentence)]
    if (!day || !time) continue
    const start = `${day}T${time}`
    const counted = Date.parse(`${start}Z`)
    // Not the 31st of April.
    const isThere = counted > 0 && new Date(counted).toISOString().startsWith(start)
    if (isThere && start > received) return { start, end: new Date(counted + hour).toISOString().slice(0, 16) }
  }
  return undefined
}
