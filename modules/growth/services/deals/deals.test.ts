import { expect, it } from 'vitest'
import { latenessOf, needsRealValue, stagesInOrder } from './deals'
import { dealStageStats } from './dealStats'

const today = '2026-05-14'

it.each([
  ['lead', '2026-05-14', undefined],
  ['lead', '2026-05-13', { days: 1, isStale: false }],
  // The clock changes in between.
  ['lead', '2026-02-14', { days: 89, isStale: false }],
  ['lead', '2026-02-13', { days: 90, isStale: true }],
  ['On trial', '2026-05-01', { days: 13, isStale: false }],
  ['Closed Won', '2026-01-01', undefined],
  ['lost', '2026-01-01', undefined],
  ['lead', null, undefined],
])('tells how late a deal at %s due %s is', (stage, expected_close_date, lateness) => {
  expect(latenessOf({ stage, expected_close_date }, today)).toEqual(lateness)
})

it('reads the stages of a workspace by its own words', () => {
  const mappings = { signed: 'won' }
  expect(latenessOf({ stage: 'Signed', expected_close_date: '2026-01-01' }, today, mappings)).toBeUndefined()
  expect(needsRealValue({ stage: 'Signed', value: 1 }, mappings)).toBe(true)
})

it.each([
  ['won', 1, true],
  ['won', 0, true],
  ['won', null, true],
  ['won', 1.5, false],
  ['lead', 0, false],
])('asks for the real value of a deal at %s worth %s: %s', (stage, value, isAsked) => {
  expect(needsRealValue({ stage, value })).toBe(isAsked)
})

it('shows stages of imports before the end', () => {
  expect(stagesInOrder(['lost', 'on_trial', 'lead'])).toEqual(
    'lead qualified proposal negotiation on_trial won lost'.split(' '),
  )
})

it('adds up stages by what they mean, and never one currency to another', () => {
  const row = (stage: string, currency: string, deal_count: number, total_value: number, weighted_value: number) => ({
    stage,
    currency,
    deal_count,
    total_value,
    weighted_value,
  })
  const stats = dealStageStats([
    row('lead', 'EUR', 2, 1000, 500),
    row('New', 'NOK', 1, 9000, 900),
    row('On trial', 'EUR', 1, 0, 0),
    row('won', 'EUR', 3, 700, 700),
    row('lost', 'EUR', 4, 400, 0),
  ])
  expect(stats).toMatchObject({
    totalDeals: 11,
    openDeals: 4,
    pipelineValue: { EUR: 1000, NOK: 9000 },
    weightedValue: { EUR: 500, NOK: 900 },
    wonValue: { EUR: 700 },
  })
  expect(stats.byStage.lead).toEqual({ count: 3, value: { EUR: 1000, NOK: 9000 } })
  expect(stats.byStage.on_trial?.count).toBe(1)
  expect(stats.byStage.qualified?.count).toBe(0)
})
