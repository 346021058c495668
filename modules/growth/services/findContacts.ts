import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { companyOption } from './pickedCompany'
import { contactName, type Contact } from './contact'

type Named = Pick<Contact, 'id' | 'first_name' | 'last_name' | 'email' | 'phone' | 'avatar_url'>

const optionOf = (contact: Named): Option => ({
  value: contact.id,
  label: contactName(contact),
  face: { url: contact.avatar_url },
})

export const contactOption = (contact: Named | null | undefined): Option | null => (contact ? optionOf(contact) : null)

/** With the company that the person works for. */
export type ContactOption = Option & { company?: Option | null }

/** The one contact of a company that has no other. */
export async function onlyContact(workspaceId: string, companyId: string): Promise<Option | null> {
  const found = await findContacts(workspaceId, '', new AbortController().signal, companyId).catch(() => [])
  return found.length === 1 ? (found[0] ?? null) : null
}

/** Up to eight people to choose from; without a text those of the company, or the newest. */
export async function findContacts(
  workspaceId: string,
  text: string,
  signal: AbortSignal,
  companyId?: string,
): Promise<ContactOption[]> {
  const words = text.split(/\s+/).filter(Boolean)
  let found = backendClient
    .from('hub_contacts')
    .select('id, first_name, last_name, email, phone, avatar_url, company:hub_companies(id, name, logo_url)')
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
  for (const word of words) found = found.ilike('search_text', `%${literal(word)}%`)
  if (companyId && words.length === 0) found = found.eq('company_id', companyId)
  const { data } = await found.order('created_at', { ascending: false }).limit(8).abortSignal(signal).throwOnError()
  return data.map((contact) => ({
    ...optionOf(contact),
    note: contact.company?.name,
    company: companyOption(contact.company),
  }))
}
