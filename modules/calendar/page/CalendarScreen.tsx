import { ChevronLeft, ChevronRight, Plus, SlidersHorizontal } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFreeSlots } from '~/modules/calendar/services/form/FreeTimes'
import { moveForm, spanOfForm, usualStart, type EventFormValues } from '~/modules/calendar/services/form/eventForm'
import { Button } from '~/shared/ui/Button'
import { DateRangePicker } from '~/shared/ui/DateRangePicker'
import { addDays, dateOf, dayOf } from '~/packages/core/time/days'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Sheet } from '~/shared/ui/Sheet'
import { useShortcut } from '~/shared/ui/useShortcut'
import { useSwipeGesture } from '~/shared/ui/useSwipeGesture'
import { Agenda } from './Agenda'
import {
  formatCalendarRangeTitle,
  placeOf,
  type CalendarItem,
  type CalendarView,
} from '~/modules/calendar/services/grid/calendarItems'
import { CalendarPanel } from './CalendarPanel'
import { CardBeside } from './CardBeside'
import { MonthGrid } from '~/modules/calendar/services/grid/MonthGrid'
import { OpenedEvent } from './OpenedEvent'
import { PlanForm } from './PlanForm'
import { QuickCard } from './QuickCard'
import { TimeGrid } from './TimeGrid'
import { useCalendarItems } from './useCalendarItems'
import { useCalendarPlace } from './useCalendarPlace'
import { useEventMoves } from './useEventMoves'
import { usePlan } from './usePlan'
import { WeekStrip } from './WeekStrip'

/** As many days as have room beside each other. */
const mostColumns = 14

