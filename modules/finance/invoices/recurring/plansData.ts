import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import type { Database } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { changeRow, deleteRow } from '~/shared/records/changeRow'

const listed =
  'id, customer_name, description, title, amount, currency, frequency, next_issue_date, end_date, max_occurrences, issued_count, auto_send, reminder_days_before, is_active, company:hub_companies(id, name, logo_url), contact:hub_contacts(id, full_name)'

export const plansQuery = (workspaceId: string, seller: string | null) =>
  queryOptions({
    queryKey: ['recurring-invoices', workspaceId, seller],
    queryFn: ({ signal }) =>
      fetchAllRows(() => {
        const all = backendClient.from('recurring_invoices').select(listed)
        const plans = rememberShown(['recurring-invoices'], all).eq('workspace_id', workspaceId)
        const ours = seller ? plans.eq('entity_id', seller) : plans
        return ours.order('is_active', { ascending: false }).order('next_issue_date').order('id').abortSignal(signal)
      }),
    enabled: workspaceId !== '',
  })

export type ListedPlan = NonNullable<Awaited<ReturnType<typeof fetchPlans>>>[number]
const fetchPlans = async () => (await backendClient.from('recurring_invoices').select(listed)).data

export type PlanFields = Partial<Database['public']['Tables']['recurring_invoices']['Insert']>

/** Repeated with the same id it changes nothing. */
export async function insertPlan(workspaceId: string, id: string, fields: PlanFields): Promise<void> {
  const row = { ...fields, id, workspace_id: workspaceId }
  await backendClient.from('recurring_invoices').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

export const updatePlan = (id: string, fields: PlanFields): Promise<void> => changeRow('recurring_invoices', id, fields)

export const deletePlan = (id: string): Promise<void> => deleteRow('recurring_invoices', id)
