import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TimeZoneField } from '~/shared/people/TimeZoneField'
import { Select } from '~/shared/ui/Select'
import type { EventFormValues } from './eventForm'

type Props = { values: EventFormValues; onChange: (changes: Partial<EventFormValues>) => void }

const reminders = [null, 0, 5, 10, 15, 30, 60, 1440]

/** "10 min before", in the person's language. */
export function useReminderText() {
  const { t, i18n } = useTranslation('comms')
  return (minutes: number | null) => {
    if (minutes === null) return t('calendar.noReminder', 'No reminder')
    if (minutes === 0) return t('calendar.atStart', 'When it begins')
    const [unit, amount] =
      minutes % 1440 === 0
        ? (['day', minutes / 1440] as const)
        : minutes % 60 === 0
          ? (['hour', minutes / 60] as const)
          : (['minute', minutes] as const)
    const time = new Intl.NumberFormat(i18n.language, { style: 'unit', unit, unitDisplay: 'short' }).format(amount)
    return t('calendar.before', '{{time}} before', { time })
  }
}

export function OptionFields({ values, onChange }: Props) {
  const { t } = useTranslation('comms')
  const write = useReminderText()
  const times = [...new Set([...reminders, values.reminderMinutes])]
  return (
    <>
      <Select
        label={t('calendar.reminder', 'Reminder')}
        options={times.map((minutes) => ({ value: String(minutes), label: write(minutes) }))}
        value={String(values.reminderMinutes)}
        onChange={(text) => onChange({ reminderMinutes: text === 'null' ? null : Number(text) })}
      />
      <Select
        label={t('calendar.showAs', 'Colleagues see me as')}
        options={[
          { value: 'busy', label: t('calendar.busy', 'Busy') },
          { value: 'free', label: t('calendar.free', 'Free') },
        ]}
        value={values.busyStatus}
        onChange={(busyStatus) => onChange({ busyStatus })}
      />
      <Select
        label={t('calendar.visibility', 'Who sees what it is')}
        options={[
          { value: 'default', label: t('calendar.seenByAll', 'Colleagues') },
          { value: 'private', label: t('calendar.seenByGuests', 'Only the people in it') },
        ]}
        value={values.visibility}
        onChange={(visibility) => onChange({ visibility })}
      />
      <TimeZoneField
        label={t('calendar.timezone', 'Time zone')}
        help={t('calendar.timezoneHelp', 'The hours above are those of this place')}
        value={values.timezone}
        onChange={(timezone) => timezone && onChange({ timezone })}
      />
    </>
  )
}
