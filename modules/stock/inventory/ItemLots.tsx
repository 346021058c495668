import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Count, ShortDay } from '~/modules/finance/services/cells'
import { PageSection } from '~/modules/finance/services/PageSection'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { daysBetween } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { lotsQuery } from './stockData'

const soon = 30

/** The lots that are left of an item. Nothing shows for goods that have none. */
export function ItemLots({ itemId }: { itemId: string }) {
  const { t } = useTranslation('erp')
  const { data: lots = [] } = useQuery(lotsQuery(itemId))
  const today = useToday()
  if (lots.length === 0) return null
  return (
    <PageSection title={t('lots', 'Lots')}>
      <ul className="divide-y border-y text-sm">
        {lots.map(({ id, lot_number, serial_number, expiry_date, qty_on_hand }) => {
          const days = expiry_date ? daysBetween(today, expiry_date) : Infinity
          return (
            <li key={id} className="flex min-h-10 items-center gap-3">
              <span className="min-w-0 flex-1 truncate">
                {serial_number ?? lot_number ?? t('unnamedLot', 'Without a number')}
              </span>
              {days < 0 && <StatusBadge status="expired" label={t('expired', 'Expired')} variant="red" />}
              {days >= 0 && days <= soon && (
                <StatusBadge status="expiring" label={t('levels.expiring', 'Expires soon')} variant="amber" />
              )}
              <ShortDay day={expiry_date} />
              <span className="min-w-16 text-end font-medium">
                <Count value={qty_on_hand} />
              </span>
            </li>
          )
        })}
      </ul>
    </PageSection>
  )
}
