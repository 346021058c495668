import { zoneName } from '~/packages/core/calendar/zoneName'
import { AlignLeft, Link2, Repeat, SlidersHorizontal, Video } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { describeRecurrence } from '~/packages/core/calendar/recurrence'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { FindTime } from '~/modules/calendar/services/zones/FindTime'
import { endsNextDay, eventFormProblems, type EventFormValues, hasHostedRoom } from './eventForm'
import { Fold } from './Fold'
import { FreeTimes, useFreeSlots } from './FreeTimes'
import { GuestList } from './GuestList'
import { LinkFields } from './LinkFields'
import { MeetingFields } from './MeetingFields'
import { NotesFields } from './NotesFields'
import { OptionFields, useReminderText } from './OptionFields'
import { RepeatFields } from './RepeatFields'

type Props = {
  values: EventFormValues
  onChange: (changes: Partial<EventFormValues>) => void
  /** Somebody has tried to save it: what is missing then says so. */
  isTried: boolean
  /** What else is wrong where it is shown, from the first try on. */
  titleProblem?: string
  dayProblem?: string
  /** The event that is being changed. */
  eventId?: string
  isSeries?: boolean
}

/** The one form of an event. Whoever shows it saves it, and gives `--form-edge`, the room beside its fields. */
export function EventForm({ values, onChange, isTried, titleProblem, dayProblem, eventId, isSeries }: Props) {
  const { t } = useTranslation('comms')
  const problems = isTried ? eventFormProblems(values) : {}
  const slots = useFreeSlots(values, eventId)
  const writeReminder = useReminderText()
  const repeats = describeRecurrence(values.recurrence, t)
  const untimed = t('calendar.timeMissing', 'Enter a time')
  const isLong = values.lastDay !== values.date || values.allDay
  const links = [values.projectId, values.crmContactId, values.dealId].filter(Boolean).length
  const meeting = hasHostedRoom(values)
    ? t('calendar.videoMeeting', 'Video meeting')
    : values.meetingProvider === 'external' && t('calendar.otherService', 'Another service')

  /** The last day goes along with the first. */
  const changeDay = (date: string | null) => {
    const isOneDay = values.lastDay === values.date || !date || !values.lastDay || values.lastDay < date
    onChange({ date, ...(isOneDay && { lastDay: date }) })
  }
  /** The length stays, as long as it fits into the day. */
  const changeStart = (startTime: string | null) => {
    const { startTime: before, endTime } = values
    const minutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
    if (!startTime || !before || !endTime || isLong) return onChange({ startTime })
    const end = (minutes(startTime) + minutes(endTime) - minutes(before) + 1440) % 1440
    const pad = (part: number) => String(part).padStart(2, '0')
    onChange({ startTime, endTime: `${pad(Math.floor(end / 60))}:${pad(end % 60)}` })
  }

  return (
    <>
      <div className="grid gap-3 border-b px-(--form-edge) pt-1 pb-5">
        {isSeries && (
          <p className="rounded-md bg-blue-soft px-3 py-2 text-sm text-blue-text">
            {t('calendar.changesSeries', 'Changes all meetings of this series')}
          </p>
        )}
        <TextField
          label={t('calendar.title', 'Title')}
          hideLabel
          placeholder={t('calendar.title', 'Title')}
          autoComplete="off"
          value={values.title}
          onChange={(title) => onChange({ title })}
          problem={isTried ? titleProblem : undefined}
        />
        <div className="grid grid-cols-[1fr_auto_1fr] items-start gap-x-2 gap-y-3">
          <DatePicker
            label={t('calendar.day', 'Day')}
            hideLabel
            required
            value={values.date}
            onChange={changeDay}
            problem={problems.date ? t('calendar.dayMissing', 'Choose a day') : isTried ? dayProblem : undefined}
          />
          <Dash />
          <DatePicker
            label={t('calendar.lastDay', 'Last day')}
            hideLabel
            required
            min={values.date ?? undefined}
            value={values.lastDay}
            onChange={(lastDay) => onChange({ lastDay })}
            problem={problems.lastDay && t('calendar.lastDayWrong', 'Choose the first day or a later one')}
          />
          {!values.allDay && (
            <>
              <TimeField
                label={t('calendar.from', 'From')}
                hideLabel
                value={values.startTime}
                onChange={changeStart}
                problem={problems.startTime && untimed}
              />
              <Dash />
              <TimeField
                label={t('calendar.until', 'Until')}
                hideLabel
                value={values.endTime}
                onChange={(endTime) => onChange({ endTime })}
                problem={
                  problems.endTime &&
                  (problems.endTime === 'wrong' ? t('calendar.noLength', 'Ends when it begins') : untimed)
                }
              />
            </>
          )}
        </div>
        <div className="flex flex-wrap items-center justify-between gap-3">
          {!values.allDay && <FindTime {...{ values, onChange }} />}
          <Checkbox
            label={t('calendar.allDay', 'All day')}
            value={values.allDay}
            onChange={(allDay) => onChange({ allDay })}
          />
          {values.timezone !== browserZone() && (
            <span className="text-xs text-muted-foreground">{zoneName(values.timezone)}</span>
          )}
          {endsNextDay(values) && (
            <output className="text-xs text-muted-foreground">
              {t('calendar.endsNextDay', 'Ends on the next day')}
            </output>
          )}
        </div>
      </div>
      <section className="px-(--form-edge) py-4">
        <h3 className="mb-2 text-sm font-semibold">{t('calendar.guests', 'Guests')}</h3>
        <GuestList {...{ values, onChange, eventId }} />
      </section>
      {slots.data && !values.allDay && values.invitedMemberIds.length > 0 && (
        <FreeTimes slots={slots.data} {...{ values, onChange }} />
      )}
      <div className="border-t">
        <Fold
          icon={Video}
          title={t('calendar.meeting', 'Meeting')}
          value={meeting || values.location}
          isWrong={Boolean(problems.meetingLink)}
        >
          <MeetingFields {...{ values, onChange, problems }} />
        </Fold>
        <Fold icon={Repeat} title={t('calendar.repeat', 'Repeat')} value={repeats ?? t('calendar.never', 'Never')}>
          <RepeatFields {...{ values, onChange }} />
        </Fold>
        <Fold
          icon={Link2}
          title={t('calendar.links', 'Links')}
          value={links || undefined}
          isWrong={Boolean(problems.projectId)}
        >
          <LinkFields {...{ values, onChange, problems }} />
        </Fold>
        <Fold icon={AlignLeft} title={t('calendar.notes', 'Notes')} value={values.notes}>
          <NotesFields {...{ values, onChange }} />
        </Fold>
        <Fold
          icon={SlidersHorizontal}
          title={t('calendar.options', 'Options')}
          value={writeReminder(values.reminderMinutes)}
        >
          <OptionFields {...{ values, onChange }} />
        </Fold>
      </div>
    </>
  )
}

const Dash = () => (
  <span aria-hidden className="leading-8 text-subtle-foreground">
    –
  </span>
)
