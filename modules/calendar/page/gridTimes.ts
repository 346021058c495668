import { addDays, dateOf, dayOf, daysBetween } from '~/shared/ui/days'

/** An hour of the grid has as many pixels as minutes. */
export const hourHeight = 60
export const minutesOfDay = 1440
export const step = 15

/** Minutes after the midnight on which the first day begins, as its clocks show them. */
export const minutesFrom = (first: string, time: Date): number =>
  daysBetween(first, dayOf(time)) * minutesOfDay + time.getHours() * 60 + time.getMinutes()

export function timeAt(first: string, minutes: number): Date {
  const day = dateOf(addDays(first, Math.floor(minutes / minutesOfDay)))
  day.setHours(0, ((minutes % minutesOfDay) + minutesOfDay) % minutesOfDay)
  return day
}

export const snap = (minutes: number): number => Math.round(minutes / step) * step

/** From when until when, without the days. */
export const writeSpan = (time: Intl.DateTimeFormat, { start, end }: { start: Date; end: Date }): string =>
  dayOf(start) === dayOf(end) ? time.formatRange(start, end) : `${time.format(start)} – ${time.format(end)}`
