import { queryOptions } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

export type TrashItem = {
  id: string
  entity_type: 'asset' | 'folder'
  name: string
  deleted_at: string
  /** What is known of a file besides. */
  type?: string
  state?: string
  folderId?: string
  thumbKey?: string
  color: string | null
}

const most = 200

/** What lies in the bin, the newest first. */
export const trashQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['unified-trash', workspaceId],
    queryFn: async ({ signal }): Promise<TrashItem[]> => {
      const { data } = await backendClient
        .rpc('get_unified_trash', { p_workspace_id: workspaceId, p_limit: most })
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, entity_type, name, deleted_at, metadata }) => {
        const known = jsonObject(metadata)
        const text = (value: unknown) => (typeof value === 'string' ? value : undefined)
        return {
          id,
          entity_type: entity_type === 'folder' ? 'folder' : 'asset',
          name: name.trim() || 'Untitled',
          deleted_at,
          type: text(known.type),
          state: text(known.state),
          folderId: text(known.folder_id),
          thumbKey: text(known.thumbKey),
          color: text(known.color) ?? null,
        }
      })
    },
    enabled: workspaceId !== '',
  })

/** Brings something back. A file whose folder is gone comes to the top. */
export async function restoreItem(item: TrashItem, livingFolders: string[]): Promise<void> {
  const { id, entity_type, state = 'active', folderId } = item
  const { data } =
    entity_type === 'folder'
      ? await backendClient.from('folders').update({ deleted_at: null }).eq('id', id).select('id').throwOnError()
      : await backendClient
          .from('assets')
          .update({ state, folder_id: folderId && livingFolders.includes(folderId) ? folderId : null })
          .eq('id', id)
          .select('id')
          .throwOnError()
  if (data.length === 0) throw new Error('You may not change this')
}

export const eraseItem = ({ id, entity_type }: TrashItem): Promise<void> =>
  deleteRow(entity_type === 'folder' ? 'folders' : 'assets', id)
