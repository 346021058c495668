import type { CalendarEvent } from './calendarEvent'

export type Birthday = { userId: string; name: string; month: number; day: number }

export const birthdayCalendar = 'birthdays'

type Look = { color?: string; formatTitle?: (name: string) => string }

/** The birthdays of people between two instants, each a whole day. */
export function buildBirthdayEvents(
  people: Birthday[],
  { fromISO, toISO }: { fromISO: string; toISO: string },
  { color = 'pink', formatTitle = (name) => `🎂 ${name}` }: Look = {},
): CalendarEvent[] {
  const [from, to] = [new Date(fromISO), new Date(toISO)]
  // Also false for a date that cannot be read.
  if (!(from <= to)) return []
  const years = Array.from(
    { length: to.getFullYear() - from.getFullYear() + 1 },
    (_, after) => from.getFullYear() + after,
  )
  return people.flatMap(({ userId, name, month, day }) =>
    years.flatMap((year): CalendarEvent[] => {
      const isLeapYear = new Date(year, 1, 29).getMonth() === 1
      const shown = month === 2 && day === 29 && !isLeapYear ? 28 : day
      const start = new Date(year, month - 1, shown)
      if (start.getMonth() !== month - 1 || start.getDate() !== shown || start < from || start > to) return []
      return [
        {
          id: `birthday:${userId}:${year}`,
          title: formatTitle(name),
          start: start.toISOString(),
          end: new Date(year, month - 1, shown, 23, 59).toISOString(),
          allDay: true,
          color,
          calendarId: birthdayCalendar,
          readOnlySource: 'birthday',
        },
      ]
    }),
  )
}
