import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What a budget is for. */
export function useBudgetKinds() {
  const { t } = useTranslation('reports')
  return [
    { value: 'operating', label: t('budget.operating', 'Operating') },
    { value: 'capital', label: t('budget.capital', 'Investments') },
    { value: 'project', label: t('budget.project', 'Project') },
  ]
}
