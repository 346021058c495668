import { expect, it } from 'vitest'
import { computeLeaveBalances } from '~/packages/core/leave/balances'
import { leaveDays } from '~/packages/core/leave/leaveDays'
import { halfDayLabel } from './leave'

const workingTime = { workdays: [1, 2, 3, 4, 5], holidays: new Set(['2026-12-25', '2027-01-01']) }
const whole = { half_day: false, recurring_pattern: null }

it.each([
  ['a week with its weekend', '2026-12-07', '2026-12-13', whole, undefined, 5],
  ['an afternoon', '2026-12-10', '2026-12-10', { ...whole, half_day: true }, undefined, 0.5],
  ['New Year, in the old year', '2026-12-24', '2027-01-05', whole, 2026, 5],
  ['New Year, in the new year', '2026-12-24', '2027-01-05', whole, 2027, 2],
  ['every Tuesday', '2026-12-01', '2026-12-31', { ...whole, recurring_pattern: { weekdays: [2] } }, undefined, 5],
])('counts the working days of %s', (_, start_date, end_date, more, year, days) => {
  expect(leaveDays({ start_date, end_date, ...more }, workingTime, year)).toBe(days)
})

const facts = {
  allowances: [],
  approvedRequests: [],
  employeeStartDate: '2015-03-01',
  policies: [],
  year: 2026,
  workingTime,
  today: '2026-07-01',
}
const away = (leave_type: string, start_date: string, end_date: string) => ({
  leave_type,
  start_date,
  end_date,
  ...whole,
})

it.each([
  [
    'a policy without days counts before an allowance',
    {
      policies: [{ leave_type: 'annual', default_days: 0, accrual_type: 'annual' }],
      allowances: [{ leave_type: 'annual', total_days: 20, carried_over: 0 }],
    },
    { total_days: 0 },
  ],
  [
    'no more is brought along than the policy allows',
    {
      policies: [{ leave_type: 'annual', default_days: 25, accrual_type: 'annual', carry_over_max: 5 }],
      allowances: [{ leave_type: 'annual', total_days: null, carried_over: 8 }],
    },
    { carried_over: 5, remaining_days: 30 },
  ],
  [
    'days that were brought along are lost where nobody took them in time, whatever is taken later',
    {
      policies: [
        {
          leave_type: 'annual',
          default_days: 25,
          accrual_type: 'annual',
          carry_over_max: 5,
          carry_over_expiry_months: 3,
        },
      ],
      allowances: [{ leave_type: 'annual', total_days: null, carried_over: 5 }],
      approvedRequests: [away('annual', '2026-03-30', '2026-04-03')],
    },
    { used_days: 5, carried_over: 2, remaining_days: 22 },
  ],
  [
    'a day that was asked for twice is taken once',
    {
      policies: [{ leave_type: 'annual', default_days: 25, accrual_type: 'annual' }],
      approvedRequests: [away('annual', '2026-03-02', '2026-03-06'), away('annual', '2026-03-05', '2026-03-09')],
    },
    { used_days: 6, remaining_days: 19 },
  ],
  [
    'nobody has days of a year before their first one',
    {
      employeeStartDate: '2027-01-11',
      policies: [{ leave_type: 'annual', default_days: 21, accrual_type: 'annual' }],
    },
    { accrued_to_date: 0, remaining_days: 0 },
  ],
  [
    'half of the year has earned half of the days',
    { arrangementAnnualDays: 24, accrualMethod: 'monthly' },
    { total_days: 24, accrued_to_date: 12 },
  ],
  [
    'nobody has less than nothing left',
    {
      arrangementAnnualDays: 2,
      accrualMethod: 'annual',
      approvedRequests: [away('annual', '2026-02-02', '2026-02-06')],
    },
    { used_days: 5, remaining_days: 0 },
  ],
  [
    'long service adds days',
    { policies: [{ leave_type: 'annual', default_days: 20, accrual_type: 'annual', bonus_days_per_five_years: 1 }] },
    { longevity_bonus: 2, total_days: 22 },
  ],
  [
    'only the first policy of a kind counts',
    { policies: [21, 30].map((default_days) => ({ leave_type: 'annual', default_days, accrual_type: 'annual' })) },
    { total_days: 21 },
  ],
])('balances leave: %s', (_, more, line) => {
  expect(computeLeaveBalances({ ...facts, ...more })[0]).toMatchObject({ leave_type: 'annual', ...line })
})

it('counts unpaid leave without granting any', () => {
  const lines = computeLeaveBalances({ ...facts, approvedRequests: [away('unpaid', '2026-02-02', '2026-02-03')] })
  expect(lines.find((one) => one.leave_type === 'unpaid')).toMatchObject({
    total_days: 0,
    used_days: 2,
    remaining_days: 0,
  })
})

it.each([
  [{ half_day: false, half_day_period: 'morning' }, undefined],
  [{ half_day: true, half_day_period: 'morning' }, 'Off morning (AM)'],
  [
    { half_day: true, half_day_period: 'custom', off_start_time: '14:00:00', off_end_time: '16:30:00' },
    '14:00 – 16:30',
  ],
  [{ half_day: true, half_day_period: 'other' }, 'Half day'],
])('names the part of the day: %o', (request, label) => {
  const times = { off_start_time: null, off_end_time: null, ...request }
  expect(halfDayLabel(times, (_key, english) => english, 'en-GB')).toBe(label)
})
