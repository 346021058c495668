/** The last four quarters, ending with the one in which a day lies. */
export function quartersUpTo(today: string) {
  const [year = 0, month = 1] = today.split('-').map(Number)
  const first = month - 1 - ((month - 1) % 3)
  const dayOf = (months: number, date: number) => new Date(Date.UTC(year, months, date)).toISOString().slice(0, 10)
  return [3, 2, 1, 0].map((back) => {
    const start = dayOf(first - back * 3, 1)
    return {
      quarter: `Q${Math.ceil(Number(start.slice(5, 7)) / 3)} ${start.slice(0, 4)}`,
      start,
      end: dayOf(first - back * 3 + 3, 0),
    }
  })
}

type Result = { quarter_start: string; revenue: number; expenses: number; net_income: number }

/** What each quarter came to, also where nothing was posted. */
export const quarterResults = (quarters: ReturnType<typeof quartersUpTo>, found: Result[]) =>
  quarters.map(({ quarter, start }) => {
    const { revenue = 0, expenses = 0, net_income = 0 } = found.find((one) => one.quarter_start === start) ?? {}
    return { quarter, revenue: Math.max(revenue, 0), expenses: Math.max(expenses, 0), netIncome: net_income }
  })
