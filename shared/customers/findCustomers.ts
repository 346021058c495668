import type { ContactOption } from './contactOption'
import { findCompanies } from './findCompanies'
import { findContacts } from './findContacts'

/** A company, or a person who buys for themselves. */
export type CustomerOption = ContactOption & { isPerson?: boolean }

/** Up to eight companies and as many people without one; with an empty text the newest. */
export async function findCustomers(workspaceId: string, text: string, signal: AbortSignal): Promise<CustomerOption[]> {
  const [companies, people] = await Promise.all([
    findCompanies(workspaceId, text, signal),
    findContacts(workspaceId, text, signal, null),
  ])
  return [...companies, ...people.map((person) => ({ ...person, isPerson: true }))]
}
