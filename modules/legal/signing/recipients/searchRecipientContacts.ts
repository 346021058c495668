import { wholeName } from '~/packages/core/people/wholeName'
import { backendClient } from '~/packages/db/backendClient'

/** Up to 50 contacts by name or address, the newest first. */
export async function searchRecipientContacts(workspaceId: string, text: string, signal: AbortSignal) {
  let found = backendClient
    .from('hub_contacts')
    .select('id, first_name, last_name, email, job_title, company_id')
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
  // These signs would end the condition, or mean any text. "Ann Moe" stands in two columns.
  for (const word of text.split(/[\s%,()"\\]+/).filter(Boolean)) {
    found = found.or(['first_name', 'last_name', 'email'].map((column) => `${column}.ilike.%${word}%`).join(','))
  }
  const { data } = await found.order('created_at', { ascending: false }).limit(50).abortSignal(signal).throwOnError()
  return data
}

type Contact = Awaited<ReturnType<typeof searchRecipientContacts>>[number]
export type RecipientContact = Pick<Contact, 'id' | 'first_name' | 'last_name' | 'email'> & { isColleague?: boolean }

export const recipientName = ({ first_name, last_name, email }: RecipientContact): string =>
  wholeName({ first_name, last_name }) || (email ?? '')
