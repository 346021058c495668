/** The instant that a clock in some time zone shows: "2026-05-14", "09:30", "Asia/Tokyo". */
export function zonedWallTimeToDate(day: string, time: string, zone: string): Date {
  const asUtc = Date.parse(`${day}T${time}Z`)
  const offsetAt = (moment: number) => {
    const parts = new Intl.DateTimeFormat('en-CA', {
      timeZone: zone,
      hourCycle: 'h23',
      dateStyle: 'short',
      timeStyle: 'medium',
    }).format(moment)
    return Date.parse(`${parts.replace(', ', 'T')}Z`) - Math.floor(moment / 1000) * 1000
  }
  // Near a change of the clock the first guess may lie on its other side.
  const guess = asUtc - offsetAt(asUtc)
  return new Date(asUtc - offsetAt(guess))
}

export const ownTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone

export type Due = { day: string | null; time: string | null; zone: string }

/** The three columns that belong together. A time without a day means nothing. */
export function dueColumns({ day, time, zone }: Due) {
  if (!day) return { due_date: null, due_time_specified: false, due_timezone: null }
  if (!time) return { due_date: day, due_time_specified: false, due_timezone: null }
  return { due_date: zonedWallTimeToDate(day, time, zone).toISOString(), due_time_specified: true, due_timezone: zone }
}

type DueRow = { due_date: string | null; due_time_specified: boolean | null; due_timezone: string | null }

/** The same as clocks in its own time zone show it. */
export function readDue({ due_date, due_time_specified, due_timezone }: DueRow): Due {
  const zone = due_timezone ?? ownTimeZone()
  if (!due_date || !due_time_specified) return { day: due_date?.slice(0, 10) ?? null, time: null, zone }
  const [day = null, time = ''] = new Date(due_date).toLocaleString('sv-SE', { timeZone: zone }).split(' ')
  return { day, time: time.slice(0, 5), zone }
}
