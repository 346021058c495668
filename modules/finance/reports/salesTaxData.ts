import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** The invoices that somebody has sent in a span of days, with their tax. */
export const taxedInvoicesQuery = (workspaceId: string, from: string, to: string, entityId: string | null) =>
  queryOptions({
    queryKey: ['invoices', workspaceId, 'taxed', from, to, entityId],
    queryFn: ({ signal }) =>
      fetchAllRows(() => {
        const sent = backendClient
          .from('invoices')
          .select('id, issue_date, currency, subtotal, discount_amount, tax_amount, tax_rate')
          .eq('workspace_id', workspaceId)
          .gte('issue_date', from)
          .lte('issue_date', to)
          .not('status', 'in', '(draft,voided,cancelled)')
        return (entityId ? sent.eq('entity_id', entityId) : sent).order('id').abortSignal(signal)
      }),
    enabled: workspaceId !== '',
  })

/** The bills that somebody has approved in a span of days, with the tax that can be deducted. */
export const taxedBillsQuery = (workspaceId: string, from: string, to: string, entityId: string | null) =>
  queryOptions({
    queryKey: ['bills', workspaceId, 'taxed', from, to, entityId],
    queryFn: ({ signal }) =>
      fetchAllRows(() => {
        const approved = backendClient
          .from('bills')
          .select('id, issue_date, currency, subtotal, tax_amount, tax_rate')
          .eq('workspace_id', workspaceId)
          .gte('issue_date', from)
          .lte('issue_date', to)
          .not('status', 'in', '(draft,voided)')
        return (entityId ? approved.eq('entity_id', entityId) : approved).order('id').abortSignal(signal)
      }),
    enabled: workspaceId !== '',
  })
