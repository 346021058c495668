import { inPieces } from '~/backend/server/inPieces'
import type { WorkingHours } from '~/packages/core/calendar/workingHours'
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { addDays } from '~/packages/core/time/days'

/** `outside`: nothing is planned, but they do not work then. `away`: on leave, or on a day off. */
export type Availability = 'free' | 'busy' | 'outside' | 'away'
export type Span = { start: number; end: number }
/** What is known of a person between two instants. */
export type Planned = {
  busy: Span[]
  /** Days on which they are not at work, the last one included, or only between two times. */
  leave: { start_date: string; end_date: string; off_from?: string | null; off_until?: string | null }[]
  /** Where they are on a day. */
  zoneOn: (day: string) => string
  /** When they can be met on a day of the week, Monday being 1; none on a day off. */
  hoursOn: (weekday: number) => WorkingHours | undefined
  /** Whether somebody has chosen these hours for them. */
  hasChosenHours?: boolean
}

const minute = 60_000
const step = 15 * minute
const day = 24 * 60 * minute

const overlap = (one: Span, other: Span) => one.start < other.end && other.start < one.end

/** Monday is 1, Sunday 7. */
const isoWeekday = (date: string): number => new Date(`${date}T12:00:00Z`).getUTCDay() || 7

/** Whether somebody is at work, as their own clock shows it. What lies after midnight may belong to the day before. */
function presenceOf({ leave, zoneOn, hoursOn }: Planned, span: Span): 'here' | 'outside' | 'away' {
  const zone = zoneOn(new Date(span.start).toISOString().slice(0, 10))
  const wall = (instant: number) => {
    const { date, time } = dateToZonedWallTime(new Date(instant), zone)
    return { date, at: `${date}T${time}` }
  }
  const [start, end] = [wall(span.start), wall(span.end)]
  /** The day whose hours it begins in. */
  let workday: string | undefined
  let reached = start.at
  // Where one day begins as the one before ends, it goes on.
  for (const date of [addDays(start.date, -1), start.date, addDays(start.date, 1)]) {
    const hours = hoursOn(isoWeekday(date))
    if (!hours || `${date}T${hours.from}` > reached) continue
    const until = `${hours.until > hours.from ? date : addDays(date, 1)}T${hours.until}`
    if (until <= reached) continue
    workday ??= date
    reached = until
  }
  const date = workday ?? start.date
  const isOff = leave.some(
    ({ start_date, end_date, off_from, off_until }) =>
      start_date <= date &&
      date <= end_date &&
      (!off_from || !off_until || (start.at < `${date}T${off_until}` && `${date}T${off_from}` < end.at)),
  )
  if (isOff || !hoursOn(isoWeekday(date))) return 'away'
  return end.at <= reached && workday ? 'here' : 'outside'
}

export function availabilityOf(planned: Planned, span: Span): Availability {
  const presence = presenceOf(planned, span)
  if (presence === 'away') return 'away'
  if (planned.busy.some((one) => overlap(one, span))) return 'busy'
  return presence === 'outside' ? 'outside' : 'free'
}

type Booked = { length: number; before: number; after: number }

/** The quarters of an hour at which something may begin. */
function* quartersIn(search: Span) {
  for (let start = Math.ceil(search.start / step) * step; start < search.end; start += step) yield start
}

/** All times at which somebody can be booked, each with the minutes around it free as well: at whole and half hours of their own clock. */
export async function bookableTimes(person: Planned, { length, before, after }: Booked, search: Span): Promise<Span[]> {
  const every = length < 2 * step ? 15 : 30
  const zone = person.zoneOn(new Date(search.start).toISOString().slice(0, 10))
  const times: Span[] = []
  await inPieces(quartersIn(search), (start) => {
    if (Number(dateToZonedWallTime(new Date(start), zone).time.slice(3)) % every) return
    const span = { start, end: start + length }
    const around = { start: start - before, end: span.end + after }
    if (!person.busy.some((one) => overlap(one, around)) && presenceOf(person, span) === 'here') times.push(span)
  })
  return times
}

/** Whoever plans something and has chosen no hours comes at those of the others, too, by their own clock. */
export function atHoursOf(others: Planned[], planner: Planned): Planned {
  const chosen = others.filter((one) => one.hasChosenHours)
  if (planner.hasChosenHours || chosen.length === 0) return planner
  const hoursOn = (weekday: number) => {
    const usual = planner.hoursOn(weekday)
    if (!usual) return undefined
    const all = [usual, ...chosen.flatMap((one) => one.hoursOn(weekday) ?? [])]
    const [from = ''] = all.map((hours) => hours.from).toSorted()
    const [latest = ''] = all
      .map((hours) => hours.until)
      .toSorted()
      .toReversed()
    // Nights end where the day begins again.
    return { from, until: all.some((hours) => hours.until <= hours.from) ? from : latest }
  }
  return { ...planner, hoursOn }
}

const mostSlots = 3
const mostOnDay = 2

/** The first times at which everybody is free, with a pause between them. */
export async function findSlots(people: Planned[], length: number, search: Span): Promise<Span[]> {
  const slots: Span[] = []
  let next = search.start
  await inPieces(quartersIn({ ...search, end: search.end - length + 1 }), (start) => {
    if (start < next || slots.length === mostSlots) return
    const span = { start, end: start + length }
    if (!people.every((person) => availabilityOf(person, span) === 'free')) return
    slots.push(span)
    const isFull = slots.filter((slot) => start - slot.start < day / 2).length >= mostOnDay
    next = isFull ? start + day / 2 : span.end + 60 * minute
  })
  return slots
}
