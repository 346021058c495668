import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'
import { intakeCountQuery } from './intakeData'

/** How many requests wait, beside the entry of their page. */
export function IntakeCount() {
  const { data } = useQuery(intakeCountQuery(useWorkspaceId()))
  return data ? <CountBadge count={data} /> : null
}
