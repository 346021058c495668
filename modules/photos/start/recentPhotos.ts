import { queryOptions } from '@tanstack/react-query'
import { readOffline } from '~/packages/core/offline/offlineDatabase'
import { currentOrigin } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'

type RecentPhoto = { id: string; name: string; thumbnail_url: string | null }

const nameIn = (row: unknown) =>
  typeof row === 'object' && row !== null && 'name' in row && typeof row.name === 'string' ? row.name : ''

/** Begun in this browser, whose page was closed before anything was stored. */
async function keptPhotos(workspaceId: string): Promise<RecentPhoto[]> {
  const { userId } = currentOrigin()
  const documents = await readOffline('documents').catch(() => [])
  return documents
    .filter((one) => one.editorType === 'photo' && one.basedOn === null)
    .filter((one) => one.userId === userId && one.tenantId === workspaceId)
    .toSorted((one, other) => other.updatedAt - one.updatedAt)
    .map(({ id, row }) => ({ id: id.replace(`${userId}/`, ''), name: nameIn(row), thumbnail_url: null }))
}

/** Photos that anybody worked on last. */
export const recentPhotosQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['projects', workspaceId, 'recent-photos'],
    queryFn: async ({ signal }): Promise<RecentPhoto[]> => {
      const kept = await keptPhotos(workspaceId)
      const { data } = await backendClient
        .from('workspace_photo_projects')
        .select('id, name, thumbnail_url')
        .eq('workspace_id', workspaceId)
        .is('trashed_at', null)
        .order('updated_at', { ascending: false })
        .limit(8)
        .abortSignal(signal)
        .throwOnError()
      return [...kept.filter(({ id }) => data.every((stored) => stored.id !== id)), ...data]
    },
    enabled: workspaceId !== '',
  })
