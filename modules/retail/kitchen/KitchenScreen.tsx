/*
 * Shows the open orders of a venue as kitchen tickets, sorted into columns by state, and plays a
 * sound when new ones come in. The sounds are set up at the top, because the menu in the page's
 * head and the order list both use them. The list reads the open orders, passes them to the hook
 * that spots arrivals and draws them; moving a ticket goes through useKitchenMoves. On narrow
 * screens one state is shown at a time, chosen by tabs.
 */
import { useQuery } from '@tanstack/react-query'
import { ChefHat } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { openOrdersQuery, type OpenOrder } from '~/modules/retail/services/ordersData'
import { useKitchenMoves } from '~/modules/retail/services/useKitchenMoves'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { KitchenTicket } from './KitchenTicket'
import { SoundMenu } from './SoundMenu'
import { kitchenStates, type KitchenState } from './tickets'
import { useOrderSounds, type OrderPriority } from './useOrderSounds'
import '~/modules/retail/services/touch.css'

/** What the kitchen has to do, the oldest first. */
export function KitchenScreen() {
  const { t } = useTranslation('retail')
  const sounds = useOrderSounds()
  return (
    <VenuePage title={t('kitchen.title', 'Kitchen')} scrolls={false} actions={() => <SoundMenu sounds={sounds} />}>
      {(venue) => <Orders key={venue.id} venue={venue} onNew={sounds.playSound} />}
    </VenuePage>
  )
}

/**
 * Narrows the stored priority to the ones the sounds know; a missing or unfamiliar value becomes
 * 'normal'.
 */
const priorityOf = ({ priority }: OpenOrder): OrderPriority =>
  priority === 'urgent' || priority === 'high' ? priority : 'normal'

/** Calls back for each order that comes in while the page is open. */
function useNewOrders(orders: OpenOrder[] | undefined, onNew: (priority: OrderPriority) => void) {
  // Ids seen so far, undefined until the first orders have loaded. Ids are added and not taken
  // out, so an order that leaves the list and returns stays silent. A ref fits because a change
  // here needs no new render.
  const known = useRef<Set<string>>(undefined)
  // Lets the effect call the latest onNew without depending on it, so it runs when the orders
  // change and not when the callback does.
  const tell = useEffectEvent(onNew)
  useEffect(() => {
    if (!orders) return
    // Taken before known is replaced, as the comparison below needs the old set. On the first load
    // it is undefined and nothing counts as arrived, so opening the page does not ring for orders
    // already waiting.
    const before = known.current
    // What is parked without a dish is new to the kitchen once it has one.
    const here = orders.filter(({ kitchen_state }) => kitchen_state)
    // Orders without a kitchen state are left out here and can therefore still arrive later.
    known.current = new Set([...(before ?? []), ...here.map(({ id }) => id)])
    const arrived = before ? here.filter(({ id, kitchen_state }) => !before.has(id) && kitchen_state === 'new') : []
    // One call per update, however many orders came in. Urgent and high give 0 and normal gives 1,
    // so with a normal and an urgent order arriving together the urgent one decides the sound.
    // Urgent and high tie and keep their order in the list.
    const [first] = arrived.sort(
      (one, other) => Number(priorityOf(one) === 'normal') - Number(priorityOf(other) === 'normal'),
    )
    if (first) tell(priorityOf(first))
  }, [orders])
}

function Orders({ venue, onNew }: { venue: Venue; onNew: (priority: OrderPriority) => void }) {
  const { t } = useTranslation('retail')
  const query = useQuery(openOrdersQuery(venue.workspace_id, venue.id))
  useNewOrders(query.data, onNew)
  const move = useKitchenMoves(venue)
  const isWide = useMatchMedia('(min-width: 64rem)')
  // Matters on narrow screens only; wide ones show all the columns.
  const [shown, setShown] = useState<KitchenState>('new')
  const heads = {
    new: { label: t('kitchen.new', 'New'), dot: 'bg-primary/45' },
    preparing: { label: t('kitchen.preparing', 'Preparing'), dot: 'bg-primary' },
    ready: { label: t('kitchen.ready', 'Ready'), dot: 'bg-green' },
  }
  return (
    <QueryView query={query} errorTitle={t('ordersFailed', 'The orders could not be loaded')}>
      {(orders) => {
        // Filtering keeps the order of the query, so oldest first has to come from there.
        const of = (state: KitchenState) => orders.filter(({ kitchen_state }) => kitchen_state === state)
        // Open orders the kitchen is done with, or has nothing to do for, are not counted, so the
        // empty state can appear while unpaid orders remain.
        const waiting = orders.filter(({ kitchen_state }) => kitchenStates.some((state) => state === kitchen_state))
        if (waiting.length === 0) {
          return (
            <EmptyState
              icon={ChefHat}
              title={t('kitchen.empty', 'No orders waiting')}
              text={t('kitchen.emptyText', 'Orders from the counter and the tables appear here')}
            />
          )
        }
        // On narrow screens the tabs already show label and count, so the column's heading stays
        // for screen readers alone.
        return (
          <>
            {!isWide && (
              <Tabs
                isPageWide
                label={t('kitchen.title', 'Kitchen')}
                value={shown}
                onChange={setShown}
                tabs={kitchenStates.map((state) => ({
                  value: state,
                  label: heads[state].label,
                  count: of(state).length,
                }))}
              />
            )}
            <div className="flex min-h-0 flex-1 gap-5 px-4 pt-2 md:px-6">
              {kitchenStates
                .filter((state) => isWide || state === shown)
                .map((state) => (
                  <section key={state} aria-label={heads[state].label} className="flex min-w-0 flex-1 flex-col gap-3">
                    <h2 className={isWide ? 'flex h-8 shrink-0 items-center gap-2 text-lg font-semibold' : 'sr-only'}>
                      <span className={classes('size-2.5 rounded-full', heads[state].dot)} />
                      {heads[state].label}
                      <span className="tnum font-normal text-subtle-foreground">{of(state).length}</span>
                    </h2>
                    <div className="scroll-region -mx-1 flex flex-col gap-3 px-1 pb-6">
                      {of(state).map((order) => (
                        <KitchenTicket key={order.id} order={order} state={state} onMove={move} />
                      ))}
                    </div>
                  </section>
                ))}
            </div>
          </>
        )
      }}
    </QueryView>
  )
}
