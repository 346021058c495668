import { queryOptions } from '@tanstack/react-query'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import type { Block } from './normalizeElementGroupOrigin'

export type SavedBlock = Block & { id: string; name: string; tags: string[] }
type NewBlock = SavedBlock & { thumbnail_url?: string }

/** Blocks are written by the editor alone, as plain records. */
const elementsOf = (stored: Json): CanvasElement[] => JSON.parse(JSON.stringify(Array.isArray(stored) ? stored : []))

export function savedBlocksQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['saved-blocks', workspaceId],
    queryFn: async ({ signal }): Promise<SavedBlock[]> => {
      const { data } = await backendClient
        .from('saved_banners')
        .select('id, name, content_json, width, height, tags')
        .eq('workspace_id', workspaceId)
        // Those of websites and mails are markup.
        .is('content_json->>kind', null)
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return withFreshMedia(
        data.map(({ content_json, ...block }) => ({ ...block, elements: elementsOf(content_json) })),
      )
    },
  })
}

/** Repeated with the same id it stores nothing twice. */
export async function saveBanner(workspaceId: string, { elements, ...block }: NewBlock): Promise<void> {
  const content_json: Json = JSON.parse(JSON.stringify(elements))
  const row = { ...block, content_json, workspace_id: workspaceId }
  await backendClient.from('saved_banners').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

export const deleteSavedBlock = (id: string): Promise<void> => deleteRow('saved_banners', id)
