import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { addDays, dateOf, dayOf } from '~/shared/ui/days'
import { creditedSale } from './salesTax'

type Span = [workspaceId: string, from: string, to: string, entityId: string | null]

const readInvoices = ([workspaceId, from, to, entityId]: Span, signal: AbortSignal) =>
  fetchAllRows(() => {
    const sent = backendClient
      .from('invoices')
      .select('id, issue_date, currency, subtotal, discount_amount, tax_amount, tax_rate')
      .eq('workspace_id', workspaceId)
      .gte('issue_date', from)
      .lte('issue_date', to)
      .not('status', 'in', '(draft,voided,cancelled)')
    return (entityId ? sent.eq('entity_id', entityId) : sent).order('id').abortSignal(signal)
  })

const readCredits = ([workspaceId, from, to, entityId]: Span, signal: AbortSignal) =>
  fetchAllRows(() => {
    const used = backendClient
      .from('credit_applications')
      .select('id, amount, created_at, invoice:invoices!inner(currency, total, tax_amount, tax_rate)')
      .eq('workspace_id', workspaceId)
      .gte('created_at', dateOf(from).toISOString())
      .lt('created_at', dateOf(addDays(to, 1)).toISOString())
      .not('invoice.status', 'in', '(draft,voided,cancelled)')
    return (entityId ? used.eq('invoice.entity_id', entityId) : used).order('id').abortSignal(signal)
  })

/** What was billed in a span of days, less what was taken off invoices, with the tax. */
export const taxedSalesQuery = (...span: Span) =>
  queryOptions({
    queryKey: ['invoices', ...span, 'taxed'],
    queryFn: async ({ signal }) => {
      const [invoices, credits] = await Promise.all([readInvoices(span, signal), readCredits(span, signal)])
      return [
        ...invoices.map(({ issue_date, currency, subtotal, discount_amount, tax_amount, tax_rate }) => ({
          date: issue_date ?? '',
          currency: currency ?? 'USD',
          net: (subtotal ?? 0) - (discount_amount ?? 0),
          taxAmount: tax_amount,
          rate: tax_rate,
        })),
        ...credits.map(({ amount, created_at, invoice }) => ({
          date: dayOf(new Date(created_at)),
          currency: invoice.currency ?? 'USD',
          ...creditedSale(amount, invoice),
        })),
      ]
    },
    enabled: span[0] !== '',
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
