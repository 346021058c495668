import { queryOptions, useQuery } from '@tanstack/react-query'
import { daysOf, figuresKey } from '~/modules/retail/services/figuresData'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueToday } from '~/modules/retail/services/venueDay'
import { backendClient } from '~/packages/db/backendClient'

/** What a day of the venue brought, by its own clock. */
async function fetchDaySummary(venue: Venue, day: string) {
  const { p_from: p_day, p_venue_id, p_zone } = daysOf(venue, { from: day, to: day })
  const { data } = await backendClient.rpc('sum_shop_day', { p_venue_id, p_day, p_zone }).single().throwOnError()
  const { orders, sales, visitors, closed_orders: orderCount, revenue } = data
  return {
    ordersToday: orders,
    sales,
    visitors,
    /** Of those who came by the website, how many ordered, in percent. */
    conversionRate: visitors === 0 ? 0 : Math.min(Math.round((orders / visitors) * 1000) / 10, 100),
    orderCount,
    revenue,
    avgCheck: orderCount === 0 ? 0 : revenue / orderCount,
    pendingValue: data.pending,
    refundedValue: data.refunded,
  }
}

export const daySummaryQuery = (venue: Venue, day: string) =>
  queryOptions({
    queryKey: figuresKey('day', venue, { from: day, to: day }),
    queryFn: () => fetchDaySummary(venue, day),
  })

/** How today goes, asked for again every minute. */
export function useStorefrontStats(venue: Venue) {
  const today = useVenueToday(venue)
  return useQuery({ ...daySummaryQuery(venue, today), staleTime: 60_000, refetchInterval: 60_000 })
}

/** How many items run low, and how many deliveries are on their way. */
export const waitingQuery = ({ workspace_id, id }: Venue) =>
  queryOptions({
    queryKey: ['epos-inventory', 'waiting', workspace_id, id],
    queryFn: async () => {
      const exact = { count: 'exact', head: true } as const
      const [low, ordered] = await Promise.all([
        backendClient.from('epos_menu_items').select('id', exact).eq('venue_id', id).is('is_low', true).throwOnError(),
        backendClient
          .from('epos_purchase_orders')
          .select('id', exact)
          .eq('venue_id', id)
          .eq('status', 'ordered')
          .throwOnError(),
      ])
      return { low: low.count ?? 0, ordered: ordered.count ?? 0 }
    },
  })
