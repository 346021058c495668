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

/** The quarter of a day; -1 is the one before. */
export function quarterOf(day: string, offset = 0): string {
  const { year, month } = partsOf(day)
  const first = month - (month % 3) + offset * 3
  return range(monthStart(year, first), monthStart(year, first + 3))
}
