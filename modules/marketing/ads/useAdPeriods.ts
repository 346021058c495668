import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPeriod } from './ads'

/** The periods for which results are shown, by their names. */
export function useAdPeriods(): { value: AdPeriod; label: string }[] {
  const { t } = useTranslation('ads')
  return [
    { value: 'today', label: t('periods.today', 'Today') },
    { value: 'yesterday', label: t('periods.yesterday', 'Yesterday') },
    { value: 'last7', label: t('periods.last7', 'Last 7 days') },
    { value: 'last14', label: t('periods.last14', 'Last 14 days') },
    { value: 'last30', label: t('periods.last30', 'Last 30 days') },
    { value: 'last90', label: t('periods.last90', 'Last 90 days') },
    { value: 'thisWeek', label: t('periods.thisWeek', 'This week') },
    { value: 'lastWeek', label: t('periods.lastWeek', 'Last week') },
    { value: 'thisMonth', label: t('periods.thisMonth', 'This month') },
    { value: 'lastMonth', label: t('periods.lastMonth', 'Last month') },
  ]
}
