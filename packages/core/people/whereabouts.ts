import { knownZone } from '~/packages/core/calendar/zonedTime'
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** Some days that a person spends elsewhere, first and last included. */
export type TemporaryLocation = {
  id: string
  label: string | null
  city: string | null
  country: string | null
  timezone: string | null
  start_date: string
  end_date: string
}

export const temporaryLocationsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['temporary-locations', userId],
    queryFn: async ({ signal }): Promise<TemporaryLocation[]> => {
      const { data } = await backendClient
        .from('profile_temporary_locations')
        .select('id, label, city, country, timezone, start_date, end_date')
        .eq('user_id', userId)
        .order('start_date')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

/** The calendar day in a time zone; that of this browser without one, or with one that it does not know. */
function dayIn(timeZone: string | null, now: Date): string {
  const parts = { year: 'numeric', month: '2-digit', day: '2-digit' } as const
  return new Intl.DateTimeFormat('en-CA', { ...parts, timeZone: knownZone(timeZone) }).format(now)
}

/** Whether the days are over, as it is counted there. */
export const isOver = ({ end_date, timezone }: TemporaryLocation, now: Date): boolean => dayIn(timezone, now) > end_date

/** Where somebody is now, of the places that they have named: the one where they arrived first. */
export function currentLocation(places: TemporaryLocation[], now: Date): TemporaryLocation | undefined {
  return places
    .toSorted((a, b) => a.start_date.localeCompare(b.start_date))
    .find((place) => place.start_date <= dayIn(place.timezone, now) && !isOver(place, now))
}
