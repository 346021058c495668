import type { WholeDeal } from '~/modules/growth/services/useDeal'
import { moveOnBoard, type DealBoard } from './dealBoard'
import type { DealReader } from './dealsData'
import { moveInStats, type StageRow } from './dealStats'

/**
 * Moves deals on the board, in its sums and on their pages before the backend has answered. Gives back what undoes that, and what to
 * do in the end: a board that was being read meanwhile is read again, any other stays as it is.
 */
export async function showMove({ queryClient, workspaceId, mappings }: DealReader, ids: string[], stage: string) {
  const boards = { queryKey: ['deals-board', workspaceId] }
  // Figures of a certain time count some of the deals only.
  const sums = { queryKey: ['pipeline-full-stats', workspaceId], predicate: isOfWholeList }
  const pages = { queryKey: ['deals', workspaceId, 'one'] }
  const wasReading = queryClient.isFetching(boards) > 0
  for (const lists of [boards, sums, pages]) await queryClient.cancelQueries(lists)
  const before = [boards, sums, pages].flatMap((lists) => queryClient.getQueriesData(lists))

  const moved = new Map(
    queryClient
      .getQueriesData<DealBoard>(boards)
      .flatMap(([, board]) => Object.values(board ?? {}))
      .flatMap(({ deals }) => deals)
      .filter(({ id }) => ids.includes(id))
      .map((deal) => [deal.id, deal]),
  )
  queryClient.setQueriesData<DealBoard>(boards, (board) => board && moveOnBoard(board, ids, stage, mappings))
  queryClient.setQueriesData<StageRow[]>(
    sums,
    (rows) => rows && [...moved.values()].reduce((all, deal) => moveInStats(all, deal, stage), rows),
  )
  queryClient.setQueriesData<WholeDeal | null>(pages, (deal) =>
    deal && ids.includes(deal.id) ? { ...deal, stage } : deal,
  )
  return {
    putBack: () => before.forEach(([queryKey, data]) => queryClient.setQueryData(queryKey, data)),
    finish: () => queryClient.invalidateQueries({ ...boards, refetchType: wasReading ? 'active' : 'none' }),
  }
}

const isOfWholeList = ({ queryKey }: { queryKey: readonly unknown[] }) => queryKey[3] === undefined
