import { backendClient } from '~/packages/db/backendClient'

export type ManualCall = {
  direction: 'inbound' | 'outbound'
  status: string
  durationMinutes: number | null
  summary: string
  /** Now without it. */
  occurredAt?: Date
  /** Where nobody knows the hour. */
  day?: string
}

type Contact = { id: string | null; phone?: string | null; companyId?: string | null; dealId?: string | null }

/** Whom a call was with, and their number: a contact, or a company where nobody is named. */
export async function callPartner(contactId?: string | null, companyId?: string | null): Promise<Contact> {
  if (contactId) {
    const found = backendClient.from('hub_contacts').select('phone, mobile, company_id').eq('id', contactId)
    const { data } = await found.maybeSingle().throwOnError()
    return { id: contactId, phone: data?.phone || data?.mobile, companyId: companyId ?? data?.company_id }
  }
  if (!companyId) return { id: null }
  const found = backendClient.from('hub_companies').select('phone').eq('id', companyId)
  return { id: null, phone: (await found.maybeSingle().throwOnError()).data?.phone, companyId }
}

/** Notes a call that was made on another phone. Tried again with the same id it is the same one. */
export async function logManualCall(
  workspaceId: string,
  contact: Contact,
  ownNumbers: { phone_number: string }[],
  call: ManualCall,
  id: string = crypto.randomUUID(),
): Promise<void> {
  if (!workspaceId) throw new Error('Missing workspace')
  const { direction, status, durationMinutes, summary, occurredAt = new Date(), day } = call
  const [ours, theirs] = [ownNumbers[0]?.phone_number ?? 'Manual entry', contact.phone || 'Unknown']
  const row = {
    id,
    workspace_id: workspaceId,
    contact_id: contact.id,
    company_id: contact.companyId ?? null,
    deal_id: contact.dealId ?? null,
    type: 'call',
    direction,
    from_number: direction === 'inbound' ? theirs : ours,
    to_number: direction === 'inbound' ? ours : theirs,
    status,
    duration_seconds: durationMinutes === null ? null : Math.round(durationMinutes * 60),
    summary: summary.trim() || null,
    // Its time, which the database takes out again: new rows are as old as they are.
    metadata: { manual: true, occurred_at: occurredAt.toISOString(), ...(day && { day }) },
  }
  await backendClient.from('hub_communication_logs').upsert(row).throwOnError()
}
