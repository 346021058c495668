import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Option } from '~/shared/ui/options'

/** When people earn the days of a year. */
export function useAccrualOptions(): Option[] {
  const { t } = useTranslation('hrSetup')
  return [
    { value: 'annual', label: t('accrual.annual', 'All at the start of the year') },
    { value: 'monthly', label: t('accrual.monthly', 'Month by month') },
    { value: 'bi_weekly', label: t('accrual.biWeekly', 'Every two weeks') },
  ]
}
