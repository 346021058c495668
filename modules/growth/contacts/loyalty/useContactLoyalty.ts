import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { quoted } from '~/packages/db/quoted'
import { literal } from '~/shared/records/filters'

type Movement = {
  id: string
  points: number
  type: string | null
  description: string | null
  created_at: string
}

export type ContactLoyalty = {
  customerId: string
  venueId: string
  loyaltyPoints: number
  loyaltyTier: string | null
  totalSpend: number | null
  visitCount: number | null
  lastVisitAt: string | null
  transactions: Movement[]
}

/** What could not be read counts as nothing: the rest of the contact does not wait for the shop. */
async function readLoyalty(workspaceId: string, contact: Buyer, signal: AbortSignal): Promise<ContactLoyalty | null> {
  const venues = backendClient.from('epos_venues').select('id').eq('workspace_id', workspaceId)
  const ids = ((await venues.abortSignal(signal)).data ?? []).map(({ id }) => id)
  if (ids.length === 0) return null
  // Guests who signed up by themselves have nothing but their address.
  const byAddress = contact.email && `and(contact_id.is.null,email.ilike.${quoted(literal(contact.email))})`
  const customers = backendClient
    .from('epos_customers')
    .select('id, venue_id, loyalty_points, loyalty_tier, total_spend, visit_count, last_visit_at')
    .in('venue_id', ids)
    .or([`contact_id.eq.${contact.id}`, byAddress].filter(Boolean).join())
    .order('contact_id', { nullsFirst: false })
    .order('last_visit_at', { ascending: false, nullsFirst: false })
  const [customer] = (await customers.limit(1).abortSignal(signal)).data ?? []
  if (!customer) return null
  const movements = backendClient
    .from('epos_loyalty_transactions')
    .select('id, points, type, description, created_at')
    .eq('customer_id', customer.id)
    .order('created_at', { ascending: false })
    .limit(10)
  return {
    customerId: customer.id,
    venueId: customer.venue_id,
    loyaltyPoints: customer.loyalty_points ?? 0,
    loyaltyTier: customer.loyalty_tier,
    totalSpend: customer.total_spend,
    visitCount: customer.visit_count,
    lastVisitAt: customer.last_visit_at,
    transactions: (await movements.abortSignal(signal)).data ?? [],
  }
}

type Buyer = { id: string; email: string | null }

/** How a contact stands in the shops of the workspace; null for whoever does not buy there. */
export function useContactLoyalty(contact: Buyer | undefined) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['epos-customers', 'loyalty', workspaceId, contact?.id, contact?.email],
    queryFn: ({ signal }) => readLoyalty(workspaceId, contact!, signal),
    enabled: contact !== undefined && workspaceId !== '',
    staleTime: 5 * 60_000,
  })
}
