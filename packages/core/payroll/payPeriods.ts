/** How many periods of a run a year has. */
export const periodsPerYear: Record<string, number> = { monthly: 12, fortnightly: 26, weekly: 52 }

/** How often a year somebody gets the amount of their salary; pay by the hour has no such number. */
const salariesPerYear: Record<string, number> = { annual: 1, monthly: 12, weekly: 52 }

export type Pay = { amount: number | null; frequency: string | null; from?: string; currency?: string | null }
/** `left` is the last day of somebody who has come back since, on `start`. */
type Employment = { start: string | null; end: string | null; left?: string | null; workdays: number[] }

export const yearlyPay = ({ amount, frequency }: Pay): number =>
  (amount ?? 0) * (salariesPerYear[frequency ?? 'annual'] ?? 1)

export const isByHour = (pay: Pay | undefined) => pay?.frequency === 'hourly'

/** What held on a day: `pays` are in the order in which they began. */
export const payOn = (pays: Pay[], day: string): Pay | undefined =>
  pays.findLast(({ from }) => !from || from <= day) ?? pays[0]

/** What held on some day of a period. */
export const paysWithin = (pays: Pay[], { from, to }: { from: string; to: string }): Pay[] =>
  pays.filter((pay, index) => {
    const end = pays[index + 1]?.from
    return (index === 0 || !pay.from || pay.from <= to) && (!end || (end > from && end !== pay.from))
  })

const dayLength = 86_400_000

function* daysOf(from: string, to: string): Generator<{ day: string; weekday: number }> {
  const last = Date.parse(to)
  for (let time = Date.parse(from); time <= last; time += dayLength) {
    const date = new Date(time)
    yield { day: date.toISOString().slice(0, 10), weekday: date.getUTCDay() || 7 }
  }
}

/**
 * What a salary comes to in a period, not rounded: each workday of it counts alike, at the pay that held then, and those before the
 * first day of work and after the last one do not. `shareOf` counts only a part of a day.
 */
export function salaryOf(
  pays: Pay[],
  { start, end, left, workdays }: Employment,
  period: { from: string; to: string; frequency: string },
  shareOf: (day: string) => number = () => 1,
): number {
  const periods = periodsPerYear[period.frequency] ?? 12
  let all = 0
  const workedAt = new Map<Pay, number>()
  for (const { day, weekday } of daysOf(period.from, period.to)) {
    if (!workdays.includes(weekday)) continue
    all += 1
    if ((start && day < start && !(left && day <= left)) || (end && day > end)) continue
    const pay = payOn(pays, day)
    if (pay && !isByHour(pay)) workedAt.set(pay, (workedAt.get(pay) ?? 0) + shareOf(day))
  }
  if (all === 0) return 0
  return [...workedAt].reduce((sum, [pay, days]) => sum + ((yearlyPay(pay) / periods) * days) / all, 0)
}
