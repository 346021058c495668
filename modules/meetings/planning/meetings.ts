import { addDays, dateOf, dayOf } from '~/shared/ui/days'

/** A meeting as it is written down: on one day, from one time of day until another. */
export type MeetingPlan = {
  title: string
  day: string | null
  from: string | null
  until: string | null
  /** Colleagues besides the host. */
  people: string[]
  /** Where it is: a place, or the address of a call. */
  place: string
}

const minutesOf = (time: string): number => {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return hours * 60 + minutes
}
const lastMinute = 24 * 60 - 1

function timeOf(minutes: number): string {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  return `${String(hours).padStart(2, '0')}:${String(rest).padStart(2, '0')}`
}

/** Begins with the next half hour that is still to come, and lasts as long. */
export function newPlan(now: Date): MeetingPlan {
  const from = (Math.floor((now.getHours() * 60 + now.getMinutes()) / 30) + 1) * 30
  const isLate = from + 30 > lastMinute
  return {
    title: '',
    day: isLate ? addDays(dayOf(now), 1) : dayOf(now),
    from: isLate ? '09:00' : timeOf(from),
    until: isLate ? '09:30' : timeOf(from + 30),
    people: [],
    place: '',
  }
}

/** A meeting that begins at another time lasts as long as before. */
export function startAt(plan: MeetingPlan, from: string | null): MeetingPlan {
  if (!from || !plan.from || !plan.until) return { ...plan, from }
  const end = minutesOf(from) + Math.max(0, minutesOf(plan.until) - minutesOf(plan.from))
  return { ...plan, from, until: timeOf(Math.min(end, lastMinute)) }
}

const instantOf = (day: string, time: string): Date => {
  const date = dateOf(day)
  date.setMinutes(minutesOf(time))
  return date
}

const timeOfDay = (date: Date) => timeOf(date.getHours() * 60 + date.getMinutes())

export const planTimes = (start: Date, end: Date): Pick<MeetingPlan, 'day' | 'from' | 'until'> => ({
  day: dayOf(start),
  from: timeOfDay(start),
  until: timeOfDay(end),
})

export type MeetingProblems = Partial<Record<'title' | 'day' | 'from' | 'until', 'missing' | 'wrong'>>

export function meetingProblems({ title, day, from, until }: MeetingPlan): MeetingProblems {
  return {
    ...(!title.trim() && { title: 'missing' }),
    ...(!day && { day: 'missing' }),
    ...(!from && { from: 'missing' }),
    ...(!until && { until: 'missing' }),
    ...(from && until && until <= from && { until: 'wrong' }),
  }
}

/** Where in time a plan stands; undefined while something is missing. */
export function spanOf({ day, from, until }: MeetingPlan): { start: Date; end: Date } | undefined {
  return day && from && until ? { start: instantOf(day, from), end: instantOf(day, until) } : undefined
}
