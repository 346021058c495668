import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** Photos that anybody worked on last. */
export const recentPhotosQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['projects', workspaceId, 'recent-photos'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_photo_projects')
        .select('id, name, thumbnail_url')
        .eq('workspace_id', workspaceId)
        .is('trashed_at', null)
        .order('updated_at', { ascending: false })
        .limit(8)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
