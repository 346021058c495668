import { translations } from '~/packages/core/translations'
import { browserZone, knownZone, timeZoneOffsetMinutes } from './zonedTime'
import { zoneName } from './zoneName'

type Options = { locale?: string; here?: string }

/** When something is by the clock of its place, "Sunday, 3 January 2027, 10:00–10:30 · Bahrain Time", for whoever has another one. */
export function timeThere(
  start: string,
  end: string,
  zone: string | null | undefined,
  { locale = translations.language, here = browserZone() }: Options = {},
): string | undefined {
  const timeZone = knownZone(zone)
  const at = Date.parse(start)
  if (!timeZone || timeZoneOffsetMinutes(timeZone, at) === timeZoneOffsetMinutes(here, at)) return undefined
  const format = new Intl.DateTimeFormat(locale, { dateStyle: 'full', timeStyle: 'short', timeZone })
  return `${format.formatRange(at, Date.parse(end))} · ${zoneName(timeZone, locale)}`
}
