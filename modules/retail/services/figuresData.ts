import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Venue } from './venue'
import { zoneOf } from './venueDay'

/** Days by the clock of the venue, both included. */
export type Days = { from: string; to: string }

/** What the functions of the shop's figures ask for. */
export const daysOf = (venue: Venue, { from, to }: Days) => ({
  p_venue_id: venue.id,
  p_from: from,
  p_to: to,
  p_zone: zoneOf(venue),
})

export const figuresKey = (name: string, venue: Venue, { from, to }: Days) => [
  'epos-figures',
  name,
  venue.workspace_id,
  venue.id,
  from,
  to,
]

/** What sold best on some days, by number. */
export const bestSellersQuery = (venue: Venue, days: Days, count = 5) =>
  queryOptions({
    queryKey: [...figuresKey('best sellers', venue, days), count],
    queryFn: async () =>
      (await backendClient.rpc('list_best_sellers', { ...daysOf(venue, days), p_count: count }).throwOnError()).data,
  })
