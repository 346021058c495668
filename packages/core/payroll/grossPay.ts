import { toCoins } from '~/packages/core/coins'

type Worked = {
  totalHours: number
  hourlyRate: number
  overtimeThresholdHours?: number | null
  overtimeMultiplier?: number | null
}
export type GrossPayResult = Record<'regularHours' | 'overtimeHours' | 'regularPay' | 'overtimePay' | 'gross', number>

/** Every amount of pay is rounded once, when it becomes a line. */
export const roundPayrollAmount = (amount: number, currency = 'USD'): number => toCoins(amount, currency)

const positive = (value: number) => (value > 0 ? value : 0)

/** What hours are worth, with those above the limit as overtime. */
export function calculateGrossPay(worked: Worked, currency = 'USD'): GrossPayResult {
  const hours = positive(worked.totalHours)
  const rate = positive(worked.hourlyRate)
  const limit = worked.overtimeThresholdHours ?? -1
  const threshold = limit >= 0 ? limit : Infinity
  const regular = Math.min(hours, threshold)
  const overtime = Math.max(0, hours - threshold)
  const regularPay = roundPayrollAmount(regular * rate, currency)
  const overtimePay = roundPayrollAmount(overtime * rate * (worked.overtimeMultiplier ?? 1.5), currency)
  return {
    regularHours: roundPayrollAmount(regular),
    overtimeHours: roundPayrollAmount(overtime),
    regularPay,
    overtimePay,
    gross: roundPayrollAmount(regularPay + overtimePay, currency),
  }
}
