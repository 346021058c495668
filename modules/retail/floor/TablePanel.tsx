/*
 * Shows what goes on at one table and lets staff act on it. Orders, guests and the table come in
 * as props, so the panel holds no state of its own and follows whatever the caller passes next.
 * With orders it lists them with their kitchen state, their items and, where it applies, the ways
 * to void or serve them; without orders it offers to mark the table as taken or free. The sum of
 * the unpaid orders decides whether the payment bar appears, and that bar hands these orders to
 * the counter.
 */
import { comma } from '~/packages/core/languages/comma'
import { Check } from 'lucide-react'
import { useNavigate } from 'react-router'
import { isUnpaid, type OpenOrder } from '~/modules/retail/services/ordersData'
import type { Reservation } from '~/modules/retail/services/reservationsData'
import { SourceBadge } from '~/modules/retail/services/SourceBadge'
import { VoidOrder } from '~/modules/retail/services/VoidOrder'
import type { VenueTable } from '~/modules/retail/services/tablesData'
import { bringToCounter } from '~/modules/retail/services/sale/waitingSale'
import { counterAddress, type Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { writeCoins } from '~/packages/core/coins'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

/**
 * The caller passes just the orders of this table, since nothing here filters by table. onMove
 * gets the whole order together with the kitchen state it should go to; this panel calls it with
 * 'served' alone.
 */
type Props = {
  venue: Venue
  table: VenueTable
  orders: OpenOrder[]
  /** Who has booked the table and sits there. */
  guests: Reservation | undefined
  onMove: (order: OpenOrder, state: string) => void
}

/** The orders of a table, the newest first, and what is still to be paid. */
export function TablePanel({ venue, table, orders, guests, onMove }: Props) {
  const { t, i18n } = useTranslation('retail')
  const navigate = useNavigate()
  const refresh = useTableRefresh()
  // Paid orders stay in the list above but count neither for the sum nor for the counter. With
  // unpaid totals of 1200 and 800 and a paid one of 500, due is 2000. At 0, which is also the sum
  // of an empty list, the payment bar is not drawn.
  const unpaid = orders.filter(isUnpaid)
  const due = unpaid.reduce((sum, { total }) => sum + total, 0)
  // Label and colour by kitchen_state. The key is a plain string, so the lookup further down can
  // miss and needs its fallback.
  const states: Record<string, [string, Tone]> = {
    new: [t('floor.new', 'New order'), 'blue'],
    preparing: [t('kitchen.preparing', 'Preparing'), 'blue'],
    ready: [t('kitchen.ready', 'Ready'), 'green'],
    served: [t('kitchen.served', 'Served'), 'neutral'],
  }
  // Writes the status first and refreshes after it, because the button shown depends on
  // table.status from the props: it changes from "sat down" to "have left" when the new row
  // arrives. The buttons exist only while the table has no orders. The plan reads the same status
  // to tell a seated table from a free one.
  const seat = async (status: string) => {
    await changeRow('epos_tables', table.id, { status })
    await refresh('epos_tables')
  }
  // All unpaid orders go to the counter in one call, so the guests pay them as one sum. If
  // bringToCounter answers with something falsy, the panel stays where it is and a toast explains
  // that the counter is busy; its action goes to the counter without bringing these orders along.
  const takePayment = () => {
    if (bringToCounter(venue.id, unpaid)) return void navigate(counterAddress)
    showToast({
      kind: 'info',
      title: t('floor.counterBusy', 'Something is rung up at this counter'),
      text: t('floor.counterBusyText', 'Finish or park that sale first'),
      action: { label: t('nav:counter', 'Counter'), onClick: () => void navigate(counterAddress) },
    })
  }
  // The line under the title drops the parts that are missing, such as the area of a table without
  // one. The guest's name joins it only when there are orders, because without orders the text
  // further down already names the guest. toReversed copies the list before turning it round,
  // which leaves the caller's array, possibly cached data, untouched; newest first therefore
  // relies on orders arriving oldest first.
  return (
    <div className="flex min-h-full flex-col">
      <div className="flex-1 px-4 pb-4">
        <p className="pt-1 text-sm text-muted-foreground">
          {[
            t('floor.seats', '{{count}} seats', { count: table.capacity, defaultValue_one: '{{count}} seat' }),
            table.area?.name,
            guests && orders.length > 0 && guests.guest_name,
          ]
            .filter(Boolean)
            .join(comma())}
        </p>
        {orders.toReversed().map((order) => {
          // An order without a kitchen state looks up '' and finds nothing, so it reads "Ordered"
          // in neutral, as does a state not listed above. Serving is offered for 'ready' alone,
          // and voiding for as long as the order is unpaid, whatever the kitchen has done.
          const [label, tone] = states[order.kitchen_state ?? ''] ?? [t('floor.ordered', 'Ordered'), 'neutral']
          return (
            <section key={order.id} className="mt-4 border-t pt-4">
              <div className="flex items-center gap-2 text-sm">
                <h3 className="font-semibold">
                  {t('orderNumber', 'Order {{number}}', { number: order.order_number })}
                </h3>
                <SourceBadge source={order.source} />
                <span className="tnum text-subtle-foreground">
                  <Moment value={order.created_at} />
                </span>
                <span className="flex-1" />
                <StatusBadge status={order.status} label={label} variant={tone} />
              </div>
              <ul className="mt-2 text-sm">
                {order.items.map((item) => (
                  <li key={item.id} className="flex gap-3 py-1">
                    <span className="tnum min-w-3 text-muted-foreground">{item.quantity}</span>
                    <span className="min-w-0 flex-1 truncate">{item.name}</span>
                    <span className="tnum">{writeCoins(item.total, order.currency, i18n.language)}</span>
                  </li>
                ))}
                {order.discount_amount > 0 && (
                  <li className="flex justify-between py-1 ps-6 text-green-text">
                    {t('reports.discount', 'Discount')}
                    <span className="tnum">−{writeCoins(order.discount_amount, order.currency, i18n.language)}</span>
                  </li>
                )}
              </ul>
              {isUnpaid(order) && (
                <p className="-mx-2.5 mt-1">
                  <VoidOrder venue={venue} order={order} />
                </p>
              )}
              {order.kitchen_state === 'ready' && (
                <div className="mt-2 grid">
                  <Button icon={Check} onClick={() => onMove(order, 'served')}>
                    {t('floor.markServed', 'Mark as served')}
                  </Button>
                </div>
              )}
            </section>
          )
        })}
        {orders.length === 0 && (
          <div className="mt-4 grid gap-3 border-t pt-4">
            <p className="text-sm text-muted-foreground">
              {guests
                ? t('floor.guestWaits', '{{name}} has not ordered yet', { name: guests.guest_name })
                : t('floor.noOrders', 'Nothing has been ordered here yet')}
            </p>
            {table.status === 'occupied' ? (
              <Button loading={false} onClick={() => seat('available')}>
                {t('floor.left', 'The guests have left')}
              </Button>
            ) : (
              <Button loading={false} onClick={() => seat('occupied')}>
                {t('floor.sat', 'Guests sat down')}
              </Button>
            )}
          </div>
        )}
      </div>
      {due > 0 && (
        <div className="sticky bottom-0 border-t bg-inherit p-4">
          <p className="flex items-baseline justify-between">
            <span className="text-sm font-semibold">{t('floor.due', 'Open amount')}</span>
            <span className="heading tnum text-2xl">{writeExactly(due, venue.currency, i18n.language)}</span>
          </p>
          <div className="mt-3 grid">
            <Button variant="primary" size="lg" onClick={takePayment}>
              {t('floor.pay', 'Take payment')}
            </Button>
          </div>
        </div>
      )}
    </div>
  )
}
