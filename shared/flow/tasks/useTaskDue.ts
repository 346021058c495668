import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useNow } from '~/shared/ui/useNow'
import { getTaskUrgency, type DueTask } from './getTaskUrgency'

/** When tasks are due in words, with the colours unless the workspace has switched them off. */
export function useTaskDue() {
  const { t, i18n } = useTranslation('common')
  const now = useNow()
  const alertsEnabled = useWorkspaceSettings().settings.task_urgency_alerts_enabled !== false
  return (task: DueTask) => getTaskUrgency(task, { t, language: i18n.language, now, alertsEnabled })
}
