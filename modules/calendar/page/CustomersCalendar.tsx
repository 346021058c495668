import { keepPreviousData, queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, Trash2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { contactAddress } from '~/shared/customers/contactAddress'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { deleteRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { addDays, dateOf, dayOf, firstWeekday } from '~/packages/core/time/days'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useToday } from '~/shared/ui/useToday'
import { Agenda } from './Agenda'
import {
  daysInView,
  formatCalendarRangeTitle,
  placeOf,
  type CalendarItem,
} from '~/modules/calendar/services/grid/calendarItems'
import { CardBeside } from './CardBeside'
import { MonthGrid } from '~/modules/calendar/services/grid/MonthGrid'

const readDays = (workspaceId: string, from: string, to: string) =>
  fetchAllRows(() =>
    rememberShown(
      ['unified-calendar'],
      backendClient
        .from('hub_calendar_events')
        .select(
          'id, title, description, start_date, end_date, all_day, event_type, is_holiday, contact:hub_contacts(id, full_name, avatar_url)',
        ),
    )
      .eq('workspace_id', workspaceId)
      .gte('start_date', addDays(from, -1))
      .lte('start_date', addDays(to, 2))
      .order('start_date')
      .order('id'),
  )
type Row = Awaited<ReturnType<typeof readDays>>[number]

const daysQuery = (workspaceId: string, from: string, to: string) =>
  queryOptions({
    queryKey: ['unified-calendar', workspaceId, 'customers', from, to],
    queryFn: () => readDays(workspaceId, from, to),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

const itemOf = ({ id, title, start_date, end_date, all_day, event_type, is_holiday }: Row): CalendarItem => ({
  id,
  title,
  // Whole days stand there as the midnight of UTC: they are the same everywhere.
  ...placeOf({
    start: start_date,
    end: end_date ?? start_date,
    allDay: all_day ?? false,
    timezone: all_day ? 'UTC' : undefined,
  }),
  tone: is_holiday ? 'amber' : event_type === 'booking' ? 'teal' : 'green',
  source: 'customers',
})

type Props = {
  /** A day of the month in view. */
  date: string
  onDate: (date: string) => void
}

export function CustomersCalendar({ date, onDate }: Props) {
  const { t, i18n } = useTranslation('comms')
  const today = useToday()
  const days = useMemo(() => daysInView('month', date, undefined, firstWeekday(i18n.language)), [date, i18n.language])
  const [from = date, to = date] = [days[0], days.at(-1)]
  const query = useQuery(daysQuery(useWorkspaceId(), from, to))
  const items = useMemo(() => (query.data ?? []).map(itemOf), [query.data])
  const [openedId, setOpened] = useState<string>()
  const [day, setDay] = useState<string>()
  const opened = query.data?.find(({ id }) => id === openedId)
  const turn = (months: number) => {
    const first = dateOf(date)
    onDate(dayOf(new Date(first.getFullYear(), first.getMonth() + months, 1)))
    setDay(undefined)
  }
  return (
    <section aria-label={t('calendar.customers', 'Customers')} className="flex min-h-0 flex-1 flex-col">
      <div className="flex h-12 shrink-0 items-center gap-1 border-b px-4 md:px-6">
        <h2 className="me-2 text-sm font-semibold">
          {formatCalendarRangeTitle('month', { date, from, to }, i18n.language)}
        </h2>
        <IconButton icon={ChevronLeft} label={t('calendar.earlier', 'Earlier')} onClick={() => turn(-1)} />
        <IconButton icon={ChevronRight} label={t('calendar.later', 'Later')} onClick={() => turn(1)} />
        <Button size="sm" onClick={() => onDate(today)}>
          {t('calendar.today', 'Today')}
        </Button>
      </div>
      {query.isError && !query.data ? (
        <ErrorState
          title={t('calendar.notLoaded', 'The calendar could not be loaded')}
          onRetry={() => void query.refetch()}
        />
      ) : (
        <MonthGrid
          days={days}
          month={date.slice(0, 7)}
          items={items}
          onOpen={({ id }) => setOpened(id)}
          onDay={setDay}
        />
      )}
      {day && !opened && (
        <CardBeside label={t('calendar.day', 'Day')} beside={`[data-day="${day}"]`} onClose={() => setDay(undefined)}>
          <Agenda
            days={[day]}
            items={items.filter(({ first, last }) => first <= day && day <= last)}
            onOpen={({ id }) => setOpened(id)}
          />
        </CardBeside>
      )}
      {opened && (
        <CardBeside label={opened.title} beside={`[data-event="${opened.id}"]`} onClose={() => setOpened(undefined)}>
          <Opened row={opened} onClose={() => setOpened(undefined)} />
        </CardBeside>
      )}
    </section>
  )
}

function Opened({ row, onClose }: { row: Row; onClose: () => void }) {
  const { t, i18n } = useTranslation('comms')
  const queryClient = useQueryClient()
  const { canEdit } = useCrmRights()
  const { start, end, isAllDay } = itemOf(row)
  const day = new Intl.DateTimeFormat(i18n.language, {
    dateStyle: 'full',
    ...(!isAllDay && { timeStyle: 'short' }),
  })
  const remove = useMutation({
    mutationFn: () => deleteRow('hub_calendar_events', row.id),
    onSuccess: onClose,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['unified-calendar'] }),
    meta: { failureTitle: t('calendar.notDeleted', 'The event could not be deleted') },
  })
  return (
    <article className="grid gap-2 text-sm">
      <h2 className="heading text-lg wrap-break-word max-md:hidden">{row.title}</h2>
      <p>{day.formatRange(start, isAllDay ? new Date(end.getTime() - 60_000) : end)}</p>
      {row.description && <p className="text-muted-foreground">{row.description}</p>}
      {row.contact && (
        <RecordLink
          name={row.contact.full_name ?? '—'}
          href={contactAddress(row.contact.id)}
          url={row.contact.avatar_url}
        />
      )}
      {canEdit && row.event_type !== 'booking' && (
        <span className="-ms-2">
          <Button variant="ghost" icon={Trash2} loading={remove.isPending} onClick={() => remove.mutate()}>
            {t('calendar.delete', 'Delete')}
          </Button>
        </span>
      )}
    </article>
  )
}
