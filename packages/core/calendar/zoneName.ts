import { translations } from '~/packages/core/translations'
import { knownZone } from './zonedTime'

/** "Mexico City" of "America/Mexico_City". */
export const cityInZone = (zone: string): string => (zone.split('/').at(-1) ?? zone).replaceAll('_', ' ')

/** The clock of a place as people call it: "Mexico City Time", "Hora estándar central", "Mitteleuropäische Zeit". */
export function zoneName(zone: string, locale = translations.language): string {
  const timeZone = knownZone(zone)
  if (!timeZone) return zone
  if (/^(Etc\/)?(UTC|GMT)$/.test(timeZone)) return 'UTC'
  // Browsers know cities by their English names alone. American English would say "CST" of Mexico City, and mean Chicago.
  const format = /^en\b/.test(locale)
    ? new Intl.DateTimeFormat('en-001', { timeZone, timeZoneName: 'shortGeneric' })
    : new Intl.DateTimeFormat(locale, { timeZone, timeZoneName: 'longGeneric' })
  const name = format.formatToParts().find(({ type }) => type === 'timeZoneName')?.value ?? cityInZone(zone)
  return name.charAt(0).toLocaleUpperCase(locale) + name.slice(1)
}
