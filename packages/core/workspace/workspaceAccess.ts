import type { QueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { changedTables } from '~/packages/db/changedTables'
import { whenRealtime } from '~/packages/db/realtime'
import { withAppChange, type AppChange, type OmnarContext } from './omnarContext'
import { keepContext } from './omnarContextData'

/** Shows a switched app in every page at once; the service's own list follows. */
export function applyAppChange(queryClient: QueryClient, workspaceId: string, change: AppChange): void {
  const queries = queryClient.getQueryCache().findAll({ queryKey: ['omnar-context'] })
  for (const { queryKey, state } of queries.filter((query) => query.queryKey[2] === workspaceId)) {
    const context = state.data as OmnarContext | undefined
    if (!context) continue
    const changed = withAppChange(context, change)
    queryClient.setQueryData(queryKey, changed)
    keepContext(changed)
  }
}

const followed = ['workspace_apps', 'workspace_nav_items', 'memberships']

/** Keeps apps, navigation and the person's own rights current while a workspace is open. Answers how to stop. */
export function subscribeWorkspaceAccess(queryClient: QueryClient, workspaceId: string, userId: string): () => void {
  const rows = { event: '*', schema: 'public', filter: `workspace_id=eq.${workspaceId}` } as const
  const refresh = () => {
    void queryClient.invalidateQueries({ queryKey: ['workspaces'] })
    void queryClient.invalidateQueries({ queryKey: ['omnar-context'] })
  }
  let untoldSince = performance.now()
  let isRefused = false
  /** What happened before the page listened, or while the connection was lost, was not told. */
  const catchUp = async () => {
    const began = untoldSince
    untoldSince = -Infinity
    if ((await changedTables(workspaceId, followed, began)).length > 0) refresh()
  }
  return whenRealtime(() => {
    const channel = backendClient
      .channel(`workspace-access-${workspaceId}`, { config: { private: true } })
      .on<{ app_id: string; enabled: boolean }>('postgres_changes', { ...rows, table: 'workspace_apps' }, (event) => {
        const isDeleted = event.eventType === 'DELETE'
        applyAppChange(queryClient, workspaceId, { ...(isDeleted ? event.old : event.new), isDeleted })
        refresh()
      })
      .on('postgres_changes', { ...rows, table: 'workspace_nav_items' }, refresh)
      .on('postgres_changes', { ...rows, table: 'memberships', filter: `user_id=eq.${userId}` }, refresh)
      .subscribe((status) => {
        // Whoever was removed sees no more changes: all that they hear is that the channel is closed to them.
        // The client goes on trying to join; the page asks once what that means.
        if (status === 'CHANNEL_ERROR' && backendClient.realtime.isConnected() && !isRefused) {
          isRefused = true
          refresh()
        }
        if (status !== 'SUBSCRIBED') return
        isRefused = false
        void catchUp()
      })
    return () => void backendClient.removeChannel(channel)
  })
}
