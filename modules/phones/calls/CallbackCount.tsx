import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'
import { callCountsQuery } from './callList'

/** How many customers wait to be called back. */
export function CallbackCount() {
  const { data: counts } = useQuery(callCountsQuery(useWorkspaceId()))
  return Boolean(counts?.callback) && <CountBadge count={counts?.callback ?? 0} />
}
