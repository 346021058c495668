import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { deleteRow } from '~/shared/records/changeRow'
import type { PageEditor } from '~/shared/builder/pageEditor'

export type SavedPageBlock = { id: string; name: string; html_content: string; css_content: string }

export const savedPageBlocksKey = 'saved-page-blocks'

/** What somebody kept from pages of the same kind. */
export function savedPageBlocksQuery({ workspaceId, kind }: Pick<PageEditor, 'workspaceId' | 'kind'>) {
  return queryOptions({
    queryKey: [savedPageBlocksKey, workspaceId, kind],
    queryFn: async ({ signal }): Promise<SavedPageBlock[]> => {
      const { data } = await backendClient
        .from('saved_banners')
        .select('id, name, content_json')
        .eq('workspace_id', workspaceId)
        .eq('content_json->>kind', kind)
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, name, content_json }) => {
        const { html, css } = jsonObject(content_json)
        return { id, name, html_content: jsonText(html), css_content: jsonText(css) }
      })
    },
  })
}

/** Repeated with the same id it stores nothing twice. */
export async function savePageBlock(
  { workspaceId, kind }: Pick<PageEditor, 'workspaceId' | 'kind'>,
  { id, name, html_content: html, css_content: css }: SavedPageBlock,
): Promise<void> {
  const row = { id, name, workspace_id: workspaceId, width: 1280, height: 400, content_json: { kind, html, css } }
  await backendClient.from('saved_banners').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

export const deletePageBlock = (id: string): Promise<void> => deleteRow('saved_banners', id)
