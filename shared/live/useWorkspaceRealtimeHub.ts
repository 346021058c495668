import { useEffect } from 'react'
import { useRealtimeReady } from '~/packages/core/identity/useRealtimeReady'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useFeatures } from '~/shared/nav/featureContext'
import { useTableRefresh } from './useTableRefresh'
import { watchRows } from './watchRows'

/** Refreshes lists on screen when colleagues change their rows. What is being typed or chosen stays as it is. */
export function useWorkspaceRealtimeHub() {
  const refresh = useTableRefresh()
  const { live } = useFeatures()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const isReady = useRealtimeReady()
  useEffect(() => {
    if (!isReady || !workspaceId || live.length === 0) return
    // Several features may show the rows of one table.
    const filters = new Map(
      live.map(({ table, isPersonal }) => [
        table,
        isPersonal ? `user_id=eq.${userId}` : `workspace_id=eq.${workspaceId}`,
      ]),
    )
    return watchRows(
      workspaceId,
      [...filters].map(([table, filter]) => ({ table, filter })),
      (changed) => void refresh(...changed),
    )
  }, [refresh, live, workspaceId, userId, isReady])
}
