import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { backendClient } from '~/packages/db/backendClient'

/** What stands on some pages of the knowledge base, as far as the reader may open them and an AI may know them. */
export async function pageWords(workspaceId: string, ids: string[]): Promise<string> {
  if (ids.length === 0) return ''
  const { data } = await backendClient
    .rpc('pages_for_ai', { p_workspace_id: workspaceId }, { get: true })
    .select('id, title, blocks(block_type, content, sort_order)')
    .in('id', ids)
    .order('sort_order', { referencedTable: 'blocks' })
    .throwOnError()
  return data.map(({ title, blocks }) => `${title ?? ''}\n${extractBlocksText(blocks)}`).join('\n\n')
}
