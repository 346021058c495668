/*
 * Pins down the three pure helpers of this folder with fixed inputs: coverage levels, currency
 * symbols and the labor cost forecast. No backend or clock is involved, as the forecast is given
 * its day as text.
 */
import { expect, it } from 'vitest'
import { getJurisdictionCoverage } from './coverage'
import { getCurrencySymbol } from './currencySymbol'
import { forecastMonths } from './forecast'

// Columns are code, books populated, payroll jurisdiction, expected level and expected region. The
// lower-case 'au' proves that case does not matter.
it.each([
  ['au', true, true, 'full', 'AU'],
  ['AU', true, false, 'accounting_only', 'AU'],
  ['SE', false, true, 'accounting_only', 'INTL'],
  ['SE', false, false, 'unsupported', 'INTL'],
])(
  'says how far a country is covered: %s',
  (countryCode, isFullyPopulated, hasPayrollJurisdiction, level, coaRegion) => {
    expect(getJurisdictionCoverage({ countryCode, isFullyPopulated, hasPayrollJurisdiction })).toMatchObject({
      level,
      coaRegion,
    })
  },
)

it('writes the symbol of a country', () => {
  // 'PL' is not in the symbol table, so its currency code and a space are expected.
  expect(['GB', 'SE', 'PL', 'US', ''].map(getCurrencySymbol)).toEqual(['£', 'kr ', 'PLN ', '$', '$'])
})

it('forecasts from the last run of each company, and adds no currencies up', () => {
  const run = { total_gross: 1000, total_employer_cost: 1150, employee_count: 2, pay_frequency: 'monthly' }
  const months = forecastMonths(
    [
      { ...run, entity_id: 'a', currency: 'EUR' },
      { ...run, entity_id: 'a', currency: 'EUR', total_gross: 5 },
      { ...run, entity_id: 'b', currency: 'AUD', pay_frequency: 'weekly' },
    ],
    '2026-11-14',
    2,
  )
  // Weekly pay of 1000 becomes 1000 × 52 / 12 = 4333.33 a month. The second run of company 'a',
  // with 5, must leave no trace.
  expect(months.map(({ month, currency, baseSalary, total }) => [month, currency, baseSalary, total])).toEqual([
    ['2026-12', 'EUR', 1000, 1150],
    ['2026-12', 'AUD', 4333.33, 4983.33],
    ['2027-01', 'EUR', 1000, 1150],
    ['2027-01', 'AUD', 4333.33, 4983.33],
  ])
})
