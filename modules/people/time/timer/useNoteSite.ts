import { useEffect } from 'react'
import { useAttendanceSettings } from '~/modules/people/services/useAttendanceSettings'
import type { Timer } from '~/modules/people/time/timeData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { tabText } from '~/packages/db/textStore'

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
    import('./noteSite').then((file) => file.noteSite(workspaceId, id)).catch(() => undefined)
  }, [id, began, workspaceId])
}