export function CalendarScreen() {
  const { t, i18n } = useTranslation('comms')
  const place = useCalendarPlace()
  const { date, view, days, today, go, turn, isPhone } = place
  const [first = date, last = date] = [days[0], days.at(-1)]
  const { items, query, hasGaps, fillGaps } = useCalendarItems(first, last)
  const plans = usePlan(query.data)
  const { plan } = plans
  const moves = useEventMoves(query.data)
  // A link may name the invitation alone.
  const openedId =
    place.eventId ?? query.data?.find(({ myInviteeId }) => myInviteeId && myInviteeId === place.inviteId)?.id
  const [hasPanel, setPanel] = useState(false)

  const span = useMemo(() => plan && spanOfForm(plan.values), [plan])
  const title = plan?.values.title.trim() || t('calendar.newTitle', 'New Event')
  const slots = useFreeSlots(plan && !plan.isQuick ? plan.values : undefined, plan?.event && plan.id)
  const freeSlots = useMemo(
    () =>
      (slots.data ?? [])
        .map(({ start, end }) => ({ start: new Date(start), end: new Date(end) }))
        .filter(({ start }) => start.getTime() !== span?.start.getTime()),
    [slots.data, span],
  )
  const shown = useMemo((): CalendarItem[] => {
    const others = plan?.event ? items.filter(({ id }) => id !== plan.event?.id) : items
    if (!plan || !span) return others
    const times = { start: span.start.toISOString(), end: span.end.toISOString(), timezone: plan.values.timezone }
    const place = placeOf({ ...times, allDay: plan.values.allDay })
    return [...others, { id: 'planned', title, ...place, tone: 'blue' as const, source: 'own', isPlanned: true }]
  }, [items, plan, span, title])

  /** The days in view follow the one of the form. */
  const seeDay = (day: string) => {
    if (days.includes(day)) return
    const until = view === 'range' ? addDays(day, days.length - 1) : undefined
    go({ date: day, until, event: undefined }, { replace: true })
  }
  const newEvent = async () => {
    const start = usualStart(days.includes(today) ? today : date)
    if (await plans.begin({ start, end: new Date(start.getTime() + 3_600_000) })) seeDay(dayOf(start))
  }
  const newDay = (day: string) =>
    plans.draw(
      { start: dateOf(day), end: dateOf(addDays(day, 1)) },
      { allDay: true, date: day, lastDay: day, startTime: '09:00', endTime: '10:00' },
      !isPhone,
    )
  const toToday = () => go({ date: undefined, until: undefined, event: undefined })
  const see = (next: CalendarView) =>
    go({ view: next, until: next === 'range' ? addDays(date, 13) : undefined, event: undefined })
  const changePlan = (changes: Partial<EventFormValues>) => {
    plans.change(changes)
    if (changes.date) seeDay(changes.date)
  }
  /** What stands in the form moves there. */
  const move = (item: CalendarItem, start: Date, end: Date) => {
    if (!item.isPlanned) moves.moveTo(item, start, end)
    else if (plan) plans.change(moveForm(plan.values, { start, end }))
  }
  const open = ({ id }: CalendarItem) => id !== 'planned' && go({ event: id }, { replace: true })
  const openDay = (day: string) => go({ date: day, view: 'day', until: undefined, event: undefined })

  useShortcut('t', toToday)
  useShortcut('n', () => void newEvent())
  useShortcut('j', () => turn(1))
  useShortcut('k', () => turn(-1))
  useShortcut('d', () => see('day'))
  useShortcut('w', () => see('week'))
  useShortcut('m', () => see('month'))
  const swipe = useSwipeGesture(
    { onSwipeLeft: () => turn(1), onSwipeRight: () => turn(-1) },
    { enabled: isPhone && view !== 'agenda' },
  )

  const viewNames: Record<CalendarView, string> = {
    day: t('calendar.dayView', 'Day'),
    week: t('calendar.weekView', 'Week'),
    month: t('calendar.monthView', 'Month'),
    range: t('calendar.rangeView', 'Range'),
    agenda: t('calendar.agenda', 'Agenda'),
  }
  /** A phone has room for "Dec 24" or "Dec 2027". */
  const phoneFormat: Intl.DateTimeFormatOptions =
    view === 'month' ? { month: 'short', year: 'numeric' } : { month: 'short', day: 'numeric' }
  const heading = isPhone
    ? new Intl.DateTimeFormat(i18n.language, phoneFormat).format(dateOf(date))
    : formatCalendarRangeTitle(view, { date, from: first, to: last }, i18n.language)

  return (
    <div className="flex min-h-0 flex-1">
      <Page
        title={heading}
        ground="sheet"
        scrolls={false}
        beside={
          <span className="flex items-center gap-1">
            <IconButton
              icon={ChevronLeft}
              label={t('calendar.earlier', 'Earlier')}
              shortcut="K"
              onClick={() => turn(-1)}
            />
            <IconButton icon={ChevronRight} label={t('calendar.later', 'Later')} shortcut="J" onClick={() => turn(1)} />
            <Button onClick={toToday}>{t('calendar.today', 'Today')}</Button>
            {view === 'range' && (
              <span className="ms-1 w-64">
                <DateRangePicker
                  label={t('calendar.range', 'Days')}
                  hideLabel
                  value={{ from: first, to: last }}
                  onChange={({ from, to }) => go({ date: from ?? undefined, until: to ?? undefined })}
                />
              </span>
            )}
          </span>
        }
        actions={
          <>
            <span className="lg:hidden">
              <IconButton
                icon={SlidersHorizontal}
                label={t('calendar.calendars', 'Calendars')}
                onClick={() => setPanel(true)}
              />
            </span>
            <SegmentedRadioGroup<CalendarView>
              label={t('common:view', 'View')}
              hideLabel
              options={place.views.map((value) => ({ value, label: viewNames[value] }))}
              value={view}
              onChange={see}
            />
            <span className="lg:hidden">
              <IconButton
                icon={Plus}
                variant="primary"
                label={t('calendar.newTitle', 'New Event')}
                onClick={() => void newEvent()}
              />
            </span>
            <span className="max-lg:hidden">
              <Button icon={Plus} variant={plan ? 'secondary' : 'primary'} onClick={() => void newEvent()}>
                {t('calendar.newTitle', 'New Event')}
              </Button>
            </span>
          </>
        }
      >
        {isPhone && view === 'day' && <WeekStrip {...{ date, today }} onDay={(day) => go({ date: day })} />}
        <div {...swipe} className="flex min-h-0 flex-1 flex-col md:border-t">
          {query.isError && !query.data ? (
            <ErrorState
              title={t('calendar.notLoaded', 'The calendar could not be loaded')}
              onRetry={() => void query.refetch()}
            />
          ) : (
            <>
              {hasGaps && (
                <p role="alert" className="flex items-center gap-3 border-b px-4 py-1.5 text-sm text-red-text md:px-6">
                  {t('calendar.hasGaps', 'Some calendars could not be loaded')}
                  <Button size="sm" onClick={fillGaps}>
                    {t('common:tryAgain', 'Try again')}
                  </Button>
                </p>
              )}
              {view === 'month' && (
                <MonthGrid
                  days={days}
                  month={date.slice(0, 7)}
                  items={shown}
                  onOpen={open}
                  onMove={move}
                  onCreateDay={newDay}
                  onDay={openDay}
                />
              )}
              {(view === 'agenda' || days.length > mostColumns) && view !== 'month' && (
                <Agenda days={days} items={shown} onOpen={open} />
              )}
              {view !== 'month' && view !== 'agenda' && days.length <= mostColumns && (
                <TimeGrid
                  days={days}
                  items={shown}
                  freeSlots={freeSlots}
                  onFreeSlot={(slot) => plan && plans.change(moveForm(plan.values, slot))}
                  onOpen={open}
                  onCreate={(start, end) => plans.draw({ start, end }, {}, !isPhone)}
                  onMove={move}
                  onCreateDay={newDay}
                  onDay={openDay}
                  hasHeads={!isPhone}
                  isLoaded={query.data !== undefined}
                />
              )}
            </>
          )}
        </div>
      </Page>
      {openedId && (
        <OpenedEvent
          key={openedId}
          id={openedId}
          items={items}
          isLoaded={query.data !== undefined}
          onEdit={(event) => void plans.edit(event)}
          {...moves}
          onClose={() => go({ event: undefined, invite: undefined }, { replace: true })}
        />
      )}
      {plan?.isQuick && (
        <CardBeside
          key={plan.id}
          label={t('calendar.newTitle', 'New Event')}
          beside="[data-event='planned']"
          onClose={() => void plans.discard()}
        >
          <QuickCard values={plan.values} onChange={plans.change} onSave={plans.save} onMore={plans.expand} />
        </CardBeside>
      )}
      {plan && !plan.isQuick && (
        <PlanForm plan={plan} onChange={changePlan} onSave={plans.save} onDiscard={() => void plans.discard()} />
      )}
      {hasPanel && (
        <Sheet title={t('calendar.calendars', 'Calendars')} side="bottom" onClose={() => setPanel(false)}>
          <CalendarPanel onChosen={() => setPanel(false)} />
        </Sheet>
      )}
    </div>
  )
}
