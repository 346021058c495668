/*
 * Shows the text stored for a document in place of its real layout. The passages come from the
 * database in their order and are cut into lines, which are drawn as table rows or as paragraphs.
 * The caller's children take over when there is no line to show, so they serve as the last resort.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, ExternalLink } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

type Props = {
  /** Of its entry in the knowledge base. */
  documentId: string
  isTable: boolean
  /** Shows the file itself, as far as the browser can. */
  onOpen: () => void
  onDownload: () => void
  /** Where nothing was read. */
  children: ReactNode
}

/** What was read from a file that nobody can draw here: its rows or its paragraphs, without their looks. */
export function DocumentText({ documentId, isTable, onOpen, onDownload, children }: Props) {
  // A failed read also ends in the children: the query is then no longer pending, and its data
  // falls back to an empty list.
  const { t } = useTranslation('kb')
  const { data: lines = [], isPending } = useQuery({
    queryKey: ['kb-text', documentId],
    // The signal ends the request when the query is cancelled. At most 200 passages are read, and
    // one passage may hold many lines: in a table, "a\tb\nc\td" becomes two rows with two cells
    // each.
    queryFn: async ({ signal }) => {
      const passages = backendClient.from('kb_passages').select('body').eq('document_id', documentId).order('place')
      const { data } = await passages.limit(200).abortSignal(signal).throwOnError()
      return data.flatMap(({ body }) => body.split('\n'))
    },
    staleTime: 30_000,
  })
  // Nothing is drawn while the answer is open; otherwise the children would flash up before the
  // text arrives.
  if (isPending) return null
  if (lines.length === 0) return children
  return (
    <div data-fills className="size-full overflow-auto bg-card">
      <div className="sticky start-0 top-0 flex items-center gap-2 border-b bg-card py-1.5 ps-4 pe-2 text-sm text-muted-foreground md:ps-5">
        <span className="min-w-0 flex-1">{t('textOnly', 'Only the text is shown here')}</span>
        <IconButton size="sm" icon={ExternalLink} label={t('openInNewTab', 'Open in New Tab')} onClick={onOpen} />
        <Button size="sm" variant="ghost" icon={Download} onClick={onDownload}>
          {t('download', 'Download')}
        </Button>
      </div>
      {isTable ? (
        <table className="min-w-full text-sm">
          <tbody>
            {lines.map((line, index) => (
              <tr key={index} className="first:font-medium hover:bg-hover">
                {line.split('\t').map((cell, place) => (
                  <td key={place} className="h-8 max-w-80 truncate border-b px-3 whitespace-nowrap first:ps-5">
                    {cell}
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      ) : (
        <div className="mx-auto grid max-w-read gap-3 px-6 py-8 text-base">
          {lines.map((line, index) => (
            <p key={index} className="wrap-anywhere">
              {line}
            </p>
          ))}
        </div>
      )}
    </div>
  )
}
