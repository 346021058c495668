import type { Deal } from '~/shared/customers/deal'
import type { Change, Shown } from '~/shared/records/recordKind'
import { moveOnBoard, type DealBoard } from './dealBoard'
import type { DealReader } from './dealsData'
import { moveInStats, type StageRow } from './dealStats'

/**
 * Moves deals on the board and in its sums before the backend has answered. A board that was being read meanwhile, or on
 * which a deal was missing, is read again in the end; any other stays as it is.
 */
export async function showMoves(
  { queryClient, workspaceId, mappings }: DealReader,
  changes: Change<Deal>[],
): Promise<Shown | undefined> {
  const moves = changes.flatMap(({ id, stage }) => (stage === undefined ? [] : [{ id, stage }]))
  if (moves.length === 0) return undefined
  const boards = { queryKey: ['deals-board', workspaceId] }
  // Figures of a certain time count some of the deals only.
  const sums = { queryKey: ['pipeline-full-stats', workspaceId], predicate: isOfWholeList }
  const wasReading = queryClient.isFetching(boards) > 0
  for (const lists of [boards, sums]) await queryClient.cancelQueries(lists)
  const before = [boards, sums].flatMap((lists) => queryClient.getQueriesData(lists))

  const cards = queryClient
    .getQueriesData<DealBoard>(boards)
    .flatMap(([, board]) => Object.values(board ?? {}))
    .flatMap(({ deals }) => deals)
  const onBoard = new Map(cards.map((deal) => [deal.id, deal]))
  for (const { id, stage } of moves) {
    const deal = onBoard.get(id)
    if (!deal) continue
    queryClient.setQueriesData<DealBoard>(boards, (board) => board && moveOnBoard(board, [id], stage, mappings))
    queryClient.setQueriesData<StageRow[]>(sums, (rows) => rows && moveInStats(rows, deal, stage))
  }
  const isIncomplete = wasReading || moves.some(({ id }) => !onBoard.has(id))
  return {
    putBack: () => before.forEach(([queryKey, data]) => queryClient.setQueryData(queryKey, data)),
    finish: () => void queryClient.invalidateQueries({ ...boards, refetchType: isIncomplete ? 'active' : 'none' }),
  }
}

const isOfWholeList = ({ queryKey }: { queryKey: readonly unknown[] }) => queryKey[3] === undefined
