/*
 * Projects monthly labor cost by repeating the latest run of each group of company, currency and
 * pay frequency over the coming months.
 */
import { toCoins } from '~/packages/core/coins'
import { periodsPerYear } from '~/packages/core/payroll/payPeriods'

type Run = {
  entity_id: string | null
  currency: string | null
  pay_frequency: string | null
  total_gross: number | null
  total_employer_cost: number | null
  employee_count: number | null
}

/** What people will cost in the months to come, if all stays as in the latest run of each company. Newest runs come first. */
export function forecastMonths(runs: Run[], today: string, count = 12) {
  const latest = new Map<string, Run>()
  for (const run of runs) {
    // Currency and frequency are part of the key, so amounts in different currencies are never
    // added up.
    const key = `${run.entity_id} ${run.currency} ${run.pay_frequency}`
    // The first run of a key wins, hence the need for newest first. Runs with an unknown frequency
    // are skipped.
    if (!latest.has(key) && (run.pay_frequency ?? '') in periodsPerYear) latest.set(key, run)
  }
  // Date.UTC counts months from 0, so 11 from '2026-11-14' means December: the forecast starts
  // next month, and 12 rolls over into January 2027.
  const [year = 0, month = 1] = today.split('-').map(Number)
  return Array.from({ length: count }, (_, index) =>
    new Date(Date.UTC(year, month + index, 1)).toISOString().slice(0, 7),
  ).flatMap((name) =>
    [...latest.values()].map((run) => {
      const currency = run.currency ?? 'USD'
      const monthly = (amount: number | null) =>
        toCoins(((amount ?? 0) * (periodsPerYear[run.pay_frequency ?? ''] ?? 12)) / 12, currency)
      const [baseSalary, total] = [monthly(run.total_gross), monthly(run.total_employer_cost)]
      // Taken from the rounded figures, so that salary and taxes add up to the total.
      const taxes = toCoins(total - baseSalary, currency)
      return { month: name, currency, baseSalary, benefits: 0, taxes, total, headcount: run.employee_count ?? 0 }
    }),
  )
}
