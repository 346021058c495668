import { plainDigits } from '~/packages/core/languages/plainDigits'

/** Times of day are kept as "09:30". Reads "9", "930", "21.30", "9:30 pm". */
export function readTime(text: string): string | undefined {
  const found = /^(\d{1,2})(?:\s*[:.,h]\s*|\s*)(\d{2})?\s*(?:([ap])\.?\s*m?\.?)?$/i.exec(plainDigits(text).trim())
  if (!found) return undefined
  const [, hours = '', minutes = '00', half] = found
  const isAfternoon = half?.toLowerCase() === 'p'
  if (half && (Number(hours) > 12 || Number(hours) === 0)) return undefined
  const hour = half ? (Number(hours) % 12) + (isAfternoon ? 12 : 0) : Number(hours)
  return hour < 24 && Number(minutes) < 60 ? `${String(hour).padStart(2, '0')}:${minutes}` : undefined
}

export function writeTime(time: string, locale: string): string {
  const [hours, minutes] = time.split(':').map(Number)
  return new Intl.DateTimeFormat(locale, { timeStyle: 'short' }).format(new Date(2026, 0, 1, hours, minutes))
}

/** "May 14, 2026, 9:30 AM". */
export const writeMoment = (moment: string | number | Date, locale: string): string =>
  new Date(moment).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' })

/** "2 hours ago"; never ahead of the clock. */
export function timeSince(at: string, now: Date, locale: string): string {
  const minutes = Math.max(0, Math.round((now.getTime() - Date.parse(at)) / 60_000))
  const words = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' })
  // "This minute" says nothing in many languages.
  if (minutes === 0) return words.format(0, 'second')
  if (minutes < 60) return words.format(-minutes, 'minute')
  if (minutes < 24 * 60) return words.format(-Math.round(minutes / 60), 'hour')
  const days = Math.round(minutes / (24 * 60))
  if (days < 30) return words.format(-days, 'day')
  return days < 365 ? words.format(-Math.round(days / 30), 'month') : words.format(-Math.round(days / 365), 'year')
}
