/*
 * Turns the name of the opened dialog into the dialog itself and carries its result into the sale.
 * The names are tested one after another, and what is left at the end is an override that a
 * manager has to grant. Changes to the sale are handed to `change` as functions of the present
 * sale, so they build on its newest state. Which dialog is open is held by the parent, and closing
 * means reporting undefined to it.
 */
import type { Menu, SoldItem } from '~/modules/retail/services/venuesData'
import { CustomerSheet } from './CustomerSheet'
import { ManagerOverrideDialog } from './ManagerOverrideDialog'
import type { OverrideActionName } from '~/modules/retail/services/overrides'
import { ParkDialog } from './ParkDialog'
import { ParkedSheet } from './ParkedSheet'
import { resume } from './parking'
import { PointsDialog } from './PointsDialog'
import { totalsOf } from '~/modules/retail/services/sale/sale'
import type { useCounter } from './useCounter'

/** On phones the sale itself is a sheet. */
export type OpenedDialog = 'sale' | 'customer' | 'points' | 'park' | 'parked' | OverrideActionName

type Props = {
  dialog: OpenedDialog | undefined
  counter: ReturnType<typeof useCounter>
  menu: Menu<SoldItem> | undefined
  onDialog: (dialog: OpenedDialog | undefined) => void
}

/** What opens over the counter, one at a time. */
export function CounterDialogs({ dialog, counter, menu, onDialog }: Props) {
  const { sale, change } = counter
  const { venue } = counter.counter
  const close = () => onDialog(undefined)
  // 'sale' is drawn by the screen, which has the lines and the foot at hand.
  if (!dialog || dialog === 'sale') return null
  if (dialog === 'customer') {
    return (
      <CustomerSheet
        venue={venue}
        chosen={sale.customer}
        onChoose={(customer) => {
          // Points belong to the customer they were taken from, so another choice sets them back
          // to 0.
          change((now) => ({ ...now, customer, points: 0 }))
          close()
        }}
        onClose={close}
      />
    )
  }
  if (dialog === 'points') {
    if (!sale.customer) return null
    // Points are measured against the subtotal less what was allowed: with a subtotal of 50 and 5
    // allowed, `due` is 45.
    const { subtotal, allowed } = totalsOf(sale, venue.currency)
    return (
      <PointsDialog
        customer={sale.customer}
        due={subtotal - allowed}
        currency={venue.currency}
        onRedeem={(points) => change((now) => ({ ...now, points }))}
        onClose={close}
      />
    )
  }
  if (dialog === 'park') {
    // The sale counts as having dishes if one of its items takes time to prepare. An item without
    // a preparation time counts as 0 minutes, and with no menu loaded the answer is false. The
    // dialog closes only if parking succeeded; otherwise it stays open.
    const sold = new Set(sale.lines.map(({ itemId }) => itemId))
    return (
      <ParkDialog
        workspaceId={venue.workspace_id}
        venueId={venue.id}
        name={sale.customer?.name ?? ''}
        hasDishes={menu?.items.some((item) => sold.has(item.id) && (item.prep_time_minutes ?? 0) > 0) ?? false}
        onPark={async (place) => (await counter.park(place)) && close()}
        onClose={close}
      />
    )
  }
  if (dialog === 'parked') {
    return (
      <ParkedSheet
        groups={counter.parked}
        onResume={(orders) => {
          // The parked orders are merged by `resume` into the present sale with the help of the
          // menu, which is an empty list while it is not loaded.
          change((now) => resume(now, orders, menu?.items ?? []))
          close()
        }}
        onClose={close}
      />
    )
  }
  // Only override names get this far, so a new name in OpenedDialog needs its own branch above.
  return (
    <ManagerOverrideDialog
      action={dialog}
      sale={sale}
      counter={counter.counter}
      onAction={(action, amount) => {
        // A void starts a new sale, and opening the drawer leaves the sale as it is. The other two
        // add an allowance to those already given.
        if (action.action === 'void') counter.begin()
        else if (action.action !== 'open_drawer') {
          // 'price_override' is marked as a discount, 'comp' is not.
          const isDiscount = action.action === 'price_override'
          change((now) => ({ ...now, allowed: [...now.allowed, { amount, reason: action.reason, isDiscount }] }))
        }
      }}
      onClose={close}
    />
  )
}
