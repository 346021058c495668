import { queryOptions } from '@tanstack/react-query'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import type { Block } from './normalizeElementGroupOrigin'

/** By what a block is found. What lies in it comes once it is seen. */
export type NamedBlock = { id: string; name: string; tags: string[] }
export type SavedBlock = Block & NamedBlock
type NewBlock = SavedBlock & { thumbnail_url?: string }

/** Blocks are written by the editor alone, as plain records. */
export const storedElements = (stored: Json): CanvasElement[] =>
  JSON.parse(JSON.stringify(Array.isArray(stored) ? stored : []))

/** All blocks that colleagues saved, the newest first. */
export function savedBlocksQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['saved-blocks', workspaceId],
    queryFn: async ({ signal }): Promise<NamedBlock[]> => {
      const { data } = await backendClient
        .from('saved_banners')
        .select('id, name, tags')
        .eq('workspace_id', workspaceId)
        // Those of websites and mails are markup.
        .is('content_json->>kind', null)
        .order('created_at', { ascending: false })
        .limit(1000)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

/** Some of them with what lies in them, in the same order. */
export function blockContentsQuery(ids: string[]) {
  return queryOptions({
    queryKey: ['saved-block-contents', ...ids],
    // A block is saved once and never changed.
    staleTime: 5 * 60_000,
    queryFn: async ({ signal }): Promise<SavedBlock[]> => {
      const { data } = await backendClient
        .from('saved_banners')
        .select('id, name, content_json, width, height, tags')
        .in('id', ids)
        .abortSignal(signal)
        .throwOnError()
      const blocks = data.map(({ content_json, ...block }) => ({ ...block, elements: storedElements(content_json) }))
      return withFreshMedia(blocks.toSorted((one, other) => ids.indexOf(one.id) - ids.indexOf(other.id)))
    },
  })
}

/** Whether a block is meant by these words: by its name, or by one of its tags. */
export function isBlockMeant({ name, tags }: NamedBlock, words: string): boolean {
  const wanted = words.trim().toLowerCase()
  return [name, ...tags].some((own) => own.toLowerCase().includes(wanted))
}

/** Repeated with the same id it stores nothing twice. */
export async function saveBanner(workspaceId: string, { elements, ...block }: NewBlock): Promise<void> {
  const content_json: Json = JSON.parse(JSON.stringify(elements))
  const row = { ...block, content_json, workspace_id: workspaceId }
  await backendClient.from('saved_banners').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

export const deleteSavedBlock = (id: string): Promise<void> => deleteRow('saved_banners', id)
