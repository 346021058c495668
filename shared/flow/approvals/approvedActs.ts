import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { stateOf } from './approvalByEntity'

/** The acts on a record to which somebody has said yes, as "design_share". Before one is done it is asked for afresh. */
export const approvedActsQuery = (entityId: string, kinds: string[]) =>
  queryOptions({
    queryKey: ['approved-acts', entityId, kinds],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workflow_approvals')
        .select('id, entity_type, status, expires_at, approved_at')
        .eq('entity_id', entityId)
        .in('entity_type', kinds)
        .order('created_at', { ascending: false })
        .limit(30)
        .abortSignal(signal)
        .throwOnError()
      const rowsOf = (kind: string) => data.filter(({ entity_type }) => entity_type === kind)
      return kinds.filter((kind) => stateOf(rowsOf(kind), new Date()).status === 'approved')
    },
    enabled: kinds.length > 0,
  })
