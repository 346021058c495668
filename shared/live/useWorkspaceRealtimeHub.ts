import { useEffect } from 'react'
import { useRealtimeReady } from '~/packages/core/identity/useRealtimeReady'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useFeatures } from '~/shared/nav/featureContext'
import { useTableRefresh } from './useTableRefresh'
import { watchRows } from './watchRows'

/** Within so many milliseconds all open pages ask for what the platform has changed: not all at once. */
const spread = 5000

/** Refreshes lists on screen when colleagues change their rows. What is being typed or chosen stays as it is. */
export function useWorkspaceRealtimeHub() {
  const refresh = useTableRefresh()
  const { live } = useFeatures()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const isReady = useRealtimeReady()
  useEffect(() => {
    // Whoever runs the platform may have no workspace.
    const place = workspaceId || userId
    if (!isReady || !place || live.length === 0) return
    // Several features may show the rows of one table.
    const filters = new Map(
      live
        .filter(({ isPersonal, isOfPlatform }) => workspaceId || isPersonal || isOfPlatform)
        .map(({ table, isPersonal, isOfPlatform }) => [
          table,
          isOfPlatform ? undefined : isPersonal ? `user_id=eq.${userId}` : `workspace_id=eq.${workspaceId}`,
        ]),
    )
    const timers = new Set<ReturnType<typeof setTimeout>>()
    const end = watchRows(
      place,
      [...filters].map(([table, filter]) => ({ table, filter })),
      (changed) => {
        void refresh(...changed.filter((table) => filters.get(table)))
        const ofPlatform = changed.filter((table) => !filters.get(table))
        if (ofPlatform.length > 0) timers.add(setTimeout(() => void refresh(...ofPlatform), Math.random() * spread))
      },
    )
    return () => {
      for (const timer of timers) clearTimeout(timer)
      end()
    }
  }, [refresh, live, workspaceId, userId, isReady])
}
