import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Due } from '~/shared/flow/tasks/dueTime'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { TimeZoneField } from '~/shared/people/TimeZoneField'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { Property } from '~/shared/ui/Property'
import { TimeField } from '~/shared/ui/TimeField'

type Props = { due: Due; onSave?: (due: Due) => Promise<unknown>; check: (due: Due) => string | undefined }

/** Day, time and time zone, which change together. */
export function DueProperty({ due, onSave, check }: Props) {
  const { t, i18n } = useTranslation('work')
  return (
    <Property
      label={t('due', 'Due')}
      value={due}
      check={check}
      show={({ day, time, zone }) =>
        day && (
          <span className="tnum">
            {[writeDay(day, i18n.language), time, time && zone].filter(Boolean).join(comma())}
          </span>
        )
      }
      onSave={onSave && ((next) => saveOutcome(onSave(next)))}
      edit={({ value, onChange, label, problem, ...field }) => (
        <div className="grid gap-1.5">
          <DatePicker
            {...field}
            {...{ label, problem }}
            value={value.day}
            onChange={(day) => onChange({ ...value, day })}
          />
          <TimeField
            {...field}
            label={t('time', 'Time')}
            placeholder={t('time', 'Time')}
            value={value.time}
            onChange={(time) => onChange({ ...value, time })}
          />
          {value.time && (
            <TimeZoneField
              {...field}
              label={t('timeZone', 'Time zone')}
              value={value.zone}
              onChange={(zone) => zone && onChange({ ...value, zone })}
            />
          )}
        </div>
      )}
    />
  )
}
