import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'

/** The moves that go on, as they are known when a page is opened: the browser may have been closed since they began. */
export const runningMovesQuery = (userId: string) =>
  frameQuery(
    'moves',
    ['running-moves', userId],
    () =>
      backendClient
        .from('workspace_migration_requests')
        .select('id')
        .eq('user_id', userId)
        .in('status', ['pending', 'approved', 'in_progress']),
    { staleTime: Infinity },
  )
