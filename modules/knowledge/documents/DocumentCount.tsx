import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'
import { documentCountsQuery } from '~/modules/knowledge/services/documentCounts'

export function DocumentCount() {
  const { data } = useQuery(documentCountsQuery(useWorkspaceId()))
  return data && <CountBadge count={data.reduce((sum, { total }) => sum + total, 0)} />
}
