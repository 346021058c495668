import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { backendClient } from '~/packages/db/backendClient'
import type { Option } from '~/shared/ui/options'
import { contactOptionColumns, contactWithCompany, type ContactOption } from './contactOption'
import { findKeptContacts } from './keptCustomers'

/** The one contact of a company that has no other. */
export async function onlyContact(workspaceId: string, companyId: string): Promise<Option | null> {
  const found = await findContacts(workspaceId, '', new AbortController().signal, companyId).catch(() => [])
  return found.length === 1 ? (found[0] ?? null) : null
}

/** Up to eight people to choose from; without a text those of the company, or the newest. With null only those who belong to none. */
export async function findContacts(
  workspaceId: string,
  text: string,
  signal: AbortSignal,
  companyId?: string | null,
): Promise<ContactOption[]> {
  if (!onlineMonitor.online) return findKeptContacts(workspaceId, text, companyId)
  let found = backendClient
    .rpc('find_contacts', { p_workspace_id: workspaceId, p_text: text }, { get: true })
    .select(contactOptionColumns)
  if (companyId === null) found = found.is('company_id', null)
  else if (companyId && !text.trim()) found = found.eq('company_id', companyId)
  const { data } = await found.order('created_at', { ascending: false }).limit(8).abortSignal(signal).throwOnError()
  return data.map(contactWithCompany)
}
