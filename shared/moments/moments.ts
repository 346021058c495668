export type Moment = {
  label: 'laterToday' | 'inOneHour' | 'tomorrowMorning' | 'tomorrowAfternoon' | 'mondayMorning'
  date: Date
}

const hour = 3_600_000

/** The usual times to which people put something off. */
export function buildReminderPresets(now: Date): Moment[] {
  const at = (days: number, clock: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, clock, 0, 0, 0)
  // On a Monday the coming one is a week away.
  const toMonday = (8 - now.getDay()) % 7 || 7
  const quarter = hour / 4
  return [
    ...(now.getHours() < 17 ? [{ label: 'laterToday' as const, date: at(0, 18) }] : []),
    ...(now.getHours() >= 17 && now.getHours() < 23
      ? [{ label: 'inOneHour' as const, date: new Date(Math.ceil((now.getTime() + hour) / quarter) * quarter) }]
      : []),
    { label: 'tomorrowMorning', date: at(1, 8) },
    { label: 'tomorrowAfternoon', date: at(1, 13) },
    { label: 'mondayMorning', date: at(toMonday, 8) },
  ]
}
