import { canonicalDealStage, type StageMappings } from '~/shared/customers/dealStages'
import type { ListPlace } from '~/shared/records/listPlace'
import type { ListedDeal } from './dealsData'

export type DealColumn = { deals: ListedDeal[]; hasMore: boolean }

/** The loaded cards by their stage. */
export type DealBoard = Record<string, DealColumn>

/** Open deals stand by the day on which they should close; of those that are done the latest comes first. */
export const isLatestFirst = (stage: string): boolean => stage === 'won' || stage === 'lost'

/** By its close date and then its id, as the database sorts; undated ones last. */
export function isBefore(one: ListedDeal, other: ListedDeal, stage: string): boolean {
  const [left, right] = [one.expected_close_date, other.expected_close_date]
  if (left === right) return one.id < other.id
  if (!left || !right) return left !== null
  return isLatestFirst(stage) ? left > right : left < right
}

/** Where a deal belongs in a column. */
export function placeInColumn(deal: ListedDeal, deals: ListedDeal[], stage: string): number {
  const others = deals.filter(({ id }) => id !== deal.id)
  const place = others.findIndex((one) => !isBefore(one, deal, stage))
  return place === -1 ? others.length : place
}

/** The board after some deals were moved. A card that belongs below all loaded ones appears with these. */
export function moveOnBoard(board: DealBoard, ids: string[], stored: string, mappings?: StageMappings): DealBoard {
  const stage = canonicalDealStage(stored, mappings)
  const moved = Object.values(board)
    .flatMap(({ deals }) => deals)
    .filter(({ id }) => ids.includes(id))
    .map((deal) => ({ ...deal, stage: stored }))
  const columns = Object.entries(board).map(([name, { deals, hasMore }]) => {
    const kept = deals.filter(({ id }) => !ids.includes(id))
    for (const deal of name === stage ? moved : []) {
      const place = placeInColumn(deal, kept, stage)
      if (place < kept.length || !hasMore) kept.splice(place, 0, deal)
    }
    return [name, { deals: kept, hasMore }]
  })
  return Object.fromEntries(columns)
}

/** Where the person is when they open a card: one column after the other. How many there are is known of whole columns. */
export function placeOnBoard(board: DealBoard, search: string): ListPlace {
  const columns = Object.values(board)
  const ids = columns.flatMap(({ deals }) => deals.map(({ id }) => id))
  return {
    search,
    ids,
    first: 0,
    total: columns.some(({ hasMore }) => hasMore) ? undefined : ids.length,
    hasMore: false,
  }
}
