import { backendQuery } from '~/packages/db/backendQuery'
import { backendClient } from '~/packages/db/backendClient'

/** What was billed to customers or by suppliers in a span of days, by currency and tax rate. Drafts don't count. */
const taxedQuery =
  (list: 'invoices' | 'bills', p_kind: 'sale' | 'purchase') =>
  (workspaceId: string, from: string, to: string, entityId: string | null) =>
    backendQuery([list, workspaceId, 'taxed', from, to, entityId], () =>
      backendClient.rpc('get_taxed_documents', {
        p_workspace_id: workspaceId,
        p_kind,
        p_from: from,
        p_to: to,
        ...(entityId && { p_entity_id: entityId }),
      }),
    )

/** Less what was taken off invoices in these days. */
export const taxedSalesQuery = taxedQuery('invoices', 'sale')
export const taxedBillsQuery = taxedQuery('bills', 'purchase')
