import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'

export type RecipientKind = 'company' | 'contact'

/** A customer as their invoices and the card of their billing details need them. */
export type Recipient = {
  id: string
  name: string
  email: string | null
  phone: string | null
  website: string | null
  address: Json
  headquarters: string | null
  payment_terms: string | null
  job_title: string | null
}

async function readCompany(id: string, signal: AbortSignal): Promise<Recipient | null> {
  const found = backendClient
    .from('hub_companies')
    .select('id, name, email, phone, website, address, headquarters, payment_terms')
    .eq('id', id)
  const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
  return data && { ...data, job_title: null }
}

async function readContact(id: string, signal: AbortSignal): Promise<Recipient | null> {
  const found = backendClient
    .from('hub_contacts')
    .select('id, full_name, email, phone, job_title, address, city, state, country')
    .eq('id', id)
  const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
  if (!data) return null
  const { full_name, city, state, country, address, ...same } = data
  const place = address ?? (city || state || country ? { city, state, country } : null)
  return { ...same, name: full_name ?? '', address: place, website: null, headquarters: null, payment_terms: null }
}

export const recipientQuery = (kind: RecipientKind, id: string | undefined) =>
  queryOptions({
    queryKey: ['invoice-recipient-details', kind, id],
    queryFn: ({ signal }) => (kind === 'company' ? readCompany(id!, signal) : readContact(id!, signal)),
    // One that is only made when the document is saved has no details yet.
    enabled: id !== undefined && id !== 'new',
  })
