import type { SampleStart } from '~/backend/server/samples/sample'

/** The first and the last day of a month, counted from this one. */
export function monthAt(start: SampleStart, offset: number) {
  const [year = 0, month = 1] = start.day(0).split('-').map(Number)
  const day = (from: number, date: number) =>
    new Date(Date.UTC(year, month - 1 + from, date)).toISOString().slice(0, 10)
  return { pay_period_start: day(offset, 1), pay_period_end: day(offset + 1, 0), payment_date: day(offset + 1, 0) }
}
