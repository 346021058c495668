/*
 * Shows one document as a panel over the end side of the page, or across its whole width. It takes
 * the document from the list it is given and queries for it when the list does not hold it. The
 * same position in the list drives the arrow buttons and the arrow keys, which hand the
 * neighbour's id to onOpen. The preview itself is loaded lazily. A document that has a page of its
 * own is not shown here but redirected to.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, ChevronDown, ChevronUp, Download, FileX, Maximize2, Minimize2, X } from 'lucide-react'
import { Suspense, useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate } from 'react-router'
import { ShownPassage } from '~/modules/knowledge/services/ShownPassage'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { fileSize } from '~/shared/files/fileSize'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { useShortcut } from '~/shared/ui/useShortcut'
import { type KnowledgeDocument, shownName } from './documents'
import { documentQuery, idOf, ownHref } from './documentsData'
import { DocumentStatus } from './DocumentStatus'
import { shownKind } from './sourceFiles'
import type { DocumentChanges } from './useDocumentChanges'

/**
 * Loaded on first render, so it has to stay inside a Suspense boundary; Shown below provides it.
 */
const DocumentPreview = lazyPart(() => import('./viewer/DocumentPreview').then((file) => file.DocumentPreview))

type Props = {
  id: string
  /** The list from which it was opened, for the arrows. */
  documents: KnowledgeDocument[]
  /**
   * Made by the parent and passed down, so downloads and status work with the same changes object
   * as the list.
   */
  changes: DocumentChanges
  menuOf: (document: KnowledgeDocument) => MenuEntry[]
  onOpen: (id: string) => void
  onClose: () => void
}

