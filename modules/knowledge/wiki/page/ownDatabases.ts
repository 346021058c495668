import type { NewBlock } from './blockCommands'
import type { Content } from './blocks'
import type { OpenPage } from './openPage'

/** What a copied block holds. The rows of a database belong to one place, with the rights of its page, and are copied with it. */
export async function copiedContent(content: Content, pageId: string, isCut = false): Promise<Content> {
  if (!content.database_id) return content
  const { copyDatabase } = await import('~/modules/knowledge/databases/databasesData')
  return { ...content, database_id: await copyDatabase(content.database_id, pageId, isCut) }
}

const hasDatabase = ({ content, below = [] }: NewBlock): boolean =>
  content.database_id !== undefined || below.some(hasDatabase)

/** Copied blocks for a page, each with a database of its own. One that was cut out of the page comes back as it was. */
export async function withOwnDatabases(
  blocks: NewBlock[],
  editor: { page: Pick<OpenPage, 'tree'>; pageId: string },
): Promise<NewBlock[]> {
  if (!blocks.some(hasDatabase)) return blocks
  const shown = new Set(Array.from(editor.page.tree.blocks.values(), ({ content }) => content.database_id))
  return Promise.all(
    blocks.map(async ({ content, below, ...block }) => ({
      ...block,
      content: await copiedContent(content, editor.pageId, !shown.has(content.database_id)),
      ...(below && { below: await withOwnDatabases(below, editor) }),
    })),
  )
}
