import { expect, it } from 'vitest'
import { election83bStatus } from './election83b'
import { estimateExerciseTax, usWithholdingComponents } from './exerciseTax'
import { taxRegionOf } from './taxFigures'

it.each([
  ['never concerned', {}, '2026-03-01', 'not_eligible'],
  [
    'filed, whatever the day',
    { election_83b_eligible: true, election_83b_filed_at: '2026-03-20' },
    '2026-09-01',
    'filed',
  ],
  ['eight days before', { election_83b_eligible: true }, '2026-03-23', 'pending'],
  ['a week before', { election_83b_eligible: true }, '2026-03-24', 'due_soon'],
  ['late on the last day', { election_83b_eligible: true }, '2026-03-31', 'due_soon'],
  ['a day too late', { election_83b_eligible: true }, '2026-04-01', 'overdue'],
])('counts the days of the early tax election: %s', (_, conditions, today, state) => {
  const now = new Date(`${today}T23:30:00`)
  expect(election83bStatus({ conditions, grantDate: '2026-03-01', now })).toMatchObject({
    state,
    deadline: '2026-03-31',
  })
})

it('estimates what an exercise costs in tax, and the shares that cover it', () => {
  const exercise = { currency: 'USD', shares: 1000, exercisePrice: 1, fmv: 5 }
  const usual = estimateExerciseTax({ ...exercise, region: 'US', exerciseType: 'nso', usStateRate: 0.05 })
  // 22 % + 5 % + 6.2 % + 1.45 % of 4,000
  expect(usual).toMatchObject({ taxableIncome: 4000, totalTax: 1386, netProceeds: 2614, sharesToCover: 278, amt: 0 })
  const favoured = estimateExerciseTax({ ...exercise, region: 'US', exerciseType: 'iso' })
  expect(favoured).toMatchObject({ taxableIncome: 0, totalTax: 0, effectiveRate: 0, sharesToCover: 0, amt: 1040 })
  expect(favoured?.components.map(({ key }) => key)).toEqual(['federal'])
  expect(estimateExerciseTax({ ...exercise, region: 'NO' })).toMatchObject({ taxableIncome: 4000, totalTax: 1732 })
  expect(estimateExerciseTax({ ...exercise, region: 'NO', fmv: 0.5 })).toMatchObject({ totalTax: 0, netProceeds: -500 })
  expect(estimateExerciseTax({ ...exercise, region: 'AU' })).toBeUndefined()
  expect(['Delaware, USA', 'Norway', 'UK', 'Australia', null].map(taxRegionOf)).toEqual([
    'US',
    'NO',
    'GB',
    undefined,
    undefined,
  ])
})

it('takes no more than the part of an exercise that lies below and above the limits', () => {
  const amounts = (income: number) =>
    Object.fromEntries(usWithholdingComponents(10_000, income, 0).map(({ key, amount }) => [key, Math.round(amount)]))
  expect(amounts(183_500)).toEqual({ federal: 2200, social_security: 62, medicare: 145 })
  expect(amounts(195_000)).toEqual({ federal: 2200, medicare: 145, addl_medicare: 45 })
  expect(amounts(400_000)).toEqual({ federal: 2200, medicare: 145, addl_medicare: 90 })
})
