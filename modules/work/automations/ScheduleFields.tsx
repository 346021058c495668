/*
 * Edits a schedule without keeping any state: each change passes a whole new schedule to
 * `onChange`. The chosen frequency decides which further fields appear: weekdays for weekly, a day
 * for monthly, and a time for daily, weekly and monthly.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Schedule } from '~/packages/core/automations/workflowNode'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TimeField } from '~/shared/ui/TimeField'
import { weekdayName, weekdays } from './weekdays'

type Props = { schedule: Schedule; onChange: (schedule: Schedule) => void; disabled: boolean }

/** When it comes round, by the clock of the workspace. */
export function ScheduleFields({ schedule, onChange, disabled }: Props) {
  const { t, i18n } = useTranslation('automations')
  // These defaults fill the fields when nothing is stored. They replace only undefined, so an
  // emptied list of days stays empty.
  const { frequency, time = '09:00', days_of_week = ['Mon'], day_of_month = 1 } = schedule
  // Keeps the values of hidden fields, so a switch from weekly to daily and back finds the same
  // days again.
  const set = (values: Schedule) => onChange({ ...schedule, ...values })
  // Choosing a frequency also writes the time shown: an empty schedule set to daily becomes
  // `09:00` and `daily`, while a stored time wins because it is spread later. Days are saved in
  // the order of `weekdays`, not in the order of picking. A cleared day of the month becomes 1 and
  // a cleared time `09:00`.
  return (
    <>
      <Select
        required
        disabled={disabled}
        label={t('schedule.how', 'How often')}
        options={[
          { value: 'every_15_min', label: t('workflowCanvas.every15Min', 'Every 15 minutes') },
          { value: 'every_30_min', label: t('workflowCanvas.every30Min', 'Every 30 minutes') },
          { value: 'hourly', label: t('workflowCanvas.everyHour', 'Every hour') },
          { value: 'daily', label: t('schedule.daily', 'Every day') },
          { value: 'weekly', label: t('schedule.weekly', 'Every week') },
          { value: 'monthly', label: t('schedule.monthly', 'Every month') },
        ]}
        value={frequency}
        onChange={(next) => onChange({ time, ...schedule, frequency: next })}
      />
      {frequency === 'weekly' && (
        <MultiSelect
          disabled={disabled}
          label={t('schedule.days', 'On')}
          options={weekdays.map((day) => ({ value: day, label: weekdayName(day, i18n.language, 'long') }))}
          value={days_of_week}
          onChange={(days) => set({ days_of_week: weekdays.filter((day) => days.includes(day)) })}
        />
      )}
      {frequency === 'monthly' && (
        <NumberField
          disabled={disabled}
          label={t('schedule.day', 'On day')}
          help={t('schedule.lastDay', 'Where a month is shorter, on its last day')}
          min={1}
          max={31}
          decimals={0}
          value={day_of_month}
          onChange={(day) => set({ day_of_month: day ?? 1 })}
        />
      )}
      {['daily', 'weekly', 'monthly'].includes(frequency ?? '') && (
        <TimeField
          disabled={disabled}
          label={t('schedule.time', 'At')}
          help={t('schedule.zone', 'In the time zone of the workspace')}
          value={time}
          onChange={(next) => set({ time: next ?? '09:00' })}
        />
      )}
    </>
  )
}
