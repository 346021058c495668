import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { ticketsAddress } from '~/shared/tickets/ticket'

/** Leads back from what belongs to the tickets. */
export function TicketsPath() {
  const { t } = useTranslation('support')
  return (
    <Link
      to={ticketsAddress}
      className="touch-target relative shrink-0 text-sm text-muted-foreground hover:text-foreground"
    >
      {t('title', 'Tickets')} /
    </Link>
  )
}
