import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import {
  changesOfForm,
  eventFormProblems,
  eventFromFormValues,
  formValuesFromEvent,
  newEventValues,
  type EventFormValues,
} from '~/modules/calendar/services/form/eventForm'
import { moveSeries } from '~/modules/calendar/services/moveSeries'
import {
  useCreateCalendarEvent,
  useDeleteCalendarEvent,
  useUpdateCalendarEvent,
} from '~/modules/calendar/services/useCalendarEvents'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { CalendarItem } from './calendarItems'

/** What the open form holds. */
export type Plan = {
  /** Of the event that it becomes. */
  id: string
  first: EventFormValues
  values: EventFormValues
  /** The event that is being changed, and the series of which it is one date. */
  event?: CalendarEvent
  series?: CalendarEvent
  /** Only its title, time and guests, beside the place where it was drawn. */
  isQuick: boolean
  isTried: boolean
  /** It could not be saved, and is open again as it was left. */
  hasFailed?: boolean
}

/** Making, changing, moving and deleting events. `events` are those of the calendar, in which series stand once. */
export function usePlan(events: CalendarEvent[] | undefined) {
  const { t, i18n } = useTranslation('comms')
  const [plan, setPlan] = useState<Plan>()
  /** What is open by the time that an answer comes. */
  const opened = useRef<Plan>(undefined)
  const put = (next: Plan | undefined) => {
    opened.current = next
    setPlan(next)
  }
  const create = useCreateCalendarEvent({ tellsFailure: true })
  const update = useUpdateCalendarEvent({ tellsFailure: true })
  const move = useUpdateCalendarEvent()
  const remove = useDeleteCalendarEvent()
  const restore = useCreateCalendarEvent()

  const seriesOf = (event: CalendarEvent) => event.seriesId && events?.find(({ id }) => id === event.seriesId)

  const begin = (start: Date, end: Date, changes: Partial<EventFormValues> = {}, isQuick = true) => {
    const values = newEventValues(start, end, changes)
    put({ id: crypto.randomUUID(), first: values, values, isQuick, isTried: false })
  }
  const edit = (event: CalendarEvent) => {
    const values = formValuesFromEvent(event)
    const series = seriesOf(event) || undefined
    put({ id: series?.id ?? event.id, first: values, values, event, series, isQuick: false, isTried: false })
  }
  const change = (changes: Partial<EventFormValues>) => {
    const { current: now } = opened
    if (now) put({ ...now, values: { ...now.values, ...changes } })
  }
  const isChanged = (one: Plan) => JSON.stringify(one.first) !== JSON.stringify(one.values)

  const reopen = (lost: Plan) => put({ ...lost, isQuick: false })
  /** The form comes back as it was left, or waits behind a button while another one is open. */
  const failed = (lost: Plan) => {
    if (!opened.current) return put({ ...lost, isQuick: false, hasFailed: true })
    showToast({
      kind: 'error',
      title: t('calendar.notSaved', 'The event could not be saved'),
      text: lost.values.title,
      action: { label: t('calendar.openAgain', 'Open again'), onClick: () => reopen(lost) },
    })
  }

  const save = () => {
    if (!plan) return
    if (Object.keys(eventFormProblems(plan.values)).length > 0) {
      return put({ ...plan, isQuick: false, isTried: true })
    }
    put(undefined)
    const onError = () => failed(plan)
    if (!plan.event) return create.mutate({ id: plan.id, ...eventFromFormValues(plan.values) }, { onError })
    const changes = changesOfForm(plan.first, plan.values, plan.event, plan.series)
    if (Object.keys(changes).length > 0) update.mutate({ id: plan.id, ...changes }, { onError })
  }

  const discard = async () => {
    if (!plan) return
    const isLost = isChanged(plan)
    if (isLost && !plan.isQuick) {
      const isSure = await askToConfirm({
        title: t('calendar.discardTitle', 'Discard what you filled in?'),
        text: t('calendar.discardText', 'The event stays as it was.'),
        action: t('common:discard', 'Discard'),
      })
      if (!isSure) return
    } else if (plan.isQuick && plan.values.title.trim()) {
      const action = { label: t('calendar.openAgain', 'Open again'), onClick: () => reopen(plan) }
      showToast({ kind: 'info', title: t('calendar.notKept', 'The new event was not kept'), action })
    }
    put(undefined)
  }

  /** Gives an event another time, with Undo. Of a series all dates move. */
  const moveTo = (item: CalendarItem, start: Date, end: Date) => {
    const { event } = item
    if (!event) return
    const series = seriesOf(event) || undefined
    const times = { start: start.toISOString(), end: end.toISOString(), timezone: event.timezone }
    const { timezone: _, ...own } = times
    const id = series?.id ?? event.id
    const before = series ?? event
    const changes = series ? moveSeries(series, event, times) : own
    const undone = {
      id,
      start: before.start,
      end: before.end,
      ...('recurrence' in changes && { recurrence: before.recurrence }),
    }
    const time = new Intl.DateTimeFormat(i18n.language, { weekday: 'long', hour: 'numeric', minute: '2-digit' })
    move.mutate(
      { id, ...changes },
      {
        onSuccess: () =>
          showToast({
            title: t('calendar.moved', '{{title}}: {{time}}', {
              title: event.title,
              time: time.formatRange(start, end),
            }),
            text: series && t('calendar.changesSeries', 'Changes all meetings of this series'),
            action: { label: t('common:undo', 'Undo'), onClick: () => move.mutate(undone) },
          }),
      },
    )
  }

  const erase = async (event: CalendarEvent) => {
    const series = seriesOf(event) || undefined
    const whole = series ?? event
    const hasGuests = Boolean(whole.invitedMemberIds?.length || whole.inviteeEmails?.length)
    if (hasGuests || series) {
      const isSure = await askToConfirm({
        title: t('calendar.deleteTitle', 'Delete {{title}}?', { title: whole.title }),
        text: [
          series && t('calendar.deletesSeries', 'All meetings of this series go.'),
          hasGuests && t('calendar.guestsHear', 'It leaves everybody’s calendar, and the guests are told.'),
        ]
          .filter(Boolean)
          .join(' '),
        action: t('calendar.delete', 'Delete'),
      })
      if (!isSure) return false
    }
    const undo = { label: t('common:undo', 'Undo'), onClick: () => restore.mutate(whole) }
    remove.mutate(whole.id, {
      onSuccess: () =>
        !hasGuests &&
        showToast({ title: t('calendar.deleted', '{{title}} deleted', { title: whole.title }), action: undo }),
    })
    return true
  }

  return {
    plan,
    begin,
    edit,
    change,
    save,
    discard,
    moveTo,
    erase,
    expand: () => plan && put({ ...plan, isQuick: false }),
  }
}
