import type { Venue } from '~/modules/retail/services/venue'
import { useStoreChange, type Store } from './storeData'

/** A bakery begins without orders from its tables. Whoever puts codes onto them wants these. */
export function useTakeTableOrders(venue: Venue, { settings }: Store) {
  const change = useStoreChange(venue)
  return () => {
    if (settings.takes_table_orders === false) change.mutate({ takes_table_orders: true })
  }
}
