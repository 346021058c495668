import { useQuery } from '@tanstack/react-query'
import { outputQuery, sumsQuery } from '~/modules/people/time/reports/reportsData'
import type { Period } from '~/modules/people/time/reports/period'
import { useNumbers } from '~/modules/people/time/reports/useNumbers'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Metrics } from './selfReport'

/** Programmes that somebody has finished, and those under way. */
const trainingQuery = (workspaceId: string) =>
  backendQuery(['employee-training', workspaceId, 'own'], () =>
    backendClient.from('employee_training').select('id, title, status').eq('workspace_id', workspaceId),
  )

/** One's own figures of a period. */
export function useOwnMetrics(period: Period) {
  const { t } = useTranslation('time')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const { hours } = useNumbers()
  const { data: sums = [] } = useQuery(sumsQuery(workspaceId, period, userId, null))
  const { data: output = [] } = useQuery(outputQuery(workspaceId, period, 60))
  const { data: training = [] } = useQuery(trainingQuery(workspaceId))
  const own = output.find(({ user_id }) => user_id === userId)
  const recorded = sums.reduce((sum, { seconds }) => sum + seconds, 0) / 3600
  const done = training.filter(({ status }) => status === 'completed')
  const metrics: Metrics = {
    hours: Math.round(recorded * 10) / 10,
    tasks_done: own?.completed ?? 0,
    tasks_in_time: own?.on_time ?? 0,
    courses_done: done.length,
    courses_under_way: training.length - done.length,
  }
  return {
    metrics,
    shown: [
      { label: t('figure.hours', 'Hours'), value: hours(recorded) },
      { label: t('figure.done', 'Tasks done'), value: String(own?.completed ?? 0) },
      { label: t('onTime', 'In time'), value: String(own?.on_time ?? 0) },
      { label: t('courses', 'Courses done'), value: String(done.length) },
    ],
  }
}
