import { expect, it } from 'vitest'
import { nextPeriodStart } from './payroll'

it('goes on after the last period of a company, and begins with the month that is paid', () => {
  const run = { status: 'paid', entity_id: 'kiln', pay_frequency: 'monthly', pay_period_end: '2026-11-30' }
  const runs = [run, { ...run, status: 'cancelled', pay_period_end: '2026-12-31' }]
  expect(nextPeriodStart(runs, 'kiln', 'monthly', '2027-01-05')).toBe('2026-12-01')
  expect(nextPeriodStart(runs, 'other', 'monthly', '2026-12-28')).toBe('2026-12-01')
})
