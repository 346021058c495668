import { addTo, type Sums } from '~/shared/records/sums'

type Run = {
  status: string
  payment_date: string | null
  currency: string | null
  total_gross: number | null
  total_net: number | null
  employee_count: number | null
}

/** How pay stands in the year of that day: sums by currency, and when people are paid next. */
export function payrollOverviewStats(runs: Run[], today: string) {
  const everPaid = runs.filter(({ status }) => status === 'paid')
  const paid = everPaid.filter(({ payment_date }) => payment_date?.slice(0, 4) === today.slice(0, 4))
  const sumOf = (column: 'total_gross' | 'total_net') => {
    const sums: Sums = {}
    for (const run of paid) addTo(sums, run.currency ?? 'USD', run[column] ?? 0)
    return sums
  }
  const days = runs.flatMap(({ payment_date: day }) => (day && day >= today ? [day] : [])).toSorted()
  return {
    ytdGross: sumOf('total_gross'),
    ytdNet: sumOf('total_net'),
    nextPayDate: days[0] ?? null,
    // Several companies may pay on the same day.
    employeesOnPayroll: everPaid
      .filter(({ payment_date }) => payment_date === everPaid[0]?.payment_date)
      .reduce((sum, { employee_count }) => sum + (employee_count ?? 0), 0),
  }
}
