/*
 * Reads contracts for the list of a company, for one opened record, for the number on a tab and
 * for the names a reader is given. The list and the single record share the key
 * 'company-contracts', which the feature and the changes name too when they say what to refresh.
 * Renaming it in one place would leave the others pointing at nothing.
 */
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { AnswerOf } from '~/packages/db/answerOf'
import { recordQuery } from '~/shared/records/recordQuery'
import { parseContractNotes } from './contracts'

/** What a list shows of them. Their texts are read with the contract that somebody opens. */
const listed = `id, company_id, contract_name, contract_start, contract_end, term_months, annual_value, currency,
  payment_status, contract_document_url` as const

/** The contracts of a company, the newest first. */
export const contractsQuery = (companyId: string) =>
  backendQuery(['company-contracts', companyId], () =>
    backendClient
      .from('hub_company_contracts')
      .select(listed)
      .eq('company_id', companyId)
      .order('contract_start', { ascending: false, nullsFirst: false })
      .order('created_at', { ascending: false })
      .order('id'),
  )
export type ListedContract = AnswerOf<typeof contractsQuery>[number]

export const contractQuery = (workspaceId: string, id: string) =>
  recordQuery('company-contracts', workspaceId, id, () => backendClient.from('hub_company_contracts').select())

/**
 * Asks for the exact number without fetching rows. A failed request throws instead of passing for
 * 0.
 */
export async function countContracts(companyId: string): Promise<number> {
  const found = backendClient.from('hub_company_contracts').select('id', { count: 'exact', head: true })
  return (await found.eq('company_id', companyId).throwOnError()).count ?? 0
}

/** What a reader should call things: labels of terms that the workspace has used before, and its products. */
export async function knownNames(workspaceId: string) {
  // The two reads don't depend on one another, so they run together; if either fails, the whole
  // call does.
  const [contracts, products] = await Promise.all([
    backendClient
      .from('hub_company_contracts')
      .select('notes')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .limit(50)
      .throwOnError(),
    backendClient
      .from('products')
      .select('name')
      .eq('workspace_id', workspaceId)
      .order('name')
      .limit(200)
      .throwOnError(),
  ])
  // Labels exist just as text inside the notes, so the notes of the 50 newest contracts are parsed
  // for them.
  const labels = contracts.data.flatMap(({ notes }) => parseContractNotes(notes).terms.map(({ label }) => label))
  // Drops empty names and those above 300 characters, then doubles, then cuts at 200. A Set keeps
  // the order of first sight, so labels from newer contracts survive the cut.
  const short = (names: string[]) => [...new Set(names.filter((name) => name && name.length <= 300))].slice(0, 200)
  return { existingCustomFields: short(labels), knownProducts: short(products.data.map(({ name }) => name)) }
}
