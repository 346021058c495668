import { useQuery } from '@tanstack/react-query'
import { outputQuery, sumsQuery } from '~/modules/people/time/reports/reportsData'
import type { Period } from '~/modules/people/time/reports/period'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Metrics } from './selfReport'

/** The courses of somebody, and the proofs of what they learned that still hold. */
const trainingQuery = (workspaceId: string, employeeId: string) =>
  backendQuery(['employee-training', workspaceId, employeeId], () =>
    backendClient
      .from('employee_training')
      .select('title, status')
      .eq('workspace_id', workspaceId)
      .eq('employee_id', employeeId),
  )
const proofsQuery = (workspaceId: string, employeeId: string) =>
  backendQuery(['training-records', workspaceId, employeeId, 'held'], () =>
    backendClient
      .from('training_records')
      .select('title')
      .eq('workspace_id', workspaceId)
      .eq('employee_id', employeeId)
      .in('status', ['completed', 'valid', 'active'])
      .neq('title', '')
      .limit(6),
  )

/** One's own figures of a period. */
export function useOwnMetrics(period: Period, employeeId = ''): Metrics {
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const { data: sums = [] } = useQuery(sumsQuery(workspaceId, period, userId, null))
  const { data: output = [] } = useQuery(outputQuery(workspaceId, period, 60))
  const { data: training = [] } = useQuery(trainingQuery(workspaceId, employeeId))
  const { data: proofs = [] } = useQuery(proofsQuery(workspaceId, employeeId))
  const own = output.find(({ user_id }) => user_id === userId)
  const recorded = sums.reduce((sum, { seconds }) => sum + seconds, 0) / 3600
  const finished = training.filter(({ status }) => status === 'completed').length
  const done = finished + proofs.length
  const metrics: Metrics = {
    hours: Math.round(recorded * 10) / 10,
    tasks_done: own?.completed ?? 0,
    tasks_in_time: own?.on_time ?? 0,
    courses_done: done,
    courses_under_way: training.length - finished,
    ...(proofs.length > 0 && { courses: proofs.map(({ title }) => title).join(', ') }),
  }
  return metrics
}
