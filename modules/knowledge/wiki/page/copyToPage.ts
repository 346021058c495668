import { writeBlocks } from '~/modules/knowledge/wiki/pagesData'
import { idsInOrder, placeOf } from './blockTree'
import { copiedContent } from './ownParts'
import type { BlockChange, OpenPage } from './openPage'

/** Stores all that is on screen as the text of another page, which is still empty. */
export async function copyToPage({ tree }: OpenPage, pageId: string): Promise<void> {
  const ids = idsInOrder(tree)
  const copies = new Map<string | null, string>(ids.map((id) => [id, crypto.randomUUID()]))
  const made = ids.map(async (id): Promise<BlockChange[]> => {
    const [block, copy] = [tree.blocks.get(id), copies.get(id)]
    if (!block || !copy) return []
    const content = await copiedContent(block.content, pageId)
    const place = {
      parent_block_id: copies.get(block.parent_block_id) ?? null,
      after: copies.get(placeOf(tree, id).afterId) ?? null,
    }
    return [{ ...block, ...place, content, id: copy, is_moved: true, version: 0 }]
  })
  await writeBlocks(pageId, (await Promise.all(made)).flat(), crypto.randomUUID())
}
