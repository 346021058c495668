import { queryOptions } from '@tanstack/react-query'
import { toCoins } from '~/packages/core/coins'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { deleteRow } from '~/shared/records/changeRow'
import type { Option } from '~/shared/ui/options'
import { findInvoices, type WholeInvoice } from '~/modules/finance/invoices/invoicesData'

export type RevenueSchedule = Database['public']['Tables']['revenue_schedules']['Row']

export const revenueSchedulesQuery = (workspaceId: string, seller: string | null) =>
  queryOptions({
    queryKey: ['revenue-schedules', workspaceId, seller],
    queryFn: ({ signal }) =>
      fetchAllRows(() => {
        const schedules = backendClient.from('revenue_schedules').select().eq('workspace_id', workspaceId)
        const ours = seller ? schedules.eq('entity_id', seller) : schedules
        return ours.order('end_date', { ascending: false }).order('id').abortSignal(signal)
      }),
    enabled: workspaceId !== '',
  })

type Wanted = { workspaceId: string; today: string; seller: string | null }

/** Invoices whose revenue can be spread, by their number or customer. */
export async function findInvoiceOptions(wanted: Wanted, search: string, signal: AbortSignal): Promise<Option[]> {
  const found = findInvoices({ ...wanted, state: { search, filters: {} } }, '-issue_date')
  const { data } = await found.limit(20).abortSignal(signal).throwOnError()
  return data.map(({ id, invoice_number, company, contact }) => ({
    value: id,
    label: invoice_number ?? '—',
    note: company?.name ?? contact?.full_name ?? undefined,
  }))
}

/** What a schedule takes over from an invoice: its tax was never earned. */
export const spreadInvoice = (invoice: WholeInvoice) => ({
  name: invoice.title || (invoice.invoice_number ?? ''),
  customer: invoice.company?.name ?? invoice.contact?.full_name ?? '',
  amount: toCoins((invoice.total ?? 0) - (invoice.tax_amount ?? 0), invoice.currency ?? 'USD'),
  currency: invoice.currency ?? 'USD',
  seller: invoice.entity_id,
})

type NewSchedule = Omit<Database['public']['Tables']['revenue_schedules']['Insert'], 'workspace_id'>

/** Repeated with the same id it changes nothing. */
export async function insertSchedule(workspaceId: string, schedule: NewSchedule): Promise<void> {
  const row = { ...schedule, workspace_id: workspaceId }
  await backendClient.from('revenue_schedules').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

export const deleteSchedule = (id: string): Promise<void> => deleteRow('revenue_schedules', id)
