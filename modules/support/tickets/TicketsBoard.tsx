import { comma } from '~/packages/core/languages/comma'
import { keepPreviousData, queryOptions, useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { ArrowRightLeft, Trash2 } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { statusNames, ticketAddress, ticketStatuses } from '~/shared/tickets/ticket'
import { jsonObject } from '~/packages/db/jsonObject'
import { Person } from '~/shared/people/Person'
import { useScrollMemory } from '~/shared/records/useScrollMemory'
import { Board } from '~/shared/ui/Board'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { QueryView } from '~/shared/ui/QueryView'
import { toneClasses } from '~/shared/ui/tones'
import { AiSeverityBadge } from './AiBadges'
import type { SupportPipeline } from './pipelines'
import { placeInColumn, type TicketBoard } from './ticketBoard'
import { requesterName } from './ticketColumns'
import { TicketGroupBadge } from './SimilarTicketsBadge'
import { PriorityMark, WaitingTime } from './TicketMarks'
import { pageSize, readColumn, type ListedTicket, type TicketReader, type TicketWish } from './ticketsData'
import { useDeleteTickets } from './useDeleteTickets'
import { useSupportTicketMutations } from './useSupportTicketMutations'
import { useTicketReader } from './useTicketReader'
import { useTicketRights } from './useTicketRights'

const placeOf = (column: string, pipeline: SupportPipeline | undefined) =>
  pipeline ? { stage: column } : { status: column }
const columnsOf = (pipeline: SupportPipeline | undefined) => pipeline?.stages.map(({ id }) => id) ?? statusNames

function boardQuery(queryClient: QueryClient, reader: TicketReader, wish: TicketWish, pipeline?: SupportPipeline) {
  const queryKey = ['support-tickets-column', reader.workspaceId, wish, pipeline?.id ?? null]
  return queryOptions({
    queryKey,
    queryFn: async ({ signal }): Promise<TicketBoard> => {
      const before = queryClient.getQueryData<TicketBoard>(queryKey)
      const columns = columnsOf(pipeline).map(async (column) => {
        // What was loaded on the way down stays when the board is refreshed.
        const pages = Math.max(1, Math.ceil((before?.[column]?.tickets.length ?? 0) / pageSize))
        const read = await Promise.all(
          Array.from({ length: pages }, (_, page) =>
            readColumn(reader, wish, placeOf(column, pipeline), page * pageSize, signal),
          ),
        )
        return [column, { tickets: read.flatMap(({ tickets }) => tickets), count: read[0]?.count ?? 0 }] as const
      })
      return Object.fromEntries(await Promise.all(columns))
    },
    placeholderData: keepPreviousData,
  })
}

/** All tickets in the column of their status, or of their stage in a pipeline. */
export function TicketsBoard({ wish, pipeline }: { wish: TicketWish; pipeline?: SupportPipeline }) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const reader = useTicketReader()
  const { canEdit } = useTicketRights()
  const { change } = useSupportTicketMutations()
  const remove = useDeleteTickets()
  const options = boardQuery(queryClient, reader, wish, pipeline)
  const query = useQuery(options)
  const scroller = useRef<HTMLDivElement>(null)
  useScrollMemory(scroller, query.data !== undefined)

  const columns = pipeline
    ? pipeline.stages.map(({ id, name, color }) => ({
        id,
        name,
        mark: <span className="size-2 rounded-full" style={{ backgroundColor: color }} />,
      }))
    : statusNames.map((id) => ({
        id: id as string,
        name: t(ticketStatuses[id].label.key, ticketStatuses[id].label.english),
        mark: <span className={`size-2 rounded-full ${toneClasses[ticketStatuses[id].tone].solid}`} />,
      }))
  const move = ({ id }: ListedTicket, column: string) => {
    const status = pipeline ? pipeline.stages.find((stage) => stage.id === column)?.maps_to_status : column
    change.mutate({
      changes: [{ id, ...(status && { status }), ...(pipeline && { support_pipeline_stage_id: column }) }],
    })
  }
  const readMore = async (column: string, first: number) => {
    const more = await queryClient.fetchQuery({
      queryKey: ['support-tickets-more', options.queryKey, column, first],
      queryFn: ({ signal }) => readColumn(reader, wish, placeOf(column, pipeline), first, signal),
      gcTime: 0,
    })
    queryClient.setQueryData(options.queryKey, (board) => {
      const known = board?.[column]
      if (!known || known.tickets.length !== first) return board
      return { ...board, [column]: { tickets: [...known.tickets, ...more.tickets], count: more.count } }
    })
  }

  return (
    <QueryView query={query} errorTitle={t('failed', 'Tickets could not be loaded')} skeleton={<BoardSkeleton />}>
      {(board) => (
        <Board
          scroller={scroller}
          label={t('title', 'Tickets')}
          columns={columns.map((column) => {
            const { tickets = [], count = 0 } = board[column.id] ?? {}
            const onMore = tickets.length < count ? () => void readMore(column.id, tickets.length) : undefined
            return { ...column, cards: tickets, count, onMore }
          })}
          nameOf={({ subject }) => subject}
          hrefOf={({ id }) => ticketAddress(id)}
          draw={(ticket) => <DraggableTicketCard ticket={ticket} />}
          placeOf={(ticket, column) => placeInColumn(ticket, column.cards)}
          onMove={canEdit ? move : undefined}
          menuOf={
            canEdit
              ? (ticket) => [
                  {
                    label: t('moveTo', 'Move to'),
                    icon: ArrowRightLeft,
                    entries: columns.map(({ id, name, mark }) => ({
                      label: name,
                      mark,
                      onSelect: () => move(ticket, id),
                    })),
                  },
                  'line',
                  {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => void remove([ticket]),
                  },
                ]
              : undefined
          }
        />
      )}
    </QueryView>
  )
}

function DraggableTicketCard({ ticket }: { ticket: ListedTicket }) {
  const { ai_severity } = jsonObject(ticket.custom_fields)
  const severity = typeof ai_severity === 'string' ? ai_severity : undefined
  return (
    <>
      <span className="block truncate-name text-sm font-medium" title={ticket.subject}>
        {ticket.subject}
      </span>
      <span className="mt-0.5 block h-4 truncate text-xs text-muted-foreground">
        {[requesterName(ticket), ticket.company?.name].filter(Boolean).join(comma())}
      </span>
      <span className="mt-3 flex h-5 items-center gap-1.5 text-xs">
        <PriorityMark priority={ticket.priority} />
        <span className="min-w-0 flex-1 truncate text-muted-foreground">
          <WaitingTime ticket={ticket} />
        </span>
        <TicketGroupBadge group={ticket.group} />
        <AiSeverityBadge level={severity} />
        <Person id={ticket.assigned_to} isFaceOnly />
      </span>
    </>
  )
}
