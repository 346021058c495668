import { expect, it } from 'vitest'
import { cashPositionOf } from '~/modules/finance/services/cashPosition'
import { parseAiInsights } from '~/modules/finance/services/insights'
import { buildMonthlySeries } from '~/modules/finance/services/trend'
import { quartersUpTo } from '~/packages/core/reports/quarters'
import { periodsOf, projectCashflowScenario, readModelTable, writePeriods } from './cashflow'

const month = { period: '2026-01', inflow: 100, outflow: 50 }
const model = writePeriods([month, month, month], 1000)

it('lets sales grow from period to period, and returns what is stored without growth', () => {
  const grown = projectCashflowScenario(model, 10, 0)
  expect(grown.map(({ inflow }) => inflow)).toEqual([100, 110, 121])
  expect(grown.map(({ eom_balance }) => eom_balance)).toEqual([1050, 1110, 1181])
  expect(projectCashflowScenario(model, 0, 0).map(({ eom_balance }) => eom_balance)).toEqual([1050, 1100, 1150])
  const open = periodsOf([{ ...month, eom_balance: null }])
  expect(projectCashflowScenario(open, 0, 5)[0]?.eom_balance).toBe(0)
})

it('finds the periods in a table, below whatever stands over it', () => {
  const table = [
    ['Forecast of the studio'],
    ['Month', 'Cash in', 'Cash out', 'Balance'],
    ['Jan', '1 250,50', '-250,50', '6 000'],
    ['', '', '', ''],
    ['Feb', '900', '1000', ''],
  ]
  const found = readModelTable(table, 'nb')
  expect(found).toEqual({
    periods: [
      { period: 'Jan', inflow: 1250.5, outflow: 250.5 },
      { period: 'Feb', inflow: 900, outflow: 1000 },
    ],
    opening: 5000,
  })
  expect(
    readModelTable(
      [
        ['Month', 'Income', 'Expenses'],
        ['Jan', '45,000', '12,500'],
      ],
      'nb',
    )?.periods,
  ).toEqual([{ period: 'Jan', inflow: 45_000, outflow: 12_500 }])
  for (const head of [
    ['Monat', 'Einnahmen', 'Ausgaben'],
    ['Mes', 'Ingresos', 'Gastos'],
    ['月', '収入', '支出'],
  ]) {
    expect(readModelTable([head, ['1', '900', '1000']], 'nb')?.periods).toEqual([
      { period: '1', inflow: 900, outflow: 1000 },
    ])
  }
  expect(readModelTable([['Name', 'Town']], 'nb')).toBeUndefined()
})

it('never adds what banks hold in two currencies', () => {
  const accounts = [
    { current_balance: 10, currency: 'EUR' },
    { current_balance: 0.5, currency: 'EUR' },
    { current_balance: 900, currency: 'NOK' },
  ]
  expect(cashPositionOf(accounts, [{ expenses: 1000.5 }])).toEqual({
    cash: { EUR: 10.5, NOK: 900 },
    monthlyExpenses: 333.5,
  })
})

it('counts an amount in the month of its date, and knows the last four quarters', () => {
  const series = buildMonthlySeries([{ date: '2026-03-01', accountType: 'revenue', amount: 5 }], '2026-04-30', 2)
  expect(series.map(({ label, profit }) => [label, profit])).toEqual([
    ['Mar 2026', 5],
    ['Apr 2026', 0],
  ])
  const quarters = quartersUpTo('2026-02-10')
  expect(quarters.map(({ quarter }) => quarter)).toEqual(['Q2 2025', 'Q3 2025', 'Q4 2025', 'Q1 2026'])
  expect(quarters.at(-1)).toMatchObject({ start: '2026-01-01', end: '2026-03-31' })
})

it('reads up to eight insights of an answer', () => {
  const list = Array.from({ length: 10 }, (_, index) => ({ title: `No. ${index}`, priority: 'URGENT' }))
  const found = parseAiInsights(`Here: ${JSON.stringify([{ title: ' ' }, 'x', ...list])} Done`)
  expect(found).toHaveLength(8)
  expect(found[0]).toEqual({ title: 'No. 0', detail: '', priority: 'medium', category: 'general' })
  expect(parseAiInsights('Sorry')).toEqual([])
})
