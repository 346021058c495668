import { useSyncExternalStore } from 'react'
import { browserZone, dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { everyMinute } from '~/shared/ui/useToday'
import type { Venue } from './venue'

/** By whose clock the days of a venue begin: that of its place, or where nobody has said which, of whoever looks. */
export const zoneOf = ({ timezone }: Pick<Venue, 'timezone'>): string => timezone || browserZone()

/** Today's day in the venue, also on a page that stays open over midnight. */
export function useVenueToday(venue: Venue): string {
  return useSyncExternalStore(everyMinute, () => dateToZonedWallTime(new Date(), zoneOf(venue)).date)
}
