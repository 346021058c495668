import { writeBlocks } from '~/modules/knowledge/wiki/pagesData'
import { idsInOrder, placeOf } from './blockTree'
import type { BlockChange, OpenPage } from './openPage'

/** Stores all that is on screen as the text of another page, which is still empty. */
export async function copyToPage({ tree }: OpenPage, pageId: string): Promise<void> {
  const ids = idsInOrder(tree)
  const copies = new Map<string | null, string>(ids.map((id) => [id, crypto.randomUUID()]))
  const changes = ids.flatMap((id): BlockChange[] => {
    const [block, copy] = [tree.blocks.get(id), copies.get(id)]
    if (!block || !copy) return []
    const place = {
      parent_block_id: copies.get(block.parent_block_id) ?? null,
      after: copies.get(placeOf(tree, id).afterId) ?? null,
    }
    return [{ ...block, ...place, id: copy, is_moved: true, version: 0 }]
  })
  await writeBlocks(pageId, changes, crypto.randomUUID())
}
