import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'
import { useCreateProjectsCount } from './useCreateProjectsCount'

export function ProjectCount() {
  const { data: count, isLoading } = useCreateProjectsCount(useWorkspaceId())
  return !isLoading && <CountBadge count={count} />
}
