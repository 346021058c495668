import { queryOptions } from '@tanstack/react-query'
import { keepForOffline, readSnapshot } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import type { Option } from '~/shared/ui/options'
import { searchOptions } from '~/shared/ui/optionSearch'
import { contactOptionColumns, contactWithCompany, type ContactOption } from './contactOption'
import { companyOption } from './pickedCompany'

type KeptCustomers = { companies: Option[]; contacts: ContactOption[] }

const most = 500
const offered = 8
const keptAs = (workspaceId: string) => `customers:${workspaceId}`

async function readCustomers(workspaceId: string): Promise<KeptCustomers> {
  const [companies, contacts] = await Promise.all([
    backendClient
      .from('hub_companies')
      .select('id, name, logo_url')
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('created_at', { ascending: false })
      .limit(most)
      .throwOnError(),
    backendClient
      .from('hub_contacts')
      .select(contactOptionColumns)
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('created_at', { ascending: false })
      .limit(most)
      .throwOnError(),
  ])
  return {
    companies: companies.data.flatMap((company) => companyOption(company) ?? []),
    contacts: contacts.data.map(contactWithCompany),
  }
}

/** The newest customers, so that one can be chosen without a connection. */
export const keptCustomersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kept-customers', workspaceId],
    queryFn: ({ queryKey }) => keepForOffline(keptAs(workspaceId), queryKey, readCustomers(workspaceId)),
    staleTime: Infinity,
  })

/** Those that fit, as far as this browser knows them. */
export async function findKeptCompanies(workspaceId: string, text: string): Promise<Option[]> {
  const kept = await readSnapshot<KeptCustomers>(keptAs(workspaceId))
  return searchOptions(kept?.companies ?? [], text).slice(0, offered)
}

export async function findKeptContacts(
  workspaceId: string,
  text: string,
  companyId?: string | null,
): Promise<ContactOption[]> {
  const { contacts = [] } = (await readSnapshot<KeptCustomers>(keptAs(workspaceId))) ?? {}
  const isLimited = companyId === null || (companyId && !text.trim())
  const ofCompany = isLimited ? contacts.filter(({ company }) => (company?.value ?? null) === companyId) : contacts
  return searchOptions(ofCompany, text).slice(0, offered)
}
