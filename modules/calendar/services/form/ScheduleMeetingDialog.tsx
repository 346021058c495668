import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { openWebinar } from './openWebinar'
import {
  useCreateCalendarEvent,
  useDeleteCalendarEvent,
  useUpdateCalendarEvent,
} from '~/modules/calendar/services/useCalendarEvents'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { EventForm } from './EventForm'
import {
  changesOfForm,
  type EventFormValues,
  eventFormProblems,
  eventFromFormValues,
  formValuesFromEvent,
  hostedProvider,
  newEventValues,
  spanOfForm,
} from './eventForm'
import { halfHour, soonest, useFirstFreeTime } from './useFirstFreeTime'

/** Between two instants, else in the first time that is free, with the addresses of its guests. */
export type ProposedMeeting = {
  title: string
  start?: string
  end?: string
  guests: string[]
  /** What else was written about it. */
  form?: Partial<EventFormValues>
}

type Props = {
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  /** One that is changed, with the series of which it is one date. */
  event?: CalendarEvent
  series?: CalendarEvent
  /** A new one gets a room of ours at once, in which only the hosts speak. */
  isWebinar?: boolean
  /** Colleagues whom a new one begins with. */
  people?: string[]
  /** What a new one begins with, where somebody has proposed it. */
  proposal?: ProposedMeeting
  /** Told once a new one is saved. */
  onPlanned?: () => void
}

const noPeople: string[] = []
/** Whoever schedules a meeting gets a room for it, also before anybody is asked to come. */
const aMeeting = { category: 'Meeting', meetingProvider: hostedProvider }

/** Whole days are over with their evening. */
function isOver(values: EventFormValues): boolean {
  const span = spanOfForm(values)
  return span !== undefined && (values.allDay ? span.end : span.start).getTime() <= Date.now()
}

/** The form of the calendar on any other page. It closes once the meeting is saved, so that nothing typed is lost. */
export function ScheduleMeetingDialog({
  open,
  onOpenChange,
  event,
  series,
  isWebinar,
  people = noPeople,
  proposal,
  onPlanned,
}: Props) {
  const { t, i18n } = useTranslation('comms')
  const [id] = useState(() => series?.id ?? event?.id ?? crypto.randomUUID())
  const [first] = useState(() => {
    if (event) return formValuesFromEvent(event)
    const start = new Date(proposal?.start ?? soonest())
    const end = new Date(proposal?.end ?? start.getTime() + halfHour)
    const told = { title: proposal?.title, inviteeEmails: proposal?.guests }
    const written = { ...aMeeting, ...proposal?.form, invitedMemberIds: people }
    return newEventValues(start, end, proposal ? { ...written, ...told } : written)
  })
  const form = useForm(first, eventFormProblems)
  const { check, isTried } = form
  const { values, change } = useFirstFreeTime(form, event || proposal?.start ? undefined : people)
  const workspaceId = useWorkspaceId()
  const [isCallingOff, setCallingOff] = useState(false)
  const create = useCreateCalendarEvent()
  const update = useUpdateCalendarEvent()
  const remove = useDeleteCalendarEvent()
  const close = () => onOpenChange(false)
  const webinar = useMutation({
    mutationFn: async () => {
      const { meetingProvider, ...room } = await openWebinar(workspaceId, values.title.trim())
      change({ meetingProvider, ...room })
      await create.mutateAsync({ id, ...eventFromFormValues({ ...values, meetingProvider, ...room }) })
    },
    onSuccess: () => {
      close()
      showToast({ title: t('webinars.created', 'Webinar created') })
    },
    meta: { failureTitle: t('webinars.errors.createFailed', 'Could not create webinar') },
  })

  const isUntitled = isWebinar && !values.title.trim()
  const isPast = () => !event && isOver(values)
  const submit = () => {
    if (!check() || isUntitled || isPast()) return
    // One that has its room from an earlier try, or by hand, keeps it.
    if (isWebinar && !values.meetingId) return webinar.mutate()
    if (event) {
      const changes = changesOfForm(first, values, event, series)
      return Object.keys(changes).length > 0 ? update.mutate({ id, ...changes }, { onSuccess: close }) : close()
    }
    const told = () => {
      onPlanned?.()
      close()
      const text = spanOfForm(values)?.start.toLocaleString(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
      showToast({ title: t('calendar.planned', 'Meeting planned'), text })
    }
    create.mutate({ id, ...eventFromFormValues(values) }, { onSuccess: told })
  }

  if (isCallingOff) {
    return (
      <ConfirmDialog
        title={t('calendar.deleteTitle', 'Delete {{title}}?', { title: first.title })}
        text={t('calendar.guestsHear', 'It leaves everybody’s calendar, and the guests are told.')}
        action={t('calendar.delete', 'Delete')}
        loading={remove.isPending}
        onConfirm={() => remove.mutate(id, { onSuccess: close })}
        onClose={() => setCallingOff(false)}
      />
    )
  }
  return (
    <Dialog
      isOpen={open}
      title={
        event
          ? t('calendar.editMeeting', 'Edit meeting')
          : isWebinar
            ? t('webinars.new', 'New Webinar')
            : t('eventForm.scheduleMeeting', 'Schedule Meeting')
      }
      text={
        event ? undefined : t('eventForm.scheduleMeetingDescription', 'Pick a time, invite people, and add an agenda.')
      }
      action={{
        label: event
          ? t('common:saveChanges', 'Save changes')
          : isWebinar
            ? t('webinars.create', 'Create webinar')
            : t('eventForm.scheduleMeeting', 'Schedule Meeting'),
        onClick: submit,
        loading: create.isPending || update.isPending || webinar.isPending,
      }}
      footer={
        event && (
          <Button variant="ghost" onClick={() => setCallingOff(true)}>
            {t('calendar.delete', 'Delete')}
          </Button>
        )
      }
      onClose={close}
    >
      <div className="-mx-6 -mb-4 [--form-edge:1.5rem]">
        <EventForm
          values={values}
          onChange={change}
          isTried={isTried}
          titleProblem={isUntitled ? t('webinars.errors.titleRequired', 'Please enter a webinar title') : undefined}
          dayProblem={
            isTried && isPast() ? t('meeting.selectFutureTime', 'Please select a future date and time') : undefined
          }
          eventId={event && id}
          isSeries={Boolean(series)}
        />
      </div>
    </Dialog>
  )
}
