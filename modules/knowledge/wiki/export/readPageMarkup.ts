import { readPage } from '~/modules/knowledge/wiki/pagesData'
import type { StoredBlock } from '~/modules/knowledge/wiki/page/blocks'
import { pageToMarkup } from './pageMarkup'
import type { PageBlock } from './pageText'

/** The blocks below one, from top to bottom, in which a database stands as the table that its first view shows. */
async function blocksBelow(all: StoredBlock[], parentId: string | null): Promise<PageBlock[]> {
  const own = all.filter(({ parent_block_id }) => parent_block_id === parentId)
  return Promise.all(
    own
      .toSorted((a, b) => a.sort_order - b.sort_order)
      .map(async ({ id, block_type, content }) => {
        const table = content.database_id
          ? await import('~/modules/knowledge/databases/databaseAsTable').then((file) =>
              file.databaseAsTable(content.database_id ?? ''),
            )
          : undefined
        return { block_type, content: { ...content, ...table }, children: await blocksBelow(all, id) }
      }),
  )
}

type PageMarkup = { title: string; html: string; isRestricted: boolean; hasPictures: boolean }

/** A stored page as markup. Null where the person may not read it, or it is gone. */
export async function readPageMarkup(workspaceId: string, pageId: string): Promise<PageMarkup | null> {
  const page = await readPage(workspaceId, pageId)
  return (
    page && {
      title: page.title ?? '',
      html: pageToMarkup(await blocksBelow(page.blocks, null)),
      isRestricted: page.is_restricted === true,
      hasPictures: page.blocks.some(({ block_type }) => block_type === 'picture'),
    }
  )
}
