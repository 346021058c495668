import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { QueryView } from '~/shared/ui/QueryView'

const pageTextQuery = (id: string) =>
  backendQuery(['pages', 'text', id], () =>
    backendClient
      .from('pages')
      .select('id, blocks(id, parent_block_id, block_type, content, sort_order, created_at)')
      .eq('id', id)
      .is('deleted_at', null),
  )
type Block = AnswerOf<typeof pageTextQuery>[number]['blocks'][number]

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
  const own = blocks
    .filter(({ parent_block_id }) => parent_block_id === parent)
    .toSorted((a, b) => (a.sort_order ?? 0) - (b.sort_order ?? 0) || a.created_at.localeCompare(b.created_at))
  return own
    .map(({ id, block_type, content }) => {
      const mark = marks[block_type] ?? ''
      // The cells of a table.
      const words = extractBlocksText([{ block_type, content }]).replaceAll('\t', ' · ')
      const isItem = /^(-|1\.) $/.test(mark)
      const below = markdownOf(blocks, id, isItem ? `${indent}   ` : indent)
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
      {([page]) =>
        page ? (
          <>
            <MarkdownText text={markdownOf(page.blocks)} />
            <p className="mt-4 text-sm">
              <Link to={`/knowledge/${id}`} target="_blank" className="text-primary-text hover:underline">
                {t('pageText.open', 'Open the page in the wiki')}
              </Link>
            </p>
          </>
        ) : (
          <p className="text-muted-foreground">{t('pageText.closed', 'This page is gone, or not open to you')}</p>
        )
      }
    </QueryView>
  )
}
