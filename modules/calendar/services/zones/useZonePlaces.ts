import { useQuery } from '@tanstack/react-query'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { cityOfZone } from '~/packages/core/calendar/timeZoneCities'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { guestPlacesQuery } from '~/modules/calendar/services/guestsData'
import { firstNameIn } from '~/packages/core/people/spokenName'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { ZonePlace } from './zonePlan'

export type AddedCity = { city: string; zone: string }

/** Where the people asked are on a day, those by one clock together, and one's own place first. */
export function useZonePlaces(members: string[], day: string, added: AddedCity[]): ZonePlace[] {
  const { t } = useTranslation('comms')
  const userId = useUserId()
  const people = useWorkspacePeople()
  const { data: places } = useQuery(guestPlacesQuery([userId, ...members], day))
  const own = browserZone()
  const found: ZonePlace[] = [
    { zone: own, city: cityOfZone(own), names: [t('calendar.zones.youLabel', 'You')], isOwn: true },
  ]
  for (const id of members) {
    const { city, zone = own } = places?.get(id) ?? {}
    const name = firstNameIn(people.find((person) => person.id === id)?.name ?? '')
    if (!name) continue
    const same = found.find((place) => place.zone === zone)
    if (same) same.names.push(name)
    else found.push({ zone, city: city ?? cityOfZone(zone), names: [name] })
  }
  return [...found, ...added.map(({ city, zone }) => ({ zone, city, names: [], isAdded: true }))]
}
