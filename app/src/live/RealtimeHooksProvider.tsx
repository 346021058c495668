import { useNativeResumeRefresh } from '~/packages/core/identity/useNativeResumeRefresh'
import { useRealtimeHealth } from '~/shared/live/useRealtimeHealth'
import { useWorkspaceRealtimeHub } from '~/shared/live/useWorkspaceRealtimeHub'

/** Keeps what is on screen as current as the database. */
export function RealtimeHooksProvider() {
  useNativeResumeRefresh()
  useRealtimeHealth()
  useWorkspaceRealtimeHub()
  return null
}
