import type { QueryClient } from '@tanstack/react-query'
import type { SupportTicket } from '~/shared/tickets/ticket'
import type { Change, Shown } from '~/shared/records/recordKind'
import { moveOnBoard, type TicketBoard } from './ticketBoard'

/**
 * Moves tickets on all loaded boards before the backend has answered. A board is read again only where the change does not
 * say in which of its columns the ticket stands now.
 */
export async function showTicketMoves(
  queryClient: QueryClient,
  workspaceId: string,
  changes: Change<SupportTicket>[],
): Promise<Shown | undefined> {
  const moves = changes.filter(({ status, support_pipeline_stage_id: stage }) => status ?? stage)
  if (moves.length === 0) return undefined
  const boards = { queryKey: ['support-tickets-column', workspaceId] }
  const wasReading = queryClient.isFetching(boards) > 0
  await queryClient.cancelQueries(boards)
  const before = queryClient.getQueriesData<TicketBoard>(boards)
  const isUnclear = before.map(([queryKey, board]) => {
    const columnOf = ({ status, support_pipeline_stage_id: stage }: Change<SupportTicket>) =>
      queryKey.at(-1) === null ? status : stage
    if (!board) return false
    const moved = moves.reduce((now, move) => moveOnBoard(now, move.id, columnOf(move) ?? ''), board)
    if (moves.every(columnOf)) queryClient.setQueryData(queryKey, moved)
    return !moves.every(columnOf)
  })
  const refetchType = wasReading || isUnclear.some(Boolean) ? 'active' : 'none'
  return {
    putBack: () => before.forEach(([queryKey, board]) => queryClient.setQueryData(queryKey, board)),
    finish: () => void queryClient.invalidateQueries({ ...boards, refetchType }),
  }
}
