import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { backendClient } from '~/packages/db/backendClient'

/** What stands on some pages of the knowledge base, as far as the reader may open them. */
export async function pageWords(ids: string[]): Promise<string> {
  if (ids.length === 0) return ''
  const { data } = await backendClient
    .from('pages')
    .select('id, title, blocks(block_type, content, sort_order)')
    .in('id', ids)
    .is('deleted_at', null)
    .order('sort_order', { referencedTable: 'blocks' })
    .throwOnError()
  return data.map(({ title, blocks }) => `${title ?? ''}\n${extractBlocksText(blocks)}`).join('\n\n')
}
