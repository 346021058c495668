import { queryOptions } from '@tanstack/react-query'
import { briefInvoice, type BriefInvoice } from '~/modules/finance/invoices/invoicesData'
import { backendClient } from '~/packages/db/backendClient'

/** What became of an offer: its order, and what was billed for either. `isAccepted` says whether anything can follow at all. What was
 *  signed for a quote became of that one. */
export const offerOutcomeQuery = (workspaceId: string, recordId: string) =>
  queryOptions({
    queryKey: ['invoices', workspaceId, 'of offer', recordId],
    queryFn: async ({ signal }) => {
      const found = backendClient.from('hub_proposals').select('status, quote_id').eq('id', recordId)
      const proposal = await found.abortSignal(signal).maybeSingle()
      const offerId = proposal.data?.quote_id ?? recordId
      const [quote, source, changes, order] = await Promise.all([
        backendClient
          .from('quotes')
          .select('status, quote_versions(id)')
          .eq('id', offerId)
          .abortSignal(signal)
          .maybeSingle(),
        backendClient
          .from('invoice_sources')
          .select(`invoice:invoices(${briefInvoice})`)
          .eq('workspace_id', workspaceId)
          .eq('source_id', offerId)
          .abortSignal(signal)
          .maybeSingle()
          .throwOnError(),
        // What was accepted later is billed by itself.
        backendClient
          .from('invoices')
          .select(briefInvoice)
          .eq('workspace_id', workspaceId)
          .eq('metadata->>source_quote_id', offerId)
          .order('created_at')
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('erp_sales_orders')
          .select(`id, order_number, status, invoices(${briefInvoice})`)
          .eq('workspace_id', workspaceId)
          .eq('offer_id', offerId)
          .neq('status', 'cancelled')
          .limit(1)
          .abortSignal(signal)
          .maybeSingle()
          .throwOnError(),
      ])
      const billed: BriefInvoice[] = [source.data?.invoice ?? [], changes.data, order.data?.invoices ?? []].flat()
      const invoices = [...new Map(billed.map((invoice) => [invoice.id, invoice])).values()]
      const isAccepted =
        proposal.data?.status === 'signed' ||
        ['accepted', 'converted'].includes(quote.data?.status ?? '') ||
        // What was changed since waits for its customer.
        (quote.data?.quote_versions.length ?? 0) > 0
      return { isAccepted, order: order.data, invoices }
    },
    enabled: workspaceId !== '' && recordId !== '',
  })

/** Makes the order of an accepted offer. `took_draft` is the number of the draft invoice whose place it took. */
export async function orderOffer(p_source_id: string, p_order_id: string) {
  const { data } = await backendClient.rpc('order_offer', { p_source_id, p_order_id }).throwOnError()
  return data[0]
}
