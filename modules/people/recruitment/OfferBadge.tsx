import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useToday } from '~/shared/ui/useToday'

/** What became of an offer. One that nobody answered in time has expired. */
export function OfferBadge({
  offer: { status, expires_at },
}: {
  offer: { status: string; expires_at: string | null }
}) {
  const isOver = useToday() > (expires_at ?? '9999')
  return <StatusBadge status={status === 'sent' && isOver ? 'expired' : status} />
}
