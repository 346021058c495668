import { siteAt } from '~/modules/people/services/coordinates'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow } from '~/shared/records/changeRow'

const whereAmI = () =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(resolve, reject, { timeout: 30_000, maximumAge: 60_000 })
  })

/** Keeps at which site the timer began, or that it was elsewhere. The position stays in the browser, and nobody has to tell it. */
export async function noteSite(workspaceId: string, timerId: string): Promise<void> {
  const { data: sites } = await backendClient
    .from('plotvex_sites')
    .select('id, coordinates, geofence_radius_meters')
    .eq('workspace_id', workspaceId)
    .not('coordinates', 'is', null)
    .throwOnError()
  if (sites.length === 0) return
  const { coords } = await whereAmI()
  const place = { lat: coords.latitude, lng: coords.longitude }
  const site = siteAt(place, sites)
  // A computer without GPS may know the town alone: nobody is elsewhere who may well be there.
  if (!site && siteAt(place, sites, coords.accuracy)) return
  await changeRow('time_entries', timerId, { site_id: site?.id ?? null, is_elsewhere: !site })
}
