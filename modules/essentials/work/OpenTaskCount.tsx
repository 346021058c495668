import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { openTaskCountQuery } from '~/shared/flow/tasks/tasksData'
import { CountBadge } from '~/shared/ui/CountBadge'

export function OpenTaskCount() {
  const { data: count } = useQuery(openTaskCountQuery(useWorkspaceId(), useUserId()))
  return count ? <CountBadge count={count} /> : null
}
