/*
 * Shows an offer's status as judged on the current day, from its stored status and the date on
 * which it expires.
 */
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useToday } from '~/shared/ui/useToday'
import { offerStatus, type Offer } from './recruitment'

/** What became of an offer. */
export function OfferBadge({ offer }: { offer: Pick<Offer, 'status' | 'expires_at'> }) {
  return <StatusBadge status={offerStatus(offer, useToday())} />
}
