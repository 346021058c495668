/** What a clock on the wall shows: "2026-05-14" and "09:30". */
export type WallTime = { date: string; time: string }

const clocks = new Map<string, Intl.DateTimeFormat>()

/** Making a format takes as long as reading many clocks by it. A zone that this machine does not know reads as UTC. */
function clockOf(zone: string): Intl.DateTimeFormat {
  const known = clocks.get(zone)
  if (known) return known
  const make = (timeZone: string) =>
    new Intl.DateTimeFormat('en-US', {
      timeZone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
    })
  let clock: Intl.DateTimeFormat
  try {
    clock = make(zone)
  } catch {
    clock = make('UTC')
  }
  clocks.set(zone, clock)
  return clock
}

/** The clock of a zone at an instant, as if it were the one of UTC. */
function readClock(instant: number, zone: string): number {
  const parts = { year: 0, month: 1, day: 1, hour: 0, minute: 0, second: 0 }
  for (const { type, value } of clockOf(zone).formatToParts(instant)) {
    if (type in parts) parts[type as keyof typeof parts] = Number(value)
  }
  return Date.UTC(parts.year, parts.month - 1, parts.day, parts.hour % 24, parts.minute, parts.second)
}

/** The instant at which that clock shows in the zone. */
export function zonedWallTimeToDate(date: string, time: string, zone: string): Date {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number)
  const [hour = 0, minute = 0] = time.split(':').map(Number)
  const wanted = Date.UTC(year, month - 1, day, hour, minute)
  // The difference to UTC is that of the guess, which may lie on the other side of a change of clocks.
  const guess = wanted + wanted - readClock(wanted, zone)
  return new Date(guess + wanted - readClock(guess, zone))
}

export function dateToZonedWallTime(instant: Date | string, zone: string): WallTime {
  const shown = new Date(readClock(new Date(instant).getTime(), zone)).toISOString()
  return { date: shown.slice(0, 10), time: shown.slice(11, 16) }
}

/** How far the clocks of a zone are ahead of UTC at an instant. */
export const timeZoneOffsetMinutes = (timeZone: string, instantMs: number): number =>
  Math.round((readClock(instantMs, timeZone) - instantMs) / 60_000)

/** A stored zone as far as this machine knows it: calendars elsewhere and earlier forms have names of their own for some. */
export function knownZone(zone: string | null | undefined): string | undefined {
  if (!zone) return undefined
  try {
    new Intl.DateTimeFormat('en', { timeZone: zone })
    return zone
  } catch {
    return undefined
  }
}

export const browserZone = (): string => new Intl.DateTimeFormat().resolvedOptions().timeZone
