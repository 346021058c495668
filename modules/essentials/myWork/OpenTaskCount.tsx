import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { nextTasksQuery } from '~/shared/flow/tasks/tasksData'
import { CountBadge } from '~/shared/ui/CountBadge'

export function OpenTaskCount() {
  const { data } = useQuery(nextTasksQuery(useWorkspaceId(), useUserId()))
  return data?.count ? <CountBadge count={data.count} /> : null
}
