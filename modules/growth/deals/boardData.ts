import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { isLatestFirst, type DealBoard, type DealColumn } from '~/modules/growth/services/deals/dealBoard'
import { stagesInOrder } from '~/modules/growth/services/deals/deals'
import {
  argumentsOf,
  listed,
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
  let found = backendClient
    .rpc('filter_deals', await argumentsOf(filter, reader), { get: true })
    .select(listed)
    .in('stage', stored.get(stage) ?? [stage])
    .order('expected_close_date', { ascending: !isLatestFirst(stage), nullsFirst: false })
    .order('id')
    .range(first, first + pageSize - 1)
  if (signal) found = found.abortSignal(signal)
  const { data } = await found.throwOnError()
  return { deals: data, hasMore: data.length === pageSize }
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
      const stages = boardStages((await readStages(reader)).keys(), filters.stage)
      const before = reader.queryClient.getQueryData<DealBoard>(queryKey)
      const readColumn = async (stage: string) => {
        // What was loaded on the way down stays when the board is refreshed.
        const pages = Math.max(1, Math.ceil((before?.[stage]?.deals.length ?? 0) / pageSize))
        const starts = Array.from({ length: pages }, (_, page) => page * pageSize)
        const read = await Promise.all(
          starts.map((first) => readCards(reader, { search, filters }, stage, first, signal)),
        )
        return [stage, { deals: read.flatMap(({ deals }) => deals), hasMore: read.at(-1)?.hasMore ?? false }] as const
      }
      return Object.fromEntries(await Promise.all(stages.map(readColumn)))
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
