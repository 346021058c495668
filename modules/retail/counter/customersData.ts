import { wholeName } from '~/packages/core/people/wholeName'
import { queryOptions } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { literal } from '~/shared/records/filters'
import type { Customer } from '~/modules/retail/services/sale/sale'

/** `epos` customers have points here; `crm` stands for contacts of the workspace, who begin with none. */
export type TerminalCustomer = Customer & { source: 'epos' | 'crm'; contactId: string | null }

const most = 8

type Pattern = ['ilike' | 'imatch', string]

/** What was typed, anywhere in a text. Phone numbers are found however they are written. */
export function patternFor(typed: string): Pattern {
  const digits = typed.match(/\d/g) ?? []
  return digits.length > 3 && /^[\d\s()+./-]+$/.test(typed)
    ? ['imatch', digits.join('[^0-9a-z]*')]
    : ['ilike', `%${literal(typed)}%`]
}

async function ofVenue(venue: Venue, [operator, pattern]: Pattern): Promise<TerminalCustomer[]> {
  const found = `${operator}.${JSON.stringify(pattern)}`
  const { data } = await backendClient
    .from('epos_customers')
    .select('id, name, email, loyalty_points, contact_id')
    .eq('venue_id', venue.id)
    .or(`name.${found},phone.${found},email.${found}`)
    .order('last_visit_at', { ascending: false, nullsFirst: false })
    .limit(most)
  return (data ?? []).map(({ id, name, email, loyalty_points, contact_id }) => ({
    id,
    name: name ?? '',
    email: email ?? '',
    loyalty_points: loyalty_points ?? 0,
    source: 'epos',
    contactId: contact_id,
  }))
}

/** Contacts by name, phone or mail: first those who are known from a counter, then all others whom the person may read. */
async function ofWorkspace(venue: Venue, [operator, pattern]: Pattern): Promise<TerminalCustomer[]> {
  const find = () =>
    backendClient
      .from('hub_contacts')
      .select('id, first_name, last_name, email')
      .eq('workspace_id', venue.workspace_id)
      .is('deleted_at', null)
      .filter('search_text', operator, pattern)
  const [known, others] = await Promise.all([
    find().or('tags.cs.{epos},import_source.eq.epos').limit(most),
    find().order('full_name').order('id').limit(most),
  ])
  const found = new Map([...(known.data ?? []), ...(others.data ?? [])].map((contact) => [contact.id, contact]))
  return [...found.values()].slice(0, most).map(({ id, first_name, last_name, email }) => ({
    id,
    name: wholeName({ first_name, last_name }),
    email: email ?? '',
    loyalty_points: 0,
    source: 'crm',
    contactId: id,
  }))
}

/** Customers of the venue, then contacts who are none of them. A part that cannot be read is empty. */
export async function searchTerminalCustomers(venue: Venue, typed: string): Promise<TerminalCustomer[]> {
  if (!typed.trim()) return []
  const pattern = patternFor(typed)
  const [customers, contacts] = await Promise.all([
    ofVenue(venue, pattern).catch(() => []),
    ofWorkspace(venue, pattern).catch(() => []),
  ])
  const marksOf = ({ contactId, email }: TerminalCustomer) => [contactId, email.toLowerCase()].filter(Boolean)
  const known = new Set(customers.flatMap(marksOf))
  return [...customers, ...contacts.filter((contact) => !marksOf(contact).some((mark) => known.has(mark)))]
}

export const terminalCustomersQuery = (venue: Venue, typed: string) =>
  queryOptions({
    queryKey: ['epos-terminal-customers', venue.id, typed],
    queryFn: () => searchTerminalCustomers(venue, typed),
    enabled: typed.trim() !== '',
    placeholderData: (before) => before,
  })

/** What somebody has now: they may have bought at another till since they were chosen, or got points as a gift. */
export const pointsQuery = (customerId: string) =>
  backendQuery(['epos-customers', customerId, 'points'], () =>
    backendClient.from('epos_customers').select('loyalty_points').eq('id', customerId),
  )

/** Adds a customer by the typed name, or a contact who has not bought here yet. The same id adds one. */
export async function addTerminalCustomer(
  id: string,
  venue: Venue,
  name: string,
  contactId?: string,
): Promise<Customer> {
  const { data } = await backendClient
    .rpc('add_venue_customer', { p_id: id, p_venue_id: venue.id, p_name: name.trim(), p_contact_id: contactId })
    .throwOnError()
  const { name: stored, email, loyalty_points } = data
  return { id: data.id, name: stored ?? '', email: email ?? '', loyalty_points: loyalty_points ?? 0 }
}
