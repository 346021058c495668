import { text, type Text } from '~/packages/core/text'

export const weekdays = {
  monday: text('shop:weekday.monday', 'Monday'),
  tuesday: text('shop:weekday.tuesday', 'Tuesday'),
  wednesday: text('shop:weekday.wednesday', 'Wednesday'),
  thursday: text('shop:weekday.thursday', 'Thursday'),
  friday: text('shop:weekday.friday', 'Friday'),
  saturday: text('shop:weekday.saturday', 'Saturday'),
  sunday: text('shop:weekday.sunday', 'Sunday'),
} satisfies Record<string, Text>
export type Weekday = keyof typeof weekdays

export type DayHours = { open: string; close: string; closed: boolean }

const textOf = (value: unknown, usual: string) => (typeof value === 'string' && value ? value.slice(0, 5) : usual)

/** The hours of a weekday as they are stored. Without any a venue is open in the week, and closed on the weekend. */
export function hoursOf(stored: unknown, day: Weekday): DayHours {
  const days: Record<string, unknown> = typeof stored === 'object' && stored !== null ? { ...stored } : {}
  const found = days[day]
  const hours: Record<string, unknown> = typeof found === 'object' && found !== null ? { ...found } : {}
  const isWeekend = day === 'saturday' || day === 'sunday'
  return {
    open: textOf(hours.open, '09:00'),
    close: textOf(hours.close, '17:00'),
    closed: found === undefined ? isWeekend : hours.closed === true,
  }
}
