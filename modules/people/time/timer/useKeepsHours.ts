import { useQuery } from '@tanstack/react-query'
import { ownRecordQuery } from '~/modules/people/services/ownRecord'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** Whether the person records their hours. */
export function useKeepsHours(): boolean {
  const records = useQuery(ownRecordQuery(useWorkspaceId(), useUserId())).data
  return records?.[0]?.time_tracking_enabled ?? false
}