/** A document beside its list, or over the whole page. */
export function DocumentView({ id, documents, changes, menuOf, onOpen, onClose }: Props) {
  const { t, i18n } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  // This is -1 when the document is not among the given ones, for example when it lies on another
  // page of the list. documents[-1] is then undefined, which starts the query below and hides the
  // arrows.
  const at = documents.findIndex((document) => idOf(document) === id)
  const listed = documents[at]
  // Runs just for a document missing from the list; a listed one is shown at once without a
  // request.
  const found = useQuery({ ...documentQuery(workspaceId, id), enabled: !listed })
  // The listed row wins over the fetched one. A null answer becomes undefined here, so the checks
  // below need to know one kind of absence.
  const document = listed ?? found.data ?? undefined
  // On a phone the panel fills the width whatever isLarge says, and the button that changes the
  // size is left out.
  const isPhone = !useMatchMedia('(min-width: 48rem)')
  // One key serves all documents, so the chosen size stays when another document is opened.
  const [isLarge, setLarge] = usePersistedState('zorvex:kb_large', false)
  // With three documents and at = 2, step(1) looks up documents[3], finds undefined and does
  // nothing; at = 0 with step(-1) ends the same way.
  const step = (by: number) => {
    const next = documents[at + by]
    // Without the check on at, an unlisted document (-1) would step forward to index 0 and open
    // the first row.
    if (at >= 0 && next) onOpen(idOf(next))
  }
  // The keys call step even where the buttons are disabled or absent, so the bounds have to be
  // checked in step itself.
  useShortcut('ArrowDown', () => step(1))
  useShortcut('ArrowUp', () => step(-1))
  useShortcut('Escape', onClose)
  const name = document && shownName(document)
  // Waits until a name is there, so a document that is still loading or cannot be found is not
  // remembered. As name is a dependency, a rename records the entry again under the new name.
  useEffect(() => {
    if (name) rememberRecord(workspaceId, { kind: 'knowledge', id, name })
  }, [workspaceId, id, name])

  // The empty object lets this line run before the document has arrived.
  const { size, visibility } = document?.metadata ?? {}
  // Parts that do not apply are falsy and are filtered out before joining, so no stray separators
  // appear. A size of 0 is dropped too. Every visibility other than 'all', a missing one included,
  // reads as internal.
  const facts = [
    document && shownKind(document),
    size && fileSize(size, i18n.language),
    document && visibility !== 'all' && t('visibility.internal', 'Internal only'),
  ]

  // This return has to stay below all the hooks: returning earlier would change their number
  // between renders, which React does not allow. With replace, going back does not land on the
  // redirect again.
  const ownPage = document && ownHref(document)
  if (ownPage) return <Navigate to={ownPage} replace />
  // The width w-134 has a counterpart in KnowledgeScreen, where the selection bar keeps end-134
  // free beside an open document; change both together. In the body, a listed document skips
  // QueryView, while a fetched one passes through its loading and error states, and an empty
  // answer shows the notice that it is gone.
  return (
    <aside
      aria-label={name ?? t('document', 'Document')}
      className={classes(
        'absolute inset-y-0 end-0 z-sticky flex flex-col border-s bg-card',
        isLarge || isPhone ? 'w-full border-s-0' : 'w-134 shadow-lg',
      )}
    >
      <header className="flex h-14 shrink-0 items-center gap-1 border-b bg-background ps-3 pe-3 md:ps-5">
        {isPhone && (
          <IconButton icon={ArrowLeft} iconSize={18} label={t('backToList', 'Back to the list')} onClick={onClose} />
        )}
        <div className="min-w-0 flex-1">
          <h2 className="truncate text-sm font-semibold">{name}</h2>
          <p className="truncate text-sm text-muted-foreground">{facts.filter(Boolean).join(comma())}</p>
        </div>
        {at >= 0 && documents.length > 1 && (
          <>
            <IconButton
              icon={ChevronUp}
              label={t('previous', 'Previous document')}
              shortcut="↑"
              disabled={at === 0}
              onClick={() => step(-1)}
            />
            <IconButton
              icon={ChevronDown}
              label={t('next', 'Next document')}
              shortcut="↓"
              disabled={at === documents.length - 1}
              onClick={() => step(1)}
            />
          </>
        )}
        {document && (
          <>
            <IconButton
              icon={Download}
              label={t('download', 'Download')}
              onClick={() => void changes.download(document)}
            />
            <MoreMenu entries={menuOf(document)} />
          </>
        )}
        {!isPhone && (
          <>
            <IconButton
              icon={isLarge ? Minimize2 : Maximize2}
              label={isLarge ? t('smaller', 'Show beside the list') : t('larger', 'Show on the whole page')}
              onClick={() => setLarge(!isLarge)}
            />
            <IconButton icon={X} label={t('common:close', 'Close')} onClick={onClose} />
          </>
        )}
      </header>
      {document && (
        // Where all is well, that can still be read beside a wide table.
        <div
          className={classes(
            'flex min-h-10 shrink-0 items-center border-b px-4 py-1.5 text-sm',
            !isLarge && document.status === 'indexed' && 'min-[90rem]:hidden',
          )}
        >
          <DocumentStatus document={document} changes={changes} />
        </div>
      )}
      <ShownPassage quotedFrom={document?.id} />
      <div className="relative flex min-h-0 flex-1 items-center justify-center bg-stage p-4 has-[[data-fills]]:p-0">
        {listed ? (
          <Shown document={listed} changes={changes} />
        ) : (
          <QueryView query={found} errorTitle={t('documentFailed', 'The document could not be loaded')}>
            {(one) =>
              one ? (
                <Shown document={one} changes={changes} />
              ) : (
                <EmptyState
                  icon={FileX}
                  title={t('documentGone', 'This document can’t be found')}
                  text={t('documentGoneText', 'It was removed, or you may not open it')}
                  actions={<Button onClick={onClose}>{t('backToList', 'Back to the list')}</Button>}
                />
              )
            }
          </QueryView>
        )}
      </div>
    </aside>
  )
}

/**
 * The key joins id and storage path, so a change of either mounts a fresh preview. Stepping to the
 * next document, or getting another stored file under the same id, therefore carries over no state
 * from the previous viewer.
 */
const Shown = ({ document, changes }: { document: KnowledgeDocument; changes: DocumentChanges }) => (
  <Suspense fallback={<Progress variant="ring" size={24} label={document.name} />}>
    <DocumentPreview
      key={`${document.id} ${document.metadata.storage_path}`}
      document={document}
      onDownload={() => void changes.download(document)}
    />
  </Suspense>
)
