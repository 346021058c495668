import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useToday } from '~/shared/ui/useToday'
import { gapsOf, overdueAcknowledgmentsQuery, trainingRecordsQuery } from './policies'

/** What is late or soon will be, of the people of some companies. Undefined as long as one of the two lists is not known: a gap in our knowledge is no good news. */
export function useComplianceGaps(isMeant: (entityId: string | null) => boolean = () => true) {
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const records = useQuery(trainingRecordsQuery(workspaceId))
  const overdue = useQuery(overdueAcknowledgmentsQuery(workspaceId))
  return {
    gaps:
      records.data &&
      overdue.data &&
      gapsOf(
        records.data.filter(({ employee }) => isMeant(employee.entity_id)),
        overdue.data.filter(({ employee }) => isMeant(employee.entity_id)).length,
        today,
      ),
    hasFailed: records.isError || overdue.isError,
    retry: () => void Promise.all([records.refetch(), overdue.refetch()]),
  }
}
