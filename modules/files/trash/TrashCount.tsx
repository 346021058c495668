import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'
import { trashQuery } from './trashData'

export function TrashCount() {
  const { data } = useQuery(trashQuery(useWorkspaceId()))
  return data && <CountBadge count={data.length} />
}
