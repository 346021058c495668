import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'

const defaults = {
  /** Where people work from is noted, as far as their connection tells it. */
  team_location_enabled: false,
  /** Timers without any activity in the product are shown to managers as a question. */
  activity_check_enabled: true,
}
export type AttendanceSettings = typeof defaults

/** What the workspace notes while people record their hours. */
export function useAttendanceSettings() {
  const { settings, save } = useWorkspaceSettings('attendance_tracking')
  const config = { ...defaults, ...(settings as Partial<AttendanceSettings>) }
  /** Whether it was saved. */
  const update = (patch: Partial<AttendanceSettings>): Promise<boolean> =>
    save.mutateAsync(patch).then(
      () => true,
      () => false,
    )
  return { config, update, isSaving: save.isPending }
}
