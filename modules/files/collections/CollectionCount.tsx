import { useQuery } from '@tanstack/react-query'
import { collectionsQuery } from '~/modules/files/services/collectionsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'

export function CollectionCount() {
  const { data } = useQuery(collectionsQuery(useWorkspaceId()))
  return data && <CountBadge count={data.length} />
}
