import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { supplierList } from './suppliers'

type Tables = Database['public']['Tables']
export type Supplier = Tables['suppliers']['Row']

export const suppliersPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('suppliers', workspaceId, state, () => {
    let found = backendClient
      .from('suppliers')
      .select('id, name, category, rating, risk_level, contract_end_date, company:hub_companies(logo_url)')
      .eq('workspace_id', workspaceId)
    const words = buildSearchFilter(state.search, { columns: ['name', 'category', 'email'] })
    if (words) found = found.or(words)
    return inOrder(narrow(found, conditionsOf(supplierList.filters, state.filters)), state.sort)
  })

export type ListedSupplier = AnswerOf<typeof suppliersPageQuery>['data'][number]

export const supplierQuery = (workspaceId: string, id: string) =>
  recordQuery('suppliers', workspaceId, id, () => backendClient.from('suppliers').select())

const shownBills = 5

/** What was spent with a supplier, each currency by itself, and the newest bills. */
export const supplierSpendQuery = (supplierId: string, entityId: string | null) =>
  queryOptions({
    queryKey: ['supplier-spend', supplierId, entityId],
    queryFn: async ({ signal }) => {
      const scope = { p_supplier_id: supplierId, p_entity_id: entityId ?? undefined }
      const sums = backendClient.rpc('get_supplier_spend', scope)
      let bills = backendClient
        .from('bills')
        .select('id, bill_number, issue_date, due_date, total, amount_due, status, currency')
        .eq('supplier_id', supplierId)
      if (entityId) bills = bills.eq('entity_id', entityId)
      const latest = bills.order('issue_date', { ascending: false }).order('id').limit(shownBills)
      const [spent, shown] = await Promise.all([
        sums.abortSignal(signal).throwOnError(),
        latest.abortSignal(signal).throwOnError(),
      ])
      return { sums: spent.data, latest: shown.data }
    },
  })

/** What hangs on a supplier, the newest first. */
const partQuery = <Row>(part: string, supplierId: string, read: () => PromiseLike<{ data: Row[] }>) =>
  queryOptions({ queryKey: ['supplier-parts', part, supplierId], queryFn: async () => (await read()).data })

const newest = { ascending: false }

export const notesQuery = (supplierId: string) =>
  partQuery('notes', supplierId, () =>
    backendClient
      .from('vendor_notes')
      .select()
      .eq('supplier_id', supplierId)
      .order('created_at', newest)
      .throwOnError(),
  )

export const reviewsQuery = (supplierId: string) =>
  partQuery('reviews', supplierId, () =>
    backendClient
      .from('vendor_performance_reviews')
      .select()
      .eq('supplier_id', supplierId)
      .order('created_at', newest)
      .throwOnError(),
  )

export const certificatesQuery = (supplierId: string) =>
  partQuery('certificates', supplierId, () =>
    backendClient
      .from('vendor_certificates')
      .select()
      .eq('supplier_id', supplierId)
      .order('expiry_date')
      .throwOnError(),
  )

/** The answers to all requests that this supplier has answered, by whomever. */
export const answersQuery = (workspaceId: string, supplierId: string) =>
  queryOptions({
    queryKey: ['supplier-parts', 'rfq_responses', supplierId],
    queryFn: async ({ signal }) => {
      const titles = backendClient.from('rfq_responses').select('request_title').eq('supplier_id', supplierId)
      const { data: own } = await titles.abortSignal(signal).throwOnError()
      if (own.length === 0) return []
      const answers = backendClient.from('rfq_responses').select('*, supplier:suppliers(id, name)')
      const { data } = await answers
        .eq('workspace_id', workspaceId)
        .in('request_title', [...new Set(own.map((answer) => answer.request_title))].slice(0, 20))
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })

export type Answer = Tables['rfq_responses']['Row'] & { supplier: { id: string; name: string } | null }

type New<Part extends keyof Tables> = Omit<Tables[Part]['Insert'], 'workspace_id'> & { id: string }

export async function addNote(workspace_id: string, note: New<'vendor_notes'>): Promise<void> {
  await backendClient
    .from('vendor_notes')
    .upsert({ ...note, workspace_id })
    .throwOnError()
}

/** The database takes the stars of the supplier from it. */
export async function addReview(workspace_id: string, review: New<'vendor_performance_reviews'>): Promise<void> {
  const added = backendClient.from('vendor_performance_reviews').upsert({ ...review, workspace_id })
  await added.throwOnError()
}

export async function addCertificate(workspace_id: string, certificate: New<'vendor_certificates'>): Promise<void> {
  await backendClient
    .from('vendor_certificates')
    .upsert({ ...certificate, workspace_id })
    .throwOnError()
}

export async function saveAnswer(workspace_id: string, answer: New<'rfq_responses'>): Promise<void> {
  await backendClient
    .from('rfq_responses')
    .upsert({ ...answer, workspace_id })
    .throwOnError()
}

export const deleteCertificate = (id: string): Promise<void> => deleteRow('vendor_certificates', id)
