import { LifeBuoy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { openFeedback } from '~/shared/feedback/openFeedback'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tabs } from '~/shared/ui/Tabs'
import { isSolved, type MySupportTicket } from './supportTickets'
import { TicketSheet } from './TicketSheet'
import { TicketTypeBadge } from './TicketTypeBadge'
import { useMySupportTickets } from './useMySupportTickets'

/** What the person has asked or reported, and how far it is. */
export function TicketsScreen() {
  const { t } = useTranslation('ui-settings')
  const tickets = useMySupportTickets()
  const [params, setParams] = useSearchParams()
  const shown = params.get('show') === 'solved' ? 'solved' : 'open'
  const chosen = tickets.data?.find(({ id }) => id === params.get('ticket'))
  const choose = (ticket?: MySupportTicket) => {
    const next = new URLSearchParams(params)
    if (ticket) next.set('ticket', ticket.id)
    else next.delete('ticket')
    setParams(next)
  }
  const ask = (
    <Button variant="primary" onClick={() => openFeedback('support')}>
      {t('tickets.ask', 'Ask support')}
    </Button>
  )
  return (
    <Page title={t('tickets.title', 'My Support')} width="form" actions={tickets.data?.length ? ask : undefined}>
      <p className="mb-4 text-sm text-muted-foreground">
        {t('tickets.text', 'Track your submitted support tickets and feature requests')}
      </p>
      <QueryView
        query={tickets}
        errorTitle={t('tickets.failed', 'Your requests could not be loaded')}
        empty={
          <EmptyState
            icon={LifeBuoy}
            title={t('tickets.empty', 'No requests yet')}
            text={t('tickets.emptyText', 'Your questions and reports appear here, with their answers.')}
            actions={ask}
          />
        }
      >
        {(all) => {
          const solved = all.filter(isSolved)
          const open = all.filter((ticket) => !isSolved(ticket))
          const rows = shown === 'solved' ? solved : open
          return (
            <>
              <Tabs
                label={t('tickets.title', 'My Support')}
                value={shown}
                onChange={(show) => setParams(show === 'solved' ? { show } : {})}
                tabs={[
                  { value: 'open', label: t('tickets.open', 'Open'), count: open.length },
                  { value: 'solved', label: t('tickets.solved', 'Solved'), count: solved.length },
                ]}
              />
              {rows.length === 0 && (
                <p className="py-8 text-center text-sm text-muted-foreground">
                  {shown === 'open'
                    ? t('tickets.noneOpen', 'Nothing is open')
                    : t('tickets.noneSolved', 'Nothing solved yet')}
                </p>
              )}
              <ul>
                {rows.map((ticket) => (
                  <TicketRow key={ticket.id} ticket={ticket} onOpen={() => choose(ticket)} />
                ))}
              </ul>
            </>
          )
        }}
      </QueryView>
      {chosen && <TicketSheet ticket={chosen} onClose={() => choose()} />}
    </Page>
  )
}

function TicketRow({ ticket, onOpen }: { ticket: MySupportTicket; onOpen: () => void }) {
  const { i18n } = useTranslation()
  const day = new Intl.DateTimeFormat(i18n.language, { day: 'numeric', month: 'short' })
  return (
    <li className="border-b">
      <button
        type="button"
        onClick={onOpen}
        className="ring-inset-focus -mx-2 flex w-[calc(100%+1rem)] flex-wrap items-center gap-x-3 gap-y-1.5 px-2 py-3 text-start hover:bg-hover"
      >
        <span className="min-w-0 flex-1 basis-64">
          <span className="block truncate text-sm font-medium">{ticket.subject}</span>
          <span className="tnum block text-xs text-muted-foreground">
            {ticket.ticket_number} · {day.format(new Date(ticket.updated_at))}
          </span>
        </span>
        <span className="flex gap-2">
          <TicketTypeBadge type={ticket.type} />
          <StatusBadge status={ticket.status} />
        </span>
      </button>
    </li>
  )
}
