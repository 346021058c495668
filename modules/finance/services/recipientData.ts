import { queryOptions } from '@tanstack/react-query'
import { writeRow } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { requireChanged } from '~/shared/records/requireChanged'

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
  /** Only companies have one. */
  tax_id: string | null
  payment_terms: string | null
  job_title: string | null
  /** Of a person. */
  preferred_language?: string | null
}

async function readCompany(id: string, signal: AbortSignal): Promise<Recipient | null> {
  const found = backendClient
    .from('hub_companies')
    .select('id, name, email, phone, website, address, headquarters, payment_terms, tax_id')
    .eq('id', id)
  const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
  return data && { ...data, job_title: null }
}

async function readContact(id: string, signal: AbortSignal): Promise<Recipient | null> {
  const found = backendClient
    .from('hub_contacts')
    .select('id, full_name, email, phone, job_title, address, preferred_language')
    .eq('id', id)
  const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
  if (!data) return null
  const { full_name, ...same } = data
  return {
    ...same,
    name: full_name ?? '',
    website: null,
    headquarters: null,
    payment_terms: null,
    tax_id: null,
  }
}

export const recipientQuery = (kind: RecipientKind, id: string | undefined) =>
  queryOptions({
    queryKey: ['invoice-recipient-details', kind, id],
    queryFn: ({ signal }) => (kind === 'company' ? readCompany(id!, signal) : readContact(id!, signal)),
    enabled: id !== undefined,
  })

export type BillingDetails = Record<
  'email' | 'phone' | 'website' | 'tax_id' | 'street' | 'city' | 'state' | 'postcode' | 'country',
  string
>

const orNull = (text: string) => text.trim() || null

/** Other parts of the product know it by these names. */
const withAllCodes = (code: string | null) => ({ postcode: code, zip: code, postal_code: code })

/** Changes what an invoice needs, and keeps what else stands in the address. */
export async function updateRecipient(kind: RecipientKind, { id, address }: Recipient, details: BillingDetails) {
  const { email, phone, website, tax_id, street, city, state, postcode, country } = details
  const place = { street: orNull(street), city: orNull(city), state: orNull(state), country: orNull(country) }
  const common = {
    email: orNull(email),
    phone: orNull(phone),
    address: { ...jsonObject(address), ...place, ...withAllCodes(orNull(postcode)) },
  }
  const changed =
    kind === 'company'
      ? backendClient
          .from('hub_companies')
          .update({ ...common, website: orNull(website), tax_id: orNull(tax_id) })
          .eq('id', id)
      : backendClient
          .from('hub_contacts')
          .update({ ...common, city: place.city, state: place.state, country: place.country })
          .eq('id', id)
  requireChanged((await changed.select('id').throwOnError()).data)
}

type NewCustomer = {
  kind: RecipientKind
  id: string
  workspaceId: string
  userId: string
  companyId: string | null
  form: BillingDetails & { name: string; last_name: string }
}

/** Repeated with the same id it changes nothing. Without a connection it waits, before the invoice that names it. */
export async function insertCustomer(customer: NewCustomer): Promise<'sent' | 'queued'> {
  const { kind, id, workspaceId, userId, companyId, form } = customer
  const { name, last_name, email, phone, website, tax_id, street, city, state, postcode, country } = form
  const place = { street, city, state, country, ...withAllCodes(postcode) }
  const parts = Object.entries(place).flatMap(([part, text]) => (text?.trim() ? [[part, text.trim()]] : []))
  const common = {
    id,
    workspace_id: workspaceId,
    created_by: userId,
    owner_id: userId,
    email: orNull(email),
    phone: orNull(phone),
    address: parts.length > 0 ? Object.fromEntries(parts) : null,
  }
  if (kind === 'company') {
    const own = { name: name.trim(), website: orNull(website), tax_id: orNull(tax_id) }
    const row = { ...common, ...own, status: 'active', tags: ['customer'] }
    return writeRow({ kind: 'insert', resource: 'hub_companies', label: row.name, row })
  }
  const row = { ...common, first_name: name.trim(), last_name: orNull(last_name), company_id: companyId, tags: [] }
  return writeRow({ kind: 'insert', resource: 'hub_contacts', label: `${name} ${last_name}`.trim(), row })
}
