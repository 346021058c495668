import { browserZone, dateToZonedWallTime, zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'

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
  const zone = due_timezone ?? browserZone()
  if (!due_date || !due_time_specified) return { day: due_date?.slice(0, 10) ?? null, time: null, zone }
  const { date: day, time } = dateToZonedWallTime(due_date, zone)
  return { day, time, zone }
}
