import { browserZone, dateToZonedWallTime, zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'
import { addDays } from '~/shared/ui/days'
import type { WrittenTime } from '~/modules/chat/messages/chatMessage'

const times =
  /\b(?:(today|tomorrow) )?(?:at )?(\d{1,2})(?::(\d{2}))?(?: ?([ap])\.?m\b\.?)?(?![\d:%.,]*\d)(?: (today|tomorrow)\b)?/gi

/** The times in a text, as instants: "tomorrow at 15:00" is another hour for a colleague elsewhere. */
export function findWrittenTimes(content: string, timezone = browserZone(), now = Date.now()): WrittenTime[] {
  return [...content.matchAll(times)].flatMap(([text, before, hours = '', minutes, half, after]) => {
    const hour = half ? (Number(hours) % 12) + (half.toLowerCase() === 'p' ? 12 : 0) : Number(hours)
    // A number alone is no time.
    if ((!minutes && !half) || hour > 23 || Number(minutes ?? 0) > 59) return []
    const isTomorrow = (before ?? after)?.toLowerCase() === 'tomorrow'
    const day = addDays(dateToZonedWallTime(new Date(now), timezone).date, isTomorrow ? 1 : 0)
    const at = zonedWallTimeToDate(day, `${hour}:${minutes ?? '00'}`, timezone)
    return [{ timestamp: at.toISOString(), timezone, text: text.trim() }]
  })
}

/** A text in which the times of people elsewhere stand by the reader's clock. */
export function withOwnTimes(text: string, times: WrittenTime[], locale: string, zone = browserZone()): string {
  let rest = text
  let read = ''
  for (const time of times) {
    const at = time.timezone === zone ? -1 : rest.indexOf(time.text)
    if (at === -1) continue
    const { dateLabel, timeLabel } = zonedDateTimeLabels(time.timestamp, zone, locale)
    read += `${rest.slice(0, at)}${dateLabel} ${timeLabel}`
    rest = rest.slice(at + time.text.length)
  }
  return read + rest
}

/** Day and hour of an instant in a zone, as the reader writes them; today and tomorrow by these names. */
export function zonedDateTimeLabels(instant: string, timeZone: string, locale: string, now = Date.now()) {
  const date = new Date(instant)
  const dayOf = (moment: Date | number) => new Intl.DateTimeFormat('en-CA', { timeZone }).format(moment)
  const ahead = [0, 1].find((days) => dayOf(now + days * 86_400_000) === dayOf(date))
  const dateLabel =
    ahead === undefined
      ? new Intl.DateTimeFormat(locale, { timeZone, weekday: 'short', month: 'short', day: 'numeric' }).format(date)
      : new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(ahead, 'day')
  const timeLabel = new Intl.DateTimeFormat(locale, { timeZone, timeStyle: 'short' }).format(date)
  return { dateLabel, timeLabel }
}
