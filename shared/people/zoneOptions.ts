import { cityInZone, zoneName } from '~/packages/core/calendar/zoneName'
import { browserZone, knownZone } from '~/packages/core/calendar/zonedTime'

/** "UTC+05:30", and what it is in minutes. */
function offsetOf(zone: string, now: Date): { words: string; minutes: number } {
  const parts = new Intl.DateTimeFormat('en', { timeZone: zone, timeZoneName: 'longOffset' }).formatToParts(now)
  const offset = parts.find(({ type }) => type === 'timeZoneName')?.value.replace('GMT', '') || '+00:00'
  const [hours = 0, minutes = 0] = offset.slice(1).split(':').map(Number)
  return { words: `UTC${offset}`, minutes: (offset.startsWith('-') ? -1 : 1) * (hours * 60 + minutes) }
}

/** All time zones, UTC before those of places, found by "UTC", their offset and the names of cities. */
export function zoneOptions(
  now: Date,
  known: string,
  cities?: Map<string, string>,
): { value: string; label: string; keywords?: string }[] {
  // Browsers know UTC, and leave it out of their list. What is stored may be a word that no clock goes by.
  const zones = [
    ...new Set([browserZone(), knownZone(known) ?? 'UTC', 'UTC', ...Intl.supportedValuesOf('timeZone')]),
  ].map((zone) => ({ zone, name: zoneName(zone), ...offsetOf(zone, now) }))
  const placesOf = new Map<string, number>()
  for (const { name } of zones) placesOf.set(name, (placesOf.get(name) ?? 0) + 1)
  return zones
    .toSorted(
      (one, other) =>
        Number(other.zone === 'UTC') - Number(one.zone === 'UTC') ||
        one.minutes - other.minutes ||
        one.zone.localeCompare(other.zone),
    )
    .map(({ zone, name, words }) => ({
      value: zone,
      // Some languages call the clocks of many countries "Central European Time".
      label: `(${words}) ${placesOf.get(name) === 1 ? name : `${cityInZone(zone)} · ${name}`}`,
      keywords: [zone.replaceAll('_', ' '), cities?.get(zone)].filter(Boolean).join(' '),
    }))
}
