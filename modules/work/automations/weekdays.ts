/** As schedules name them. */
export const weekdays = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']

export function weekdayName(day: string, language: string, weekday: 'short' | 'long'): string {
  const place = weekdays.indexOf(day)
  // The first of January 2024 was a Monday.
  const date = new Date(Date.UTC(2024, 0, 1 + place))
  return place === -1 ? day : date.toLocaleDateString(language, { weekday, timeZone: 'UTC' })
}
