import { translations } from '~/packages/core/translations'
import { knownZone } from './zonedTime'

/** The clock of a place: "Europe/London", and in other letters than Latin ones as it is called there: "توقيت المملكة المتحدة". */
export function zoneName(zone: string, locale = translations.language): string {
  const timeZone = knownZone(zone)
  if (!timeZone) return zone
  const format = new Intl.DateTimeFormat(locale, { timeZone, timeZoneName: 'shortGeneric' })
  const name = format.formatToParts().find(({ type }) => type === 'timeZoneName')?.value
  return !name || /\p{Script=Latin}/u.test(name) ? zone.replaceAll('_', ' ') : name
}
