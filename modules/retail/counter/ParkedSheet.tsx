/*
 * Lists the parked orders that wait to be paid, one row for each group, and hands the whole group
 * to `onResume` when its row is pressed. The grouping is done before it gets here; this code only
 * sums up each group and writes it out. With no groups it shows an empty state instead of the
 * list.
 */
import { comma } from '~/packages/core/languages/comma'
import { Archive } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenOrder } from '~/modules/retail/services/ordersData'
import { SourceBadge } from '~/modules/retail/services/SourceBadge'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { writeExactly } from '~/shared/ui/money'
import { Sheet } from '~/shared/ui/Sheet'

/**
 * Each inner array is one row. Its order matters: the first order gives the row its name, source
 * badge, currency and time.
 */
type Props = { groups: OpenOrder[][]; onResume: (orders: OpenOrder[]) => void; onClose: () => void }

/** What waits to be paid, by table or name. */
export function ParkedSheet({ groups, onResume, onClose }: Props) {
  const { t, i18n } = useTranslation('retail')
  return (
    <Sheet title={t('parked', 'Parked')} onClose={onClose}>
      {groups.length === 0 ? (
        <EmptyState
          icon={Archive}
          title={t('nothingParked', 'Nothing is parked')}
          text={t('nothingParkedText', 'Sales that you leave on a table or under a name wait here')}
        />
      ) : (
        <ul className="divide-y">
          {groups.map((orders) => {
            // A group without orders has nothing to show and is skipped. The check also lets the
            // lines below use `first` without asking again.
            const [first] = orders
            if (!first) return null
            // Orders of 12 and 8 in one group show as 20. Nothing is converted, and the sum is
            // written in the currency of the first order, so a group has to hold orders of a
            // single currency.
            const sum = orders.reduce((total, order) => total + order.total, 0)
            // The table comes before the customer, and the order number is the last resort, so a
            // row has a name even when both are missing. The same words go into the label for
            // screen readers.
            const words =
              first.table?.name ??
              first.customer_name ??
              t('orderNumber', 'Order {{number}}', { number: first.order_number })
            // The id of the first order serves as the key of the row. The line below the name
            // strings together the items of all orders in the group: 2 Soup in one and 1 Tea in
            // the next appear side by side. An item that is in two orders is listed twice, as
            // quantities aren't added up.
            return (
              <li key={first.id}>
                <button
                  type="button"
                  onClick={() => onResume(orders)}
                  aria-label={t('takeOrder', 'Take {{name}} to the counter', { name: words })}
                  className="touch-active flex w-full items-center gap-3 px-4 py-3 text-start hover:bg-hover"
                >
                  <span className="min-w-0 flex-1">
                    <span className="flex items-center gap-2 text-base font-medium">
                      <span className="truncate">{words}</span>
                      <SourceBadge source={first.source} />
                    </span>
                    <span className="block truncate text-sm text-muted-foreground">
                      {orders
                        .flatMap(({ items }) => items.map((item) => `${item.quantity} ${item.name}`))
                        .join(comma())}
                    </span>
                  </span>
                  <span className="shrink-0 text-end">
                    <span className="tnum block text-base font-medium">
                      {writeExactly(sum, first.currency, i18n.language)}
                    </span>
                    <span className="tnum block text-sm text-muted-foreground">
                      <Moment value={first.created_at} />
                    </span>
                  </span>
                </button>
              </li>
            )
          })}
        </ul>
      )}
    </Sheet>
  )
}
