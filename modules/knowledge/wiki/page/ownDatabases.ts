import type { NewBlock } from './blockCommands'
import type { Content } from './blocks'

/** What a copied block holds. The rows of a database belong to one place, with the rights of its page, and are copied with it. */
export async function copiedContent(content: Content, pageId: string): Promise<Content> {
  if (!content.database_id) return content
  const { copyDatabase } = await import('~/modules/knowledge/databases/databasesData')
  return { ...content, database_id: await copyDatabase(content.database_id, pageId) }
}

const hasDatabase = ({ content, below = [] }: NewBlock): boolean =>
  content.database_id !== undefined || below.some(hasDatabase)

/** Copied blocks, each with databases of its own. */
export async function withOwnDatabases(blocks: NewBlock[], pageId: string): Promise<NewBlock[]> {
  if (!blocks.some(hasDatabase)) return blocks
  return Promise.all(
    blocks.map(async ({ content, below, ...block }) => ({
      ...block,
      content: await copiedContent(content, pageId),
      ...(below && { below: await withOwnDatabases(below, pageId) }),
    })),
  )
}
