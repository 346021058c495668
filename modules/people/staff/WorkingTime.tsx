import type { Employee } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberProperty } from '~/shared/records/properties'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Switch } from '~/shared/ui/Switch'
import type { WholeEmployee } from './staffData'

type Props = { employee: WholeEmployee; save: (changes: Partial<Employee>) => Promise<unknown> }

/** How long somebody works, and what happens where it gets more. */
export function WorkingTime({ employee, save }: Props) {
  const { t } = useTranslation('staff')
  return (
    <section aria-labelledby="working-time" className="mt-4 grid gap-3 border-t pt-4">
      <h2 id="working-time" className="text-sm font-semibold">
        {t('hours.title', 'Working time')}
      </h2>
      <PropertyList>
        <NumberProperty
          label={t('hours.contract', 'Hours per week')}
          min={0}
          max={168}
          decimals={1}
          value={employee.contracted_hours}
          save={(contracted_hours) => save({ contracted_hours })}
        />
        <NumberProperty
          label={t('hours.most', 'Weekly maximum')}
          min={0}
          max={168}
          decimals={1}
          value={employee.max_weekly_hours}
          save={(max_weekly_hours) => save({ max_weekly_hours })}
        />
        <NumberProperty
          label={t('hours.rate', 'Billed per hour')}
          min={0}
          decimals={2}
          value={employee.billable_rate}
          save={(billable_rate) => save({ billable_rate })}
        />
      </PropertyList>
      <Switch
        label={t('hours.enforced', 'The timer does not start beyond the weekly maximum')}
        help={t('hours.enforcedText', 'If this is off, people are only warned')}
        value={employee.hours_enforcement === 'enforced'}
        onChange={(isOn) => void save({ hours_enforcement: isOn ? 'enforced' : 'warn' })}
      />
      <Switch
        label={t('hours.overtime', 'May work overtime')}
        value={employee.overtime_eligible}
        onChange={(overtime_eligible) => void save({ overtime_eligible })}
      />
      <Switch
        label={t('hours.billable', 'New hours are billable')}
        value={employee.time_tracking_billable_by_default}
        onChange={(isOn) => void save({ time_tracking_billable_by_default: isOn })}
      />
    </section>
  )
}
