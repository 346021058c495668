/*
 * Reads the blocks of one wiki page, turns them into a single Markdown text and shows it with a
 * link to the page. Database blocks are swapped for their tables while the query runs, so that
 * markdownOf works on finished contents and need not wait. The blocks arrive as a flat list, and
 * their parent ids give the nesting.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { QueryView } from '~/shared/ui/QueryView'
import { TextLink } from '~/shared/ui/TextLink'

/** What a block holds; a database as the table that its page shows. */
async function readContent(content: Json): Promise<unknown> {
  const id = jsonText(jsonObject(content).database_id)
  if (!id) return content
  // Loaded on demand, so a page without a database block does not ask for this module.
  const { databaseAsTable } = await import('~/modules/knowledge/databases/databaseAsTable')
  return databaseAsTable(id)
}

const pageTextQuery = (id: string) =>
  queryOptions({
    queryKey: ['pages', 'text', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('pages')
        .select('blocks(id, parent_block_id, block_type, content, sort_order, created_at)')
        .eq('id', id)
        .is('deleted_at', null)
        .abortSignal(signal)
        .throwOnError()
      // No row is an answer and not an error: null leads to the notice below that the page is gone
      // or closed. An error of the query itself is thrown before this.
      const [page] = data
      if (!page) return null
      return Promise.all(page.blocks.map(async (block) => ({ ...block, content: await readContent(block.content) })))
    },
  })
type Block = {
  id: string
  parent_block_id: string | null
  block_type: string
  content: unknown
  sort_order: number | null
  created_at: string
}

/**
 * A type without an entry is written as a plain paragraph. Numbered items can all get '1. ', since
 * Markdown counts on by itself.
 */
const marks: Record<string, string> = {
  heading1: '# ',
  heading2: '## ',
  heading3: '### ',
  bullet_list: '- ',
  numbered_list: '1. ',
  checklist: '- ',
  quote: '> ',
}

/** The words of a page from top to bottom, as Markdown. What lies below an item of a list stands within it. */
function markdownOf(blocks: Block[], parent: string | null = null, indent = ''): string {
  // Starts with the blocks that have no parent and calls itself for what lies below each. A
  // missing place counts as 0, and equal places are settled by the time of creation.
  const own = blocks
    .filter(({ parent_block_id }) => parent_block_id === parent)
    .toSorted((a, b) => (a.sort_order ?? 0) - (b.sort_order ?? 0) || a.created_at.localeCompare(b.created_at))
  return own
    .map(({ id, block_type, content }) => {
      const mark = marks[block_type] ?? ''
      // The cells of a table.
      const words = extractBlocksText([{ block_type, content }]).replaceAll('\t', ' · ')
      const isItem = /^(-|1\.) $/.test(mark)
      // Three spaces are the width of '1. ', and Markdown needs that much to keep what follows
      // inside the item. Other blocks pass their own indent on unchanged.
      const below = markdownOf(blocks, id, isItem ? `${indent}   ` : indent)
      // All but items end in a line break, which together with the one from join leaves a blank
      // line, so that two paragraphs do not run into one. An empty block adds no line of its own,
      // but what lies below it still shows.
      return [words && `${indent}${mark}${words}${isItem ? '' : '\n'}`, below].filter(Boolean).join('\n')
    })
    .filter(Boolean)
    .join('\n')
}

/** What stands on a page of the wiki, to be read elsewhere. Pictures and tables are found on the page itself. */
export function PageText({ id }: { id: string }) {
  const { t } = useTranslation('kb')
  return (
    <QueryView query={useQuery(pageTextQuery(id))} size="panel">
      {(blocks) =>
        blocks ? (
          <>
            <MarkdownText text={markdownOf(blocks)} />
            <p className="mt-4 text-sm">
              <TextLink to={`/knowledge/${id}`} target="_blank">
                {t('pageText.open', 'Open the page in the wiki')}
              </TextLink>
            </p>
          </>
        ) : (
          <p className="text-muted-foreground">{t('pageText.closed', 'This page is gone, or not open to you')}</p>
        )
      }
    </QueryView>
  )
}
