/*
 * Lets the user enter an age as a count and a unit, while the value outside stays a plain number
 * of minutes or null. The unit lives only in this component: the count shown is the value divided
 * by it, and what is typed is multiplied by it again.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'

const [minute, hour, day] = [1, 60, 1440] as const
/** Ten years. */
const most = 3650 * day
type Unit = typeof minute | typeof hour | typeof day
/**
 * The largest unit that divides the minutes evenly is taken, so the count is whole: 2880 shows as
 * 2 days, 120 as 2 hours, 90 as 90 minutes. Without a value it begins with days.
 */
const unitOf = (minutes: number | null): Unit =>
  minutes === null || minutes % day === 0 ? day : minutes % hour === 0 ? hour : minute

type Props = { label: string; problem?: string; value: number | null; onChange: (minutes: number | null) => void }

/** How old a mail has to be, kept in minutes. */
export function AgeField({ value, onChange, ...words }: Props) {
  const { t } = useTranslation('comms')
  // The unit is derived from the value only at first. Otherwise typing 24 with hours chosen would
  // jump to 1 day.
  const [unit, setUnit] = useState(() => unitOf(value))
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_7.5rem] items-end gap-2">
      <NumberField
        {...words}
        value={value === null ? null : value / unit}
        onChange={(count) => onChange(count === null ? null : count * unit)}
        min={1}
        max={most / unit}
        decimals={0}
      />
      <Select
        label={t('mail.rules.unit', 'Unit')}
        hideLabel
        options={[
          { value: String(minute), label: t('mail.rules.minutes', 'minutes') },
          { value: String(hour), label: t('mail.rules.hours', 'hours') },
          { value: String(day), label: t('mail.rules.days', 'days') },
        ]}
        value={String(unit)}
        onChange={(next) => {
          const chosen = next === String(day) ? day : next === String(hour) ? hour : minute
          setUnit(chosen)
          // The count stays and the minutes change: 3 hours are 180, and switched to days they
          // become 4320. 5000 hours turned into days would pass the limit and end at 3650 days.
          if (value !== null) onChange(Math.min((value / unit) * chosen, most))
        }}
      />
    </div>
  )
}
