import { copyPicture } from '~/modules/knowledge/wiki/editing/pictures'
import type { NewBlock } from './blockCommands'
import type { Content } from './blocks'
import type { OpenPage } from './openPage'

/**
 * What a copied block holds. The rows of a database belong to one place, with the rights of its page, and are copied with
 * it. So is a picture of another page: whoever does not open that one would not see it, and it would go with that page.
 */
export async function copiedContent(content: Content, pageId: string, isCut = false): Promise<Content> {
  const { path } = content
  if (path && !path.includes(`/${pageId}/`)) {
    // Where the other page is closed by now, at least the words come along.
    return { ...content, path: await copyPicture(path, pageId).catch(() => path) }
  }
  if (!content.database_id) return content
  const { copyDatabase } = await import('~/modules/knowledge/databases/databasesData')
  return { ...content, database_id: await copyDatabase(content.database_id, pageId, isCut) }
}

const hasParts = ({ content, below = [] }: NewBlock): boolean =>
  content.database_id !== undefined || content.path !== undefined || below.some(hasParts)

/** Copied blocks for a page, each with a database or picture of its own. A database that was cut out comes back as it was. */
export async function withOwnParts(
  blocks: NewBlock[],
  editor: { page: Pick<OpenPage, 'tree'>; pageId: string },
): Promise<NewBlock[]> {
  if (!blocks.some(hasParts)) return blocks
  const shown = new Set(Array.from(editor.page.tree.blocks.values(), ({ content }) => content.database_id))
  return Promise.all(
    blocks.map(async ({ content, below, ...block }) => ({
      ...block,
      content: await copiedContent(content, editor.pageId, !shown.has(content.database_id)),
      ...(below && { below: await withOwnParts(below, editor) }),
    })),
  )
}
