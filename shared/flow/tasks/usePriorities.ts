import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Option } from '~/shared/ui/options'

export function usePriorities(): Option[] {
  const { t } = useTranslation('crm')
  return [
    { value: 'urgent', label: t('priority.urgent', 'Urgent'), tone: 'red' },
    { value: 'high', label: t('priority.high', 'High'), tone: 'amber' },
    { value: 'medium', label: t('priority.medium', 'Medium'), tone: 'blue' },
    { value: 'low', label: t('priority.low', 'Low'), tone: 'neutral' },
  ]
}

/** How much hangs on something. */
export const useImpacts = (): Option[] => usePriorities().filter(({ value }) => value !== 'urgent')
