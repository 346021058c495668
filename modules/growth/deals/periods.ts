/** Ranges of days, as the database writes them. */
const range = (from: string, before: string) => `[${from},${before})`

const monthStart = (year: number, month: number) => {
  const date = new Date(Date.UTC(year, month, 1))
  return date.toISOString().slice(0, 10)
}
const partsOf = (day: string) => ({ year: Number(day.slice(0, 4)), month: Number(day.slice(5, 7)) - 1 })

export function monthOf(day: string): string {
  const { year, month } = partsOf(day)
  return range(monthStart(year, month), monthStart(year, month + 1))
}

export function quarterOf(day: string): string {
  const { year, month } = partsOf(day)
  const first = month - (month % 3)
  return range(monthStart(year, first), monthStart(year, first + 3))
}

/** The quarter before that of a day, as far as this one has come: what is half over is not compared with a whole one. */
export function quarterBefore(day: string): string {
  const { year, month } = partsOf(day)
  const next = new Date(Date.UTC(year, month - 3, Number(day.slice(8, 10)) + 1)).toISOString().slice(0, 10)
  // Its months may be shorter.
  const end = monthStart(year, month - 2)
  return range(monthStart(year, month - (month % 3) - 3), next < end ? next : end)
}
