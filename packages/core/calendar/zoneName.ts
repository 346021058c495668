import { translations } from '~/packages/core/translations'
import { knownZone } from './zonedTime'

/** "Mexico City" of "America/Mexico_City". */
export const cityInZone = (zone: string): string => (zone.split('/').at(-1) ?? zone).replaceAll('_', ' ')

/** The clock of a place as people call it: "Mexico City Time", "Hora de Ciudad de México", "Central European Time". */
export function zoneName(zone: string, locale = translations.language): string {
  const timeZone = knownZone(zone)
  if (!timeZone) return zone
  if (/^(Etc\/)?(UTC|GMT)$/.test(timeZone)) return 'UTC'
  // American English has "CST" alone for Mexico City, and means Chicago.
  const language = locale.replace(/^en(-US)?(?=-u-|$)/, 'en-001')
  const say = (timeZoneName: 'shortGeneric' | 'longGeneric') =>
    new Intl.DateTimeFormat(language, { timeZone, timeZoneName })
      .formatToParts()
      .find(({ type }) => type === 'timeZoneName')?.value ?? cityInZone(zone)
  const short = say('shortGeneric')
  // Few know what "CET" stands for.
  const name = /^\p{Lu}+$/u.test(short) ? say('longGeneric') : short
  return name.charAt(0).toLocaleUpperCase(locale) + name.slice(1)
}
