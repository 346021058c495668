import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, LifeBuoy, Merge, Trash2, UserPlus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketAddress } from '~/shared/tickets/ticket'
import { RecordTable } from '~/shared/records/RecordTable'
import type { ListControl } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { AssignTickets, MergeTickets, ResolveTickets } from './BulkDialogs'
import { requesterName, ticketColumns } from './ticketColumns'
import { tabOf, type TicketTab } from './ticketList'
import { TicketStatusBadge, WaitingTime } from './TicketMarks'
import { ticketsPageQuery, type ListedTicket } from './ticketsData'
import { useDeleteTickets } from './useDeleteTickets'
import { useTicketReader } from './useTicketReader'
import { useTicketRights } from './useTicketRights'

const dialogs = { assign: AssignTickets, resolve: ResolveTickets, merge: MergeTickets }

type Props = {
  control: ListControl
  total?: number
  /** What to do where there are none. */
  emptyActions: ReactNode
}

export function TicketsTable({ control, total, emptyActions }: Props) {
  const { t } = useTranslation('support')
  const page = useQuery(ticketsPageQuery(useTicketReader(), control.state))
  const { canEdit } = useTicketRights()
  const remove = useDeleteTickets()
  const [asked, setAsked] = useState<{ dialog: keyof typeof dialogs; tickets: ListedTicket[]; onMerged?: () => void }>()
  const Asked = asked && dialogs[asked.dialog]
  const tab = tabOf(control.state.filters.tab?.[0])
  const nothing: Record<TicketTab, string> = {
    mine: t('empty.mine', 'Nothing is waiting for you'),
    unassigned: t('empty.unassigned', 'Every ticket is assigned'),
    overdue: t('empty.overdue', 'Nobody is waiting too long'),
    open: t('empty.open', 'No open tickets'),
    resolved: t('empty.resolved', 'Nothing solved yet'),
    product: t('empty.product', 'Nobody has reported anything'),
  }
  return (
    <>
      <RecordTable
        control={control}
        query={page}
        columns={ticketColumns}
        total={total}
        label={t('title', 'Tickets')}
        nameOf={(ticket) => ticket.subject}
        listRow={(ticket) => ({
          href: ticketAddress(ticket.id),
          mark: <Avatar name={requesterName(ticket) || ticket.subject} url={ticket.contact?.avatar_url} size={36} />,
          title: ticket.subject,
          end: <WaitingTime ticket={ticket} />,
          detail: [requesterName(ticket), ticket.company?.name].filter(Boolean).join(comma()),
          badge: <TicketStatusBadge status={ticket.status} />,
          // Its page has the same, and the subject needs the room.
          menu: undefined,
        })}
        menuOf={
          canEdit
            ? (ticket) => [
                {
                  label: t('resolve', 'Resolve'),
                  icon: CircleCheck,
                  onSelect: () => setAsked({ dialog: 'resolve', tickets: [ticket] }),
                },
                'line',
                { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove([ticket]) },
              ]
            : undefined
        }
        actionsFor={
          canEdit
            ? (tickets, clear) => [
                {
                  label: t('assign', 'Assign'),
                  icon: UserPlus,
                  onSelect: () => setAsked({ dialog: 'assign', tickets }),
                },
                {
                  label: t('resolve', 'Resolve'),
                  icon: CircleCheck,
                  onSelect: () => setAsked({ dialog: 'resolve', tickets }),
                },
                ...(tickets.length > 1
                  ? [
                      {
                        label: t('merge', 'Merge'),
                        icon: Merge,
                        onSelect: () => setAsked({ dialog: 'merge', tickets, onMerged: clear }),
                      },
                    ]
                  : []),
                { label: t('common:delete', 'Delete'), icon: Trash2, onSelect: () => remove(tickets) },
              ]
            : undefined
        }
        empty={
          <EmptyState
            icon={LifeBuoy}
            title={nothing[tab]}
            text={t('use', 'Customers’ questions arrive here, and none is forgotten')}
            actions={emptyActions}
          />
        }
        noMatch={t('noMatch', 'No tickets match')}
        failed={t('failed', 'Tickets could not be loaded')}
      />
      {Asked && <Asked tickets={asked.tickets} onMerged={asked.onMerged} onClose={() => setAsked(undefined)} />}
    </>
  )
}
