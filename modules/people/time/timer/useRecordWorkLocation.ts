import { useEffect } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { tabText } from '~/packages/db/textStore'
import { useAttendanceSettings } from '~/modules/people/services/useAttendanceSettings'

/** Has the server note where somebody works from while their timer runs, once in each tab, where the workspace wants to know. */
export function useRecordWorkLocation(isRunning: boolean): void {
  const workspaceId = useWorkspaceId()
  const { config } = useAttendanceSettings()
  const isOn = isRunning && config.team_location_enabled && workspaceId !== ''
  useEffect(() => {
    const key = `work_loc_recorded_${workspaceId}`
    if (!isOn || tabText.get(key)) return
    tabText.set(key, String(Date.now()))
    // Nobody waits for it, and nobody can do anything about a failure.
    callFunction('record-work-location', {}).catch(() => undefined)
  }, [isOn, workspaceId])
}
