import { expect, it } from 'vitest'
import { moveOnBoard, placeInColumn, type DealBoard } from './dealBoard'
import type { ListedDeal } from './dealsData'
import { splitSums } from '~/shared/records/sums'
import { dealStageStats, growthOf, moveInStats } from './dealStats'

const deal = (id: string, expected_close_date: string | null, stage = 'lead'): ListedDeal => ({
  id,
  name: id,
  stage,
  value: 100,
  currency: 'EUR',
  probability: 0,
  expected_close_date,
  owner_id: null,
  company: null,
})

const column = [deal('b', '2026-05-01'), deal('d', '2026-05-08'), deal('f', null)]

it.each([
  [deal('a', '2026-05-04'), 'lead', 1],
  [deal('c', '2026-05-08'), 'lead', 1],
  [deal('e', '2026-05-08'), 'lead', 2],
  [deal('e', null), 'lead', 2],
  [deal('g', null), 'lead', 3],
  // A card that is moved within its own column is not in its own way.
  [deal('d', '2026-05-08'), 'lead', 1],
])('puts a card by its close date (%j)', (card, stage, place) => {
  expect(placeInColumn(card, column, stage)).toBe(place)
})

it('shows what was won last first', () => {
  const won = [deal('d', '2026-05-08'), deal('b', '2026-05-01'), deal('f', null)]
  expect(placeInColumn(deal('a', '2026-05-04'), won, 'won')).toBe(1)
})

const board: DealBoard = {
  lead: { deals: column, hasMore: false },
  qualified: { deals: [deal('x', '2026-05-02', 'Qualification')], hasMore: true },
}
const idsOf = (columns: DealBoard) => Object.values(columns).map(({ deals }) => deals.map(({ id }) => id).join(''))

it('moves cards between the loaded parts of columns', () => {
  expect(idsOf(moveOnBoard(board, ['b'], 'qualified'))).toEqual(['df', 'bx'])
  expect(idsOf(moveOnBoard(board, ['x'], 'New'))).toEqual(['bxdf', ''])
  // Below the last loaded card others may come first: it arrives with these.
  expect(idsOf(moveOnBoard(board, ['d'], 'qualified'))).toEqual(['bf', 'x'])
  expect(idsOf(moveOnBoard(board, ['b'], 'lost'))).toEqual(['df', 'x'])
})

it('keeps the sums right while a card is on its way', () => {
  const rows = [{ stage: 'lead', currency: 'EUR', deal_count: 2, total_value: 300, weighted_value: 150 }]
  const stats = dealStageStats(moveInStats(rows, deal('a', null), 'won'))
  expect(stats).toMatchObject({ totalDeals: 2, pipelineValue: { EUR: 200 }, weightedValue: { EUR: 100 } })
  expect(stats.byStage.won).toEqual({ count: 1, value: { EUR: 100 } })
})

it('shows sums in the currency of the workspace first', () => {
  expect(splitSums({ NOK: 5, EUR: 3 }, 'EUR')).toEqual({ main: ['EUR', 3], others: [['NOK', 5]] })
  expect(splitSums({ NOK: 5, EUR: 0 }, 'EUR')).toEqual({ main: ['NOK', 5], others: [] })
  expect(splitSums({}, 'EUR')).toEqual({ main: ['EUR', 0], others: [] })
  expect([growthOf({ EUR: 118 }, { EUR: 100 }, 'EUR'), growthOf({ EUR: 118 }, {}, 'EUR')]).toEqual([18, undefined])
})
