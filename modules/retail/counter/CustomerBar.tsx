/*
 * Shows who buys above the lines of the sale, or an invitation to add somebody. It changes nothing
 * itself: a tap asks the parent to open the customer or the points dialog. During a payment the
 * customer is fixed, so the bar turns into a mere display or disappears.
 */
import { UserPlus } from 'lucide-react'
import { TouchButton } from '~/modules/retail/services/TouchButton'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { Avatar } from '~/shared/ui/Avatar'
import { isEmpty, totalsOf, type Sale } from '~/modules/retail/services/sale/sale'

type Props = { sale: Sale; currency: string; isPaying: boolean; onCustomer: () => void; onPoints: () => void }

/** Who buys, over what they buy. */
export function CustomerBar({ sale, currency, isPaying, onCustomer, onPoints }: Props) {
  const { t } = useTranslation('retail')
  // Only the use of points depends on the connection; a customer can be opened offline as well.
  const isOnline = useOnline()
  const { customer } = sale
  if (!customer) {
    // Nobody can be added during a payment, so without a customer there is nothing to show.
    if (isPaying) return null
    return (
      <div className="flex h-16 shrink-0 items-center border-b px-2">
        <button
          type="button"
          onClick={onCustomer}
          className="epos-button flex flex-1 items-center gap-3 rounded-md px-2 text-base font-medium text-muted-foreground hover:bg-hover"
        >
          <span className="flex size-9 items-center justify-center rounded-full bg-muted">
            <UserPlus size={18} aria-hidden />
          </span>
          {t('addCustomer', 'Add customer')}
        </button>
      </div>
    )
  }
  // The points shown are those left after this sale: with 120 on the account and 50 redeemed here
  // it says 70. The button looks at the whole account instead, so it stays when all points are
  // redeemed and the number can still be changed. It goes during a payment, and is disabled
  // offline or while the sale is empty.
  return (
    <div className="flex h-16 shrink-0 items-center gap-3 border-b px-4">
      <button
        type="button"
        onClick={onCustomer}
        disabled={isPaying}
        className="flex min-w-0 flex-1 items-center gap-3 text-start"
      >
        <Avatar name={customer.name} size={36} />
        <span className="min-w-0">
          <span className="block truncate text-base font-medium">{customer.name}</span>
          <span className="tnum block text-sm text-muted-foreground">
            {t('points', '{{count}} points', {
              count: customer.loyalty_points - totalsOf(sale, currency).redeemed.points,
              defaultValue_one: '{{count}} point',
            })}
          </span>
        </span>
      </button>
      {!isPaying && customer.loyalty_points > 0 && (
        <TouchButton
          onClick={onPoints}
          disabled={!isOnline || isEmpty(sale)}
          title={
            isOnline ? undefined : t('offlineCash', 'Cards and points need a connection. You can still sell for cash')
          }
        >
          {t('usePoints', 'Use points')}
        </TouchButton>
      )}
    </div>
  )
}
