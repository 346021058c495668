import { useInfiniteQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { Board } from '~/shared/ui/Board'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { ErrorState } from '~/shared/ui/ErrorState'
import { RequestCard } from './RequestCard'
import { requestStatuses } from './requests'
import { requestsColumnQuery, type ListedRequest } from './requestsData'
import type { BoardColumnLook } from './useBoardPreferences'

type Props = {
  columns: BoardColumnLook[]
  state: ListState
  hrefOf: (request: { id: string }) => string
  openId: string | undefined
  onMove: (request: ListedRequest, status: string) => void
  /** In place of columns without a single card, unless they were narrowed. */
  empty: ReactNode
}

/** Requests by how far they are. Each column reads on while somebody scrolls. */
export function RequestBoard({ columns, state, hrefOf, openId, onMove, empty }: Props) {
  const { t } = useTranslation('work')
  const shown = columns.filter(({ id, isShown }) => state.filters.status?.includes(id) ?? isShown)
  const lists = useColumns(
    state,
    shown.map(({ id }) => id),
  )
  const waiting = shown.some(({ id }) => lists[id]?.isPending)
  const failed = shown.find(({ id }) => lists[id]?.isError)
  if (failed) {
    return (
      <ErrorState
        title={t('requests.failed', 'Requests could not be loaded')}
        text={t('common:connectionLost', 'The connection to the server was lost.')}
        onRetry={() => void lists[failed.id]?.refetch()}
      />
    )
  }
  if (waiting) return <BoardSkeleton />
  if (empty && shown.every(({ id }) => !lists[id]?.data?.pages.flat().length)) return empty
  return (
    <Board
      label={t('requests.title', 'Requests')}
      columns={shown.map(({ id, name, color }) => {
        const list = lists[id]
        const cards = list?.data?.pages.flat() ?? []
        return {
          id,
          name,
          mark: <StatusMark color={color} />,
          count: list?.hasNextPage ? undefined : cards.length,
          cards,
          onMore: list?.hasNextPage && !list.isFetchingNextPage ? () => void list.fetchNextPage() : undefined,
        }
      })}
      nameOf={({ title }) => title}
      hrefOf={hrefOf}
      draw={(request) => <RequestCard request={request} />}
      // The newest stand first.
      placeOf={({ requested_at }, { cards }) => {
        const at = cards.findIndex((card) => (card.requested_at ?? '') < (requested_at ?? ''))
        return at === -1 ? cards.length : at
      }}
      onMove={onMove}
      openId={openId}
    />
  )
}

/** One list a status; their number never changes. */
function useColumns({ search, filters }: ListState, shown: string[]) {
  const workspaceId = useWorkspaceId()
  const { status: _, ...others } = filters
  const entries = requestStatuses.map(
    ({ id }) =>
      [
        id,
        // oxlint-disable-next-line react/rules-of-hooks -- always the same six
        useInfiniteQuery(requestsColumnQuery(workspaceId, id, { search, filters: others }, shown.includes(id))),
      ] as const,
  )
  return Object.fromEntries(entries)
}
