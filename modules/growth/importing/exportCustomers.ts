import type { ImportKind } from '~/packages/core/customers/importRows'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { saveCsv } from '~/shared/records/csv'
import { customerTable } from './customerTable'

const readContacts = (workspaceId: string) =>
  fetchAllRows(() =>
    backendClient
      .from('hub_contacts')
      .select('*, company:hub_companies(name)')
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('created_at')
      .order('id'),
  )

const readCompanies = (workspaceId: string) =>
  fetchAllRows(() =>
    backendClient
      .from('hub_companies')
      .select('*')
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('created_at')
      .order('id'),
  )

export async function exportCustomers(workspaceId: string, kind: ImportKind): Promise<void> {
  const customers = kind === 'contacts' ? await readContacts(workspaceId) : await readCompanies(workspaceId)
  await saveCsv(kind, customerTable(kind, customers))
}
