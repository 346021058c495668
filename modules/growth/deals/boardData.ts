import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { canonicalDealStage } from '~/shared/customers/dealStages'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { isBefore, isLatestFirst, type DealBoard, type DealColumn } from '~/modules/growth/services/deals/dealBoard'
import { stagesInOrder } from '~/modules/growth/services/deals/deals'
import {
  argumentsOf,
  listed,
  type ListedDeal,
  readStages,
  type DealFilter,
  type DealReader,
} from '~/modules/growth/services/deals/dealsData'

/** So many cards of a column are loaded at a time. */
const pageSize = 50

async function readCards(
  reader: DealReader,
  filter: DealFilter,
  stage: string,
  first: number,
  signal?: AbortSignal,
): Promise<DealColumn> {
  const stored = await readStages(reader)
  const all = backendClient.rpc('filter_deals', await argumentsOf(filter, reader), { get: true }).select(listed)
  let found = rememberShown(['deals-board'], all)
    .in('stage', stored.get(stage) ?? [stage])
    .order('expected_close_date', { ascending: !isLatestFirst(stage), nullsFirst: false })
    .order('id')
    .range(first, first + pageSize - 1)
  if (signal) found = found.abortSignal(signal)
  const { data } = await found.throwOnError()
  return { deals: data, hasMore: data.length === pageSize }
}

/** The cards that a board opens with, by their stage. */
async function readFirstCards(reader: DealReader, filter: DealFilter, signal: AbortSignal) {
  const wanted = await argumentsOf(filter, reader)
  const cards = await fetchAllRows(() =>
    rememberShown(
      ['deals-board'],
      backendClient.rpc('deals_on_board', { ...wanted, p_most: pageSize }, { get: true }).select(listed),
    )
      .order('id')
      .abortSignal(signal),
  )
  const columns = new Map<string, ListedDeal[]>()
  for (const card of cards) {
    const stage = canonicalDealStage(card.stage, reader.mappings)
    columns.set(stage, [...(columns.get(stage) ?? []), card])
  }
  return columns
}

/** The columns to show: all open stages and what was won, or those that are asked for. */
export function boardStages(found: Iterable<string>, wanted: string[] | undefined): string[] {
  const stages = stagesInOrder([...found])
  return wanted ? stages.filter((stage) => wanted.includes(stage)) : stages.filter((stage) => stage !== 'lost')
}

export function dealsBoardQuery(reader: DealReader, { search, filters }: DealFilter) {
  const queryKey = ['deals-board', reader.workspaceId, { search, filters }, reader.mappings]
  return queryOptions({
    queryKey,
    queryFn: async ({ signal }): Promise<DealBoard> => {
      const before = reader.queryClient.getQueryData<DealBoard>(queryKey)
      const firstCards = await readFirstCards(reader, { search, filters }, signal)
      const readColumn = async (stage: string): Promise<[string, DealColumn]> => {
        const first = (firstCards.get(stage) ?? []).toSorted((one, other) => (isBefore(one, other, stage) ? -1 : 1))
        // What was loaded on the way down stays when the board is refreshed.
        const pages = Math.ceil((before?.[stage]?.deals.length ?? 0) / pageSize)
        const starts = Array.from({ length: Math.max(0, pages - 1) }, (_, page) => (page + 1) * pageSize)
        const more = await Promise.all(
          starts.map((start) => readCards(reader, { search, filters }, stage, start, signal)),
        )
        const deals = first.slice(0, pageSize)
        const hasMore = more.at(-1)?.hasMore ?? first.length >= pageSize
        return [stage, { deals: [...deals, ...more.flatMap((page) => page.deals)], hasMore }]
      }
      return Object.fromEntries(await Promise.all(boardStages(firstCards.keys(), filters.stage).map(readColumn)))
    },
    enabled: reader.workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

/** Adds the next cards of a column to those on the board. */
export async function loadMoreCards(reader: DealReader, filter: DealFilter, stage: string): Promise<void> {
  const { queryKey } = dealsBoardQuery(reader, filter)
  const first = reader.queryClient.getQueryData(queryKey)?.[stage]?.deals.length ?? 0
  const more = await reader.queryClient.fetchQuery({
    // Asked for twice at a time they are read once.
    queryKey: ['deals-board-more', queryKey, stage, first],
    queryFn: ({ signal }) => readCards(reader, filter, stage, first, signal),
    gcTime: 0,
  })
  reader.queryClient.setQueryData(queryKey, (board) => {
    const column = board?.[stage]
    if (!column || column.deals.length !== first) return board
    return { ...board, [stage]: { deals: [...column.deals, ...more.deals], hasMore: more.hasMore } }
  })
}
