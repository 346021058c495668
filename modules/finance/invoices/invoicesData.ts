import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { criteriaOf } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { requireChanged } from '~/shared/records/requireChanged'
import { invoiceList } from './invoices'

export const pageSize = 50

/** Everything that shows invoices. */
export const invoiceQueries = ['invoices', 'invoices-totals', 'home-facts']

const listed =
  'id, invoice_number, status, issue_date, due_date, total, currency, created_by, company:hub_companies(id, name, logo_url), contact:hub_contacts(id, full_name)'

async function readPage(
  workspaceId: string,
  today: string,
  { search, filters, sort, page }: ListState,
  seller: string | null,
  signal: AbortSignal,
) {
  const criteria = criteriaOf(invoiceList.filters, filters)
  const currency = criteria.currency?.map((code) => code.trim().toUpperCase())
  const wanted = {
    p_workspace_id: workspaceId,
    p_today: today,
    p_search: search,
    p_criteria: JSON.stringify({ ...criteria, ...(currency && { currency }), ...(seller && { entity_id: [seller] }) }),
  }
  const first = page * pageSize
  const { data, count } = await backendClient
    .rpc('filter_invoices', wanted, { get: true, count: 'exact' })
    .select(listed)
    .order(...orderBy(sort))
    .order('invoice_number', { ascending: false })
    .range(first, first + pageSize - 1)
    .abortSignal(signal)
    .throwOnError()
  return { data, totalCount: count ?? 0, totalCountIsExact: true }
}

export type ListedInvoice = Awaited<ReturnType<typeof readPage>>['data'][number]

/** `seller` is the one of our companies that bills; without it the invoices of all. */
export function invoicesPageQuery(workspaceId: string, today: string, state: ListState, seller: string | null = null) {
  return queryOptions({
    queryKey: ['invoices', workspaceId, today, state, seller],
    queryFn: ({ signal }): Promise<ListPage<ListedInvoice>> => readPage(workspaceId, today, state, seller, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

export type InvoiceSum = Database['public']['Functions']['get_invoice_sums']['Returns'][number]

export function invoiceSumsQuery(workspaceId: string, today: string, seller: string | null = null) {
  return queryOptions({
    queryKey: ['invoices-totals', workspaceId, today, seller],
    queryFn: async ({ signal }): Promise<InvoiceSum[]> => {
      const scope = { p_workspace_id: workspaceId, p_today: today, ...(seller && { p_entity_id: seller }) }
      const { data } = await backendClient.rpc('get_invoice_sums', scope).abortSignal(signal).throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
}

/** The latest invoices to a company. */
export function companyInvoicesQuery(workspaceId: string, companyId: string) {
  return queryOptions({
    queryKey: ['invoices', workspaceId, 'of company', companyId],
    queryFn: async ({ signal }) => {
      const { data, count } = await backendClient
        .from('invoices')
        .select('id, invoice_number, status, due_date, total, currency', { count: 'exact' })
        .eq('workspace_id', workspaceId)
        .eq('company_id', companyId)
        .order('issue_date', { ascending: false, nullsFirst: true })
        .order('id')
        .limit(5)
        .abortSignal(signal)
        .throwOnError()
      return { rows: data, count: count ?? 0 }
    },
    enabled: workspaceId !== '' && companyId !== '',
  })
}

async function readInvoice(workspaceId: string, id: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('invoices')
    .select('*, company:hub_companies(id, name, logo_url), contact:hub_contacts(id, full_name)')
    .eq('workspace_id', workspaceId)
    .eq('id', id)
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  return data
}

export type WholeInvoice = NonNullable<Awaited<ReturnType<typeof readInvoice>>>

export function invoiceQuery(workspaceId: string, id: string) {
  return queryOptions({
    queryKey: ['invoices', workspaceId, 'one', id],
    queryFn: ({ signal }) => readInvoice(workspaceId, id, signal),
    enabled: workspaceId !== '',
  })
}

/** What a person writes; the number and the sums are the database's. */
export type InvoiceFields = Pick<
  Database['public']['Tables']['invoices']['Insert'],
  'entity_id' | 'company_id' | 'currency' | 'issue_date' | 'due_date' | 'tax_rate' | 'terms' | 'items' | 'notes'
>

/** Repeated with the same id it changes nothing, so a lost answer may be asked for again. */
export async function insertInvoice(workspaceId: string, id: string, fields: InvoiceFields): Promise<void> {
  const row = { ...fields, id, workspace_id: workspaceId, status: 'draft' }
  await backendClient.from('invoices').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

/** Only as long as nobody has sent it. */
export async function updateDraft(id: string, fields: InvoiceFields): Promise<void> {
  const draft = backendClient.from('invoices').update(fields).eq('id', id).eq('status', 'draft')
  requireChanged((await draft.select('id').throwOnError()).data)
}

export async function deleteDraft(id: string): Promise<void> {
  const draft = backendClient.from('invoices').delete().eq('id', id).eq('status', 'draft')
  requireChanged((await draft.select('id').throwOnError()).data)
}
