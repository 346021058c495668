import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { normalizeBackendError } from '~/packages/db/backendError'
import { whileWriting } from '~/shared/live/ownChanges'
import { literal } from '~/shared/records/filters'
import { storeRecord } from '~/shared/records/storeRecords'
import type { Company } from './company'
import { normalizeDomain } from '~/packages/core/customers/normalizeDomain'

export type CompanyMatch = { companyId: string; companyName: string; created: boolean }

type Wanted = {
  workspaceId: string
  name?: string | null
  domain?: string | null
  /** Where it comes from: "manual", or the name of an import. */
  source: string
  userId: string
  additionalFields?: Partial<Database['public']['Tables']['hub_companies']['Insert']>
}

async function companyWith(workspaceId: string, column: 'domain' | 'name', value: string) {
  const { data } = await backendClient
    .from('hub_companies')
    .select('id, name')
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
    .ilike(column, literal(value))
    .order('created_at')
    .limit(1)
  const [found] = data ?? []
  return found && { companyId: found.id, companyName: found.name, created: false }
}

/** The company of a web or mail domain, as long as it is not in the bin. */
export const companyByDomain = (workspaceId: string, domain: string): Promise<CompanyMatch | undefined> =>
  companyWith(workspaceId, 'domain', domain)

const companyKind = { table: 'hub_companies', nameOf: ({ name }: Company) => name } as const

/** The company that is meant, by its domain before its name; a new one where there is none yet. */
export async function findOrCreateCompany(wanted: Wanted): Promise<CompanyMatch> {
  const { workspaceId, source, userId, additionalFields = {} } = wanted
  const domain = normalizeDomain(wanted.domain)
  const name = wanted.name?.trim() ?? ''
  const known =
    (domain && (await companyByDomain(workspaceId, domain))) || (name && (await companyWith(workspaceId, 'name', name)))
  if (known) return known

  const row = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name,
    domain: domain ?? null,
    import_source: source,
  }
  try {
    // Mostly it is made along with another record, whose page knows no lists of companies.
    const company = await storeRecord<Company>(
      companyKind,
      { ...row, created_by: userId, ...additionalFields },
      whileWriting,
    )
    return { companyId: company.id, companyName: company.name, created: true }
  } catch (error) {
    const failure = normalizeBackendError(error)
    // A colleague was quicker.
    const other = failure.code === '23505' && domain && (await companyByDomain(workspaceId, domain))
    if (other) return other
    throw failure
  }
}
