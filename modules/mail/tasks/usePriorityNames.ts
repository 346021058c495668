/*
 * Pairs each task priority with its translated label, in the fixed order high, medium, low, with
 * English words as fallbacks.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { TaskPriority } from './mailTasks'

export function usePriorityNames(): { value: TaskPriority; label: string }[] {
  const { t } = useTranslation('comms')
  return [
    { value: 'high', label: t('tasks.high', 'High') },
    { value: 'medium', label: t('tasks.medium', 'Medium') },
    { value: 'low', label: t('tasks.low', 'Low') },
  ]
}
