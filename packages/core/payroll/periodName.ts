type Period = { pay_period_start: string | null; pay_period_end: string | null }

const utcDay = (day: string) => new Date(`${day}T00:00Z`)

/** "May 2026" for a whole month, else "Jun 1 – 14, 2026". */
export function periodName({ pay_period_start: start, pay_period_end: end }: Period, language: string): string {
  if (!start || !end) return '—'
  const [first, last] = [utcDay(start), utcDay(end)]
  const isMonth =
    first.getUTCDate() === 1 && Date.UTC(first.getUTCFullYear(), first.getUTCMonth() + 1, 0) === last.getTime()
  if (!isMonth)
    return new Intl.DateTimeFormat(language, { dateStyle: 'medium', timeZone: 'UTC' }).formatRange(first, last)
  const name = new Intl.DateTimeFormat(language, { month: 'long', year: 'numeric', timeZone: 'UTC' }).format(first)
  return name.charAt(0).toLocaleUpperCase(language) + name.slice(1)
}

/** "May 1 – 31", where the year stands beside it. */
export function periodDays({ pay_period_start: start, pay_period_end: end }: Period, language: string): string {
  if (!start || !end) return ''
  const days = new Intl.DateTimeFormat(language, { month: 'short', day: 'numeric', timeZone: 'UTC' })
  return days.formatRange(utcDay(start), utcDay(end))
}
