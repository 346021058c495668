import { useQuery } from '@tanstack/react-query'
import { type ComponentProps, type ReactNode, Suspense } from 'react'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { readWaitingFile } from '~/modules/documents/services/waitingFile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import { recentRecords } from '~/packages/core/workspace/recentRecords'
import { DocumentError } from './DocumentError'
import { OpenedDocument } from './OpenedDocument'
import { readDocument } from './storedDocument'

const ImportedDocument = lazyWithRetry(() =>
  import('~/modules/documents/import/ImportedDocument').then((file) => file.ImportedDocument),
)

const BeginFromTextTemplate = lazyWithRetry(() =>
  import('~/modules/documents/templates/BeginFromTextTemplate').then((file) => file.BeginFromTextTemplate),
)
const EditedTextTemplate = lazyWithRetry(() =>
  import('~/modules/documents/templates/EditedTextTemplate').then((file) => file.EditedTextTemplate),
)
const EditedBusinessTemplate = lazyWithRetry(() =>
  import('~/modules/documents/templates/EditedBusinessTemplate').then((file) => file.EditedBusinessTemplate),
)
const TextTemplateGallery = lazyPart(() =>
  import('~/modules/documents/templates/TextTemplateGallery').then((file) => file.TextTemplateGallery),
)

/** What the address opens beside documents: templates, and a document that begins with one. */
function templateScreen(search: URLSearchParams): ReactNode {
  const [from, template, business] = [search.get('from'), search.get('template'), search.get('business')]
  if (from) return <BeginFromTextTemplate key={from} templateId={from} />
  if (template) return <EditedTextTemplate key={template} id={template} />
  return business && <EditedBusinessTemplate key={business} id={business} />
}

/** The editor for documents: with the one that the address names, with an empty one, or with the last one where it asks for none. */
export function DocumentRoute() {
  const [search, setSearch] = useSearchParams()
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('editor')
  const last = search.size === 0 && recentRecords(workspaceId).find(({ kind }) => kind === 'document')
  if (last) return <Navigate to={`?id=${last.id}`} replace />
  if (!hasTexts) return null
  // Guests open what was shared with them, and have no place for anything new.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  if (search.get('mode') === 'import')
    return (
      <Suspense>
        <ImportedDocument />
      </Suspense>
    )
  const templated = templateScreen(search)
  if (templated)
    return (
      <ErrorBoundary tag="DocumentEditor" fallback={(failure) => <DocumentError failure={failure} />}>
        <Suspense>{templated}</Suspense>
      </ErrorBoundary>
    )
  const closeGallery = () =>
    setSearch(
      (before) => {
        const after = new URLSearchParams(before)
        after.delete('templates')
        after.delete('opened')
        if (after.size === 0) after.set('mode', 'blank')
        return after
      },
      { replace: true },
    )
  return (
    <>
      <ErrorBoundary key={id} tag="DocumentEditor" fallback={(failure) => <DocumentError failure={failure} />}>
        <DocumentScreen id={id} isBegun={isBegun} />
      </ErrorBoundary>
      {search.get('templates') === '1' && (
        <Suspense>
          <TextTemplateGallery documentId={isBegun ? undefined : id} onClose={closeGallery} />
        </Suspense>
      )}
    </>
  )
}

function DocumentScreen({ id, isBegun }: { id: string; isBegun: boolean }) {
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const begin = () => ({
    project: projectWithoutRow('document', id, workspaceId, t('document.untitled', 'Untitled document')),
    body: { content: '' },
    isNew: true,
  })
  return (
    <OpenProject
      id={id}
      kind="document"
      read={readDocument}
      Opened={OpenedText}
      begun={isBegun ? begin : undefined}
      unreadable={t(
        'document.unreadable',
        'Its text could not be read. It is still stored, and nothing in it was changed.',
      )}
    />
  )
}

type Opened = ComponentProps<typeof OpenedDocument>

/** A document, or the Word file that becomes one. */
function OpenedText(opened: Opened) {
  const { importedFile: file, project } = opened.stored
  if (!file) return <OpenedDocument {...opened} />
  if (opened.isReadOnly) return <WaitingText {...opened} file={file} />
  return (
    <Suspense>
      <ImportedDocument kept={{ project, file, onRead: opened.onReload }} />
    </Suspense>
  )
}

/** The words of a Word file for somebody who may only read: nothing of them is stored. */
function WaitingText({ file, ...opened }: Opened & { file: string }) {
  const { data, error } = useQuery({
    queryKey: ['waiting-word-file', file],
    queryFn: () => readWaitingFile(file),
    staleTime: 'static',
    gcTime: 0,
  })
  const { stored } = opened
  if (error) throw error
  if (!data) return <OpeningEditor known={stored.project} />
  const body = { content: data.html, page_settings: data.settings }
  return <OpenedDocument {...opened} stored={{ ...stored, body }} />
}
