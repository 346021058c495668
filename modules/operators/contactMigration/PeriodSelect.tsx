/*
 * Offers the given periods in a small dropdown whose value is held by the caller.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import type { Period } from './contactMigration'

type Props = { periods: Period[]; selectedPeriod: string; onPeriodChange: (value: string) => void }

/** The span that runs and segments are looked at in. */
export function PeriodSelect({ periods, selectedPeriod, onPeriodChange }: Props) {
  const { t } = useTranslation('admin')
  // A label that is a plain string is shown untranslated and goes under the "By Year" heading; a
  // label with a key and English text is translated and stays outside that group.
  return (
    <span className="block w-40 shrink-0">
      <Select
        hideLabel
        size="sm"
        label={t('migration.period', 'Period')}
        placeholder={t('migration.selectPeriod', 'Select period')}
        options={periods.map(({ label, value }) => ({
          value,
          label: typeof label === 'string' ? label : t(label.key, label.english),
          group: typeof label === 'string' ? t('migration.byYear', 'By Year') : undefined,
        }))}
        value={selectedPeriod}
        onChange={onPeriodChange}
      />
    </span>
  )
}
