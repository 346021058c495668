import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { docsProjectService } from '~/shared/editor/projects/docsProjectService'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useSettled } from '~/shared/ui/useSettled'

const most = 100

/** The documents that this person can open, the newest first. */
export function MyDocumentsDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const [typed, setTyped] = useState('')
  const search = useSettled(typed.trim(), 200)
  const query = useQuery({
    queryKey: ['my-documents', workspaceId, search],
    queryFn: () => docsProjectService.list(search),
    placeholderData: keepPreviousData,
  })
  return (
    <Dialog title={t('documents.open', 'Open a document')} onClose={onClose}>
      <SearchField label={t('documents.search', 'Search documents')} value={typed} onChange={setTyped} />
      <div className="mt-3 h-96 overflow-y-auto">
        <QueryView
          query={query}
          errorTitle={t('documents.failed', 'The documents could not be loaded')}
          skeleton={<Skeleton rows={6} />}
        >
          {(documents) => {
            if (documents.length === 0)
              return <EmptyState size="panel" icon={FileText} title={t('documents.none', 'No documents match')} />
            return (
              <>
                <ul>
                  {documents.slice(0, most).map(({ id, name, thumbnail_url, updated_at }) => (
                    <li key={id}>
                      <Link
                        to={`/create/document-editor?id=${id}`}
                        onClick={onClose}
                        className="ring-inset-focus flex h-14 items-center gap-3 rounded-md px-2 hover:bg-hover"
                      >
                        <span className="flex h-10 w-8 shrink-0 items-center justify-center overflow-hidden rounded-xs border bg-white">
                          {thumbnail_url ? (
                            <img
                              src={resolveMediaSrc(thumbnail_url)}
                              alt=""
                              className="size-full object-cover object-top"
                            />
                          ) : (
                            <FileText size={14} className="text-[#535a6a]" aria-hidden />
                          )}
                        </span>
                        <span className="min-w-0 flex-1 truncate text-sm font-medium">{name}</span>
                        <span className="text-xs text-muted-foreground">
                          <Day value={updated_at} />
                        </span>
                      </Link>
                    </li>
                  ))}
                </ul>
                {documents.length > most && (
                  <p className="px-2 py-3 text-sm text-muted-foreground">
                    {t('documents.newest', 'These are the newest ones. Search to find the others.')}
                  </p>
                )}
              </>
            )
          }}
        </QueryView>
      </div>
    </Dialog>
  )
}
