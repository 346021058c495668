import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, Plus, Search, X } from 'lucide-react'
import { useContext, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { ticketAddress, ticketsAddress } from '~/shared/tickets/ticket'
import { ticketCountsQuery } from '~/modules/support/services/useWorkspaceStats'
import { keepPlace, placeOf, readPlace, recordsOnPage } from '~/shared/records/listPlace'
import { readListState, writeListState } from '~/shared/records/recordList'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { PageStart } from '~/shared/ui/pageStart'
import { NewTicketDialog } from '~/modules/support/tickets/NewTicketDialog'
import { requesterName } from '~/modules/support/tickets/ticketColumns'
import { tabOf, tabsFor, ticketList, ticketTabs, type TicketTab } from '~/modules/support/tickets/ticketList'
import { LateOrStatus, PriorityMark, TicketAge } from '~/modules/support/tickets/TicketMarks'
import { ticketsPageQuery } from '~/modules/support/tickets/ticketsData'
import { useFilterSummary } from '~/modules/support/tickets/useFilterSummary'
import { useIsSupportWorkspace } from '~/modules/support/tickets/useIsSupportWorkspace'
import { useTicketReader } from '~/modules/support/tickets/useTicketReader'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'

/** The list from which the ticket was opened, beside it. */
export function TicketSideList({ openId }: { openId: string }) {
  const { t } = useTranslation('support')
  const navigate = useNavigate()
  const reader = useTicketReader()
  const { canEdit } = useTicketRights()
  const [search, setSearch] = useState(() => readPlace(ticketList)?.search ?? '')
  const [isAdding, setAdding] = useState(false)
  const state = readListState(ticketList, new URLSearchParams(search))
  const { data: page } = useQuery(ticketsPageQuery(reader, state))
  const { data: counts } = useQuery(ticketCountsQuery(reader.workspaceId))
  const isSupport = useIsSupportWorkspace()
  const tab = tabOf(state.filters.tab?.[0])
  const summary = useFilterSummary(state)
  const nameOf = (name: TicketTab) => t(ticketTabs[name].key, ticketTabs[name].english)
  const countOf = (name: TicketTab) =>
    counts &&
    { ...counts, open: counts.all_open, resolved: counts.resolved + counts.closed, product: counts.of_product }[name]

  const showTab = (next: TicketTab) => {
    const filters: Record<string, string[]> = next === 'open' ? {} : { tab: [next] }
    setSearch(`?${writeListState(ticketList, { ...state, search: '', filters, page: 0, view: 'table' })}`)
  }
  // The next ticket follows in the order that stands here.
  const remember = () => page && keepPlace(ticketList, placeOf(page, search, state.page * recordsOnPage))
  return (
    <section aria-label={t('title', 'Tickets')} className="hidden w-list shrink-0 flex-col border-e lg:flex">
      <header className="flex h-14 shrink-0 items-center gap-1 ps-4 pe-2">
        {useContext(PageStart)}
        <h2 className="heading flex-1 text-lg">
          <Link to={`${ticketsAddress}${search}`}>{t('title', 'Tickets')}</Link>
        </h2>
        <IconButton
          icon={Search}
          label={t('search', 'Search tickets')}
          onClick={() => void navigate(`${ticketsAddress}${search}`)}
        />
        {canEdit && <IconButton icon={Plus} label={t('newTicket', 'New Ticket')} onClick={() => setAdding(true)} />}
      </header>
      <div className="border-b px-2 pb-2">
        <DropdownMenu
          trigger={
            <button type="button" className="flex h-7 items-center gap-1.5 rounded-md px-2 text-sm hover:bg-hover">
              <span className="font-medium">{nameOf(tab)}</span>
              {!summary && <span className="tnum text-subtle-foreground">{countOf(tab)}</span>}
              <ChevronDown size={14} className="text-subtle-foreground" aria-hidden />
            </button>
          }
          entries={tabsFor(isSupport).map((name) => ({
            label: nameOf(name),
            checked: name === tab || undefined,
            onSelect: () => showTab(name),
          }))}
        />
        {summary && (
          <p className="flex items-center gap-1 ps-2 text-xs text-muted-foreground">
            <span className="min-w-0 flex-1 truncate" title={summary}>
              {summary}
            </span>
            <IconButton icon={X} size="sm" label={t('showAll', 'Show all')} onClick={() => showTab(tab)} />
          </p>
        )}
      </div>
      <ul className="min-h-0 flex-1 overflow-y-auto">
        {page?.data.map((ticket) => (
          <li key={ticket.id} className="border-b">
            <Link
              to={ticketAddress(ticket.id)}
              replace
              onClick={remember}
              aria-current={ticket.id === openId ? 'page' : undefined}
              className={classes(
                'ring-inset-focus flex gap-2 px-4 py-2.5 text-sm',
                ticket.id === openId ? 'bg-primary-soft' : 'hover:bg-hover',
              )}
            >
              <PriorityMark priority={ticket.priority} />
              <span className="min-w-0 flex-1">
                <span className="flex items-baseline gap-2">
                  <span className="min-w-0 flex-1 truncate-name font-medium">{ticket.subject}</span>
                  <span className="shrink-0 text-xs text-muted-foreground">
                    <TicketAge since={ticket.created_at} />
                  </span>
                </span>
                <span className="mt-0.5 flex items-center gap-2 text-xs text-muted-foreground">
                  <span className="min-w-0 flex-1 truncate">
                    {[requesterName(ticket), ticket.company?.name].filter(Boolean).join(comma())}
                  </span>
                  <LateOrStatus ticket={ticket} />
                </span>
              </span>
            </Link>
          </li>
        ))}
      </ul>
      {isAdding && <NewTicketDialog onClose={() => setAdding(false)} />}
    </section>
  )
}
