import { useEffect } from 'react'
import { siteAt } from '~/modules/people/services/coordinates'
import { useAttendanceSettings } from '~/modules/people/services/useAttendanceSettings'
import type { Timer } from '~/modules/people/time/timeData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { tabText } from '~/packages/db/textStore'
import { changeRow } from '~/shared/records/changeRow'

const whereAmI = () =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(resolve, reject, { timeout: 30_000, maximumAge: 60_000 })
  })

/** Keeps at which site the timer began, or that it was elsewhere. The position stays in the browser, and nobody has to tell it. */
async function noteSite(workspaceId: string, timerId: string): Promise<void> {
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

const justBegun = 5 * 60_000

/** Once for each timer, in the browser that has started it, where the workspace records from where people work. */
export function useNoteSite(timer: Timer | undefined): void {
  const workspaceId = useWorkspaceId()
  const { config } = useAttendanceSettings()
  const id = config.team_location_enabled ? timer?.id : undefined
  const began = timer?.start_time
  useEffect(() => {
    const key = `site of timer ${id}`
    if (!id || !began || !workspaceId || tabText.get(key) || Date.now() - Date.parse(began) > justBegun) return
    // Another tab, or a computer that was left on at home, sees the timer, too.
    if (document.hidden) return
    tabText.set(key, 'asked')
    // Who would rather not say works all the same.
    noteSite(workspaceId, id).catch(() => undefined)
  }, [id, began, workspaceId])
}
