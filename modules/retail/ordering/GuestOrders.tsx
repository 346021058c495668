/*
 * Lists the open orders of guests as cards, with their state in the kitchen, their age, their
 * contents and what is to be paid. The open orders of the venue come from one query; those without
 * an order_type are left out here. Whether an order is unpaid decides both on the tag and on the
 * offer to void it.
 */
import { useQuery } from '@tanstack/react-query'
import { ShoppingBag } from 'lucide-react'
import { openOrdersQuery, isUnpaid } from '~/modules/retail/services/ordersData'
import { GuestContact } from '~/modules/retail/services/GuestContact'
import { VoidOrder } from '~/modules/retail/services/VoidOrder'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { formatLastSeen } from './lastSeen'

/** The orders of guests that are still to be made, handed over or paid. */
export function GuestOrders({ venue }: { venue: Venue }) {
  const { t, i18n } = useTranslation('ordering')
  // One moment for the whole list, so that the ages on all cards are measured alike.
  const now = useNow()
  const query = useQuery(openOrdersQuery(venue.workspace_id, venue.id))
  // Keyed by kitchen_state, each with its words and its colour. It stands inside the component
  // because the words need t.
  const states: Record<string, [string, 'blue' | 'green' | 'amber' | 'neutral']> = {
    new: [t('state.new', 'New'), 'amber'],
    preparing: [t('state.preparing', 'Preparing'), 'blue'],
    ready: [t('state.ready', 'Ready'), 'green'],
    served: [t('state.served', 'Handed over'), 'neutral'],
  }
  return (
    <QueryView query={query} errorTitle={t('ordersFailed', 'The orders could not be loaded')}>
      {(all) => {
        // Turns the order of the query round: a, b, c is shown as c, b, a. Both steps make new
        // arrays, so the list held by the query cache is not changed.
        const orders = all.filter(({ order_type }) => order_type !== null).toReversed()
        // Tests the filtered list, so the empty state also appears when the only open orders are
        // ones without an order_type.
        if (orders.length === 0) {
          return (
            <EmptyState
              icon={ShoppingBag}
              title={t('orders.none', 'No open orders')}
              text={t('orders.noneText', 'What guests order appears here and in the kitchen at once')}
            />
          )
        }
        return (
          <ul className="grid items-start gap-3 md:grid-cols-2 xl:grid-cols-3">
            {orders.map((order) => {
              // An order with no kitchen_state, or with one not listed above, is shown as new
              // instead of breaking the card.
              const [words, tone] = states[order.kitchen_state ?? ''] ?? states.new!
              // The total is written in the currency of the order itself, not in that of the
              // venue.
              return (
                <li key={order.id} className="rounded-lg border bg-card p-4 text-sm">
                  <div className="flex items-center gap-2">
                    <span className="heading tnum text-xl">{order.order_number}</span>
                    <StatusBadge status={order.kitchen_state ?? 'new'} label={words} variant={tone} />
                    {isUnpaid(order) && <Tag color="amber">{t('orders.toPay', 'To pay')}</Tag>}
                    <span className="ms-auto text-muted-foreground">{formatLastSeen(order.created_at, t, now)}</span>
                  </div>
                  <GuestContact order={order} />
                  <ul className="mt-3 border-t pt-2">
                    {order.items.map((item) => (
                      <li key={item.id} className="flex min-h-7 gap-3">
                        <span className="tnum text-muted-foreground">{item.quantity}</span>
                        <span className="min-w-0 flex-1">{item.name}</span>
                      </li>
                    ))}
                  </ul>
                  <div className="-ms-2.5 mt-1 flex min-h-8 items-center">
                    {isUnpaid(order) && <VoidOrder venue={venue} order={order} />}
                    <p className="tnum ms-auto font-semibold">
                      {writeExactly(order.total, order.currency, i18n.language)}
                    </p>
                  </div>
                </li>
              )
            })}
          </ul>
        )
      }}
    </QueryView>
  )
}
