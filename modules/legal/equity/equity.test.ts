import { describe, expect, it } from 'vitest'
import { addMonths } from '~/packages/core/time/days'
import { postMoney } from './financing/financing'
import {
  companyShares,
  currentValuationOf,
  ownershipSlices,
  sharePriceOf,
  validateShareTransfer,
  valuationState,
} from './shares'
import { buildVestingSchedule, scheduleProblem } from './vesting'

const grant = (shares_granted: number, cliff_months: number, total_months: number, start = '2024-01-15') => ({
  shares_granted,
  vesting_schedule: { cliff_months, total_months },
  vesting_start_date: start,
})
const vestingRows = (...of: Parameters<typeof grant>) =>
  buildVestingSchedule(grant(...of), new Date(2025, 5, 1)).filter(({ shares }) => shares > 0)

describe('a vesting schedule', () => {
  it('begins with the cliff and goes on month by month', () => {
    const rows = vestingRows(4800, 12, 48)
    expect(rows).toHaveLength(37)
    expect(rows[0]).toMatchObject({ shares: 1200, cumulative: 1200, isCliff: true, isVested: true })
    expect(rows.at(-1)).toMatchObject({ shares: 100, cumulative: 4800, isCliff: false, isVested: false })
    expect(rows.filter(({ isVested }) => isVested)).toHaveLength(5)
  })

  it.each([
    [1000, 0, 4, [250, 500, 750, 1000]],
    [600, 12, 12, [600]],
  ])('gives %i shares with a cliff of %i over %i months', (shares, cliff, months, totals) => {
    expect(vestingRows(shares, cliff, months).map(({ cumulative }) => cumulative)).toEqual(totals)
  })

  it.each([
    [1000, 48, 979],
    [123, 60, 120],
  ])('loses none of %i shares over %i months', (shares, months, beforeLast) => {
    const rows = vestingRows(shares, 0, months)
    expect(rows.slice(-2).map(({ cumulative }) => cumulative)).toEqual([beforeLast, shares])
  })

  it('keeps to the last day of shorter months, and to nothing without a schedule', () => {
    expect([1, 2, 13].map((months) => addMonths('2024-01-31', months))).toEqual([
      '2024-02-29',
      '2024-03-31',
      '2025-02-28',
    ])
    expect(buildVestingSchedule({ ...grant(1, 0, 1), vesting_schedule: null })).toEqual([])
    expect(scheduleProblem({ cliff_months: 13, total_months: 12 })).toBe('cliff')
    expect(scheduleProblem({ cliff_months: 0, total_months: 0 })).toBe('months')
  })
})

it.each([
  [1000, 1000, { ok: true, sellerNewShares: 0, sellerDeactivate: true }],
  [1000, 1001, { ok: false, reason: 'insufficient_shares', sellerNewShares: 1000 }],
  [1000, 0, { ok: false, reason: 'invalid_shares', sellerNewShares: 1000 }],
  [1000, Number.NaN, { ok: false, reason: 'invalid_shares' }],
  [undefined, 5, { ok: true, sellerDeactivate: false }],
])('of %s shares lets %s go or not', (sellerShares, transferShares, answer) => {
  expect(validateShareTransfer({ sellerShares, transferShares })).toMatchObject(answer)
})

const valuation = (valuation_date: string, effective_until: string | null, fair_market_value = 0) => ({
  valuation_date,
  effective_until,
  fair_market_value,
  common_stock_fmv: 0,
  metadata: {},
})

it('takes only the newest valuation for the current one, and none once its end has begun', () => {
  const rows = [
    valuation('2026-03-01', '2027-03-01'),
    valuation('2025-03-01', null),
    valuation('2024-03-01', '2025-03-01'),
  ]
  const statesOn = (today: string) => rows.map((row, index) => valuationState(row, index, today))
  expect(statesOn('2027-02-28')).toEqual(['current', 'historical', 'expired'])
  expect(statesOn('2027-03-01')).toEqual(['expired', 'historical', 'expired'])
  expect(currentValuationOf(rows, '2027-03-01')).toBeNull()
})

it('prices a share by the newest thing that says so', () => {
  const shares = { authorized: 20_000_000, issued: 8_000_000, pool: 2_000_000 }
  const classes = [{ class_type: 'common', price_per_share: 0.5 as number | null, ...shares }]
  const company = { par_value: 0.0001 }
  const priceOf = (...of: Parameters<typeof sharePriceOf>) => sharePriceOf(...of).sharePrice
  expect(priceOf(valuation('2026-01-01', null, 1_000_000), classes, company)).toBe(0.1)
  // A later round has made more shares since.
  const sold = [{ ...classes[0]!, issued: 18_000_000 }]
  const priced = { ...valuation('2026-01-01', null, 1_000_000), metadata: { fully_diluted_shares: 10_000_000 } }
  expect(priceOf(priced, sold, company)).toBe(0.1)
  expect(priceOf(null, classes, company)).toBe(0.5)
  expect(priceOf(null, [{ ...classes[0]!, price_per_share: null }], company)).toBe(0.0001)
  expect(priceOf(null, [], null)).toBe(0)
})

it('shows at most six owners, the pool always among them', () => {
  const names = { others: 'Other', pool: 'Pool' }
  const holders = Array.from({ length: 6 }, (_, index) => ({
    id: String(index),
    name: `Holder ${index}`,
    shares: 100 - index,
    classNames: [],
  }))
  const slices = ownershipSlices(holders, { issued: 1000, diluted: 1200 }, names)
  expect(slices.map(({ kind }) => kind)).toEqual(['holder', 'holder', 'holder', 'holder', 'others', 'pool'])
  expect(slices.reduce((sum, { shares }) => sum + shares, 0)).toBe(1200)
  expect(ownershipSlices(holders.slice(0, 2), { issued: 199, diluted: 199 }, names)).toHaveLength(2)
  expect(
    companyShares([
      { issued: 6, pool: 2 },
      { issued: 4, pool: 0 },
    ]),
  ).toEqual({ issued: 10, diluted: 12 })
})

it('knows what a company is worth after a round only once money came in', () => {
  expect(postMoney(8_000_000, 2_000_000)).toBe(10_000_000)
  expect(postMoney(8_000_000, 0)).toBeNull()
})
