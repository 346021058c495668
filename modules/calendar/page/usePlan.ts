import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import {
  changesOfForm,
  eventFormProblems,
  eventFromFormValues,
  formValuesFromEvent,
  moveForm,
  newEventValues,
  type EventFormValues,
} from '~/modules/calendar/services/form/eventForm'
import { useCreateCalendarEvent, useUpdateCalendarEvent } from '~/modules/calendar/services/useCalendarEvents'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readJson, tabText } from '~/packages/db/textStore'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { seriesOf } from './useEventMoves'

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

/** What could not be saved while another page was open, on its way back to the calendar. */
let waiting: Plan | undefined

const isChanged = ({ first, values }: Plan) => JSON.stringify(first) !== JSON.stringify(values)

/** The form of an event, new or changed, from its first field until it is saved. */
export function usePlan(events: CalendarEvent[] | undefined) {
  const { t } = useTranslation('comms')
  const navigate = useNavigate()
  // A look at another page, or a reload, loses nothing.
  const keptAs = `zorvex:event-draft:${useWorkspaceId()}`
  const [plan, setPlan] = useState(() => waiting ?? readJson<Plan>(tabText.get(keptAs)))
  /** What is open by the time that an answer comes, and whether the page is. */
  const opened = useRef(plan)
  const isHere = useRef(true)
  useEffect(() => {
    waiting = undefined
    isHere.current = true
    return () => void (isHere.current = false)
  }, [])
  const closedAt = useRef(0)
  const put = (next: Plan | undefined) => {
    if (!next) closedAt.current = Date.now()
    if (next && isChanged(next)) tabText.set(keptAs, JSON.stringify({ ...next, isQuick: false }))
    else tabText.remove(keptAs)
    opened.current = next
    setPlan(next)
  }
  const create = useCreateCalendarEvent({ tellsFailure: true })
  const update = useUpdateCalendarEvent({ tellsFailure: true })

  /** Puts the form away, unless the person would rather go on with it. */
  const discard = async (): Promise<boolean> => {
    const { current: now } = opened
    if (!now) return true
    if (isChanged(now) && !now.isQuick) {
      const isSure = await askToConfirm({
        title: t('calendar.discardTitle', 'Discard what you filled in?'),
        text: now.event
          ? t('calendar.discardText', 'The event stays as it was.')
          : t('calendar.discardNew', 'Nothing of the new event is kept.'),
        action: t('common:discard', 'Discard'),
      })
      if (!isSure) return false
    } else if (now.isQuick && now.values.title.trim()) {
      const action = { label: t('calendar.openAgain', 'Open again'), onClick: () => reopen(now) }
      showToast({ kind: 'info', title: t('calendar.notKept', 'The new event was not saved'), action })
    }
    put(undefined)
    return true
  }

  /** A new event at a time that was drawn. An open form takes the time over. */
  const draw = (span: { start: Date; end: Date }, changes: Partial<EventFormValues> = {}, isQuick = true) => {
    const { current: now } = opened
    // The second half of a double click on its button was meant for the form that has just closed.
    if (!now && isQuick && Date.now() - closedAt.current < 500) return
    if (now && !now.isQuick)
      return change({ allDay: false, ...moveForm({ ...now.values, allDay: false }, span), ...changes })
    const values = newEventValues(span.start, span.end, changes)
    put({ id: crypto.randomUUID(), first: values, values, isQuick, isTried: false })
  }
  const begin = async (span: { start: Date; end: Date }) => {
    const isFree = await discard()
    if (isFree) draw(span, {}, false)
    return isFree
  }
  const edit = async (event: CalendarEvent) => {
    if (!(await discard())) return
    const values = formValuesFromEvent(event)
    const series = seriesOf(events, event)
    put({ id: series?.id ?? event.id, first: values, values, event, series, isQuick: false, isTried: false })
  }
  const change = (changes: Partial<EventFormValues>) => {
    const { current: now } = opened
    if (now) put({ ...now, values: { ...now.values, ...changes } })
  }

  const reopen = (lost: Plan) => {
    if (isHere.current) return put({ ...lost, isQuick: false })
    waiting = lost
    void navigate('/intelligence/calendar')
  }
  /** The form comes back as it was left, or waits behind a button for whoever does something else by now. */
  const failed = (lost: Plan) => {
    if (isHere.current && !opened.current) return put({ ...lost, isQuick: false, hasFailed: true })
    showToast({
      kind: 'error',
      isBackground: true,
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
    const { id, first, values, event, series } = plan
    const changes = event && changesOfForm(first, values, event, series)
    if (changes && Object.keys(changes).length === 0) return
    // Each one is waited for, also when the next is saved before.
    const saving = changes
      ? update.mutateAsync({ id, ...changes })
      : create.mutateAsync({ id, ...eventFromFormValues(values) })
    saving.catch(() => failed(plan))
  }

  return {
    plan,
    draw,
    begin,
    edit,
    change,
    save,
    discard,
    expand: () => plan && put({ ...plan, isQuick: false }),
  }
}
