/*
 * Shows one file across the whole frame, with its preview, its menu and the side panel, and steps
 * through the list it was opened from. The list supplies a first copy of the file while
 * `fileQuery` reads the current one, and what follows, from rights to actions, works from that
 * query's result. Moving to a neighbour only calls `onOpen`; the new `id` then comes back as a
 * prop. The preview is keyed by file and storage key, so it starts afresh when either changes, as
 * after a replacement.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, ChevronLeft, ChevronRight, FileX, PanelRight, PenLine } from 'lucide-react'
import { Suspense, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import type { FileGate } from '~/modules/files/services/useFileGate'
import type { PictureOf } from '~/modules/files/services/useFilePictures'
import { useOpenInEditor } from '~/modules/files/services/useOpenInEditor'
import { useLibraryRights } from '~/modules/files/services/useLibraryRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { TitleLine } from '~/shared/ui/TitleLine'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { useShortcut } from '~/shared/ui/useShortcut'
import { useSwipeGesture } from '~/shared/ui/useSwipeGesture'
import { DocumentPreviewer } from './DocumentPreviewer'
import { fileQuery } from './fileData'
import { FileSide } from './FileSide'
import { useFileActions } from './useFileActions'

type Props = {
  /**
   * The file may be absent from `files`, for instance when a link leads to one that is not loaded.
   * The view still works then, but without its arrows and position.
   */
  id: string
  /** The list from which it was opened, for the arrows. */
  files: LibraryFile[]
  pictureOf: PictureOf
  /**
   * The first entry of this menu is dropped below, and the rest follow the entries of
   * `useFileActions`.
   */
  menuOf: (file: LibraryFile) => MenuEntry[]
  gate: FileGate
  /**
   * Reached through `useFileActions`, which asks the gate before it calls this.
   */
  onShare: (file: LibraryFile) => void
  onOpen: (id: string) => void
  onClose: () => void
  /** The arrows come to the end of what is loaded. */
  onEnd: () => void
}

/** One file over its list and the panel, which stay as they were left. */
export function FileView({ id, files, pictureOf, menuOf, gate, onShare, onOpen, onClose, onEnd }: Props) {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const listed = files.find((file) => file.id === id)
  // The listed copy is drawn at once, and dating it to 0 makes it stale, so a fetch still follows.
  // Without that date the copy would count as fresh from now, and under a stale time the fetch
  // could be left out. A file that is not listed starts with no data and waits for the query.
  const found = useQuery({ ...fileQuery(id), initialData: listed, initialDataUpdatedAt: 0 })
  // The query gives null for a file that can't be found. Here that becomes undefined, the same as
  // not loaded yet; the preview area tells the two apart by reading `found` itself.
  const file = found.data ?? undefined
  // -1 when the file is not in the list, which the arrows and the position have to allow for.
  const at = files.findIndex((one) => one.id === id)
  const step = (by: number) => {
    const next = files[at + by]
    // Both checks are needed. With `at` at -1, a step of 1 would reach `files[0]` and open an
    // unrelated file; at either end of the list there is no next one, and nothing happens.
    if (at >= 0 && next) onOpen(next.id)
  }
  // From this width on the panel stands beside the preview; below it the same content goes into a
  // sheet at the bottom.
  const hasSide = useMatchMedia('(min-width: 64rem)')
  // The choice kept between visits, which counts only on wide screens. Narrow ones start with the
  // sheet closed unless the address names a tab.
  const [hasSideOpen, keepSide] = usePersistedState('zorvex:file_side', true)
  /** Asked for by the button on phones, or by a link that leads to a part of it, such as a comment. */
  const [isAsked, setAsked] = useState(() => new URLSearchParams(location.search).has('tab'))
  // On a wide screen a link with `tab` opens the panel even if it was last closed, and leaves the
  // kept choice as it was.
  const isSideShown = isAsked || (hasSide && hasSideOpen)
  const showSide = (isShown: boolean) => {
    // On wide screens this clears the request as well. Otherwise a panel opened by a link could
    // not be closed, since `isAsked` alone is enough to show it.
    setAsked(!hasSide && isShown)
    if (hasSide) keepSide(isShown)
  }
  const rightsOf = useLibraryRights()
  // False until the file is known, so nothing that needs edit rights is offered while it loads.
  const canEdit = file !== undefined && rightsOf(file).canEdit
  // Called even without a file, since hooks must run on each render; the actions cope with
  // undefined.
  const actions = useFileActions(file, gate, onShare)
  const openInEditor = useOpenInEditor()
  // Swiping left brings the next file and swiping right the previous one, with the same `step` as
  // the arrow keys and buttons.
  const swipe = useSwipeGesture({ onSwipeLeft: () => step(1), onSwipeRight: () => step(-1) })
  usePageTitle(file?.name ?? t('nav:file', 'File'))
  useShortcut('ArrowRight', () => step(1))
  useShortcut('ArrowLeft', () => step(-1))
  // True from the third file before the end: with 50 loaded, from index 47, shown as 48 of 50.
  // More can thus arrive before the arrows run out.
  const isNearEnd = at >= files.length - 3
  useEffect(() => {
    // Runs when the flag turns true, not at each step. A longer list turns it false again, so the
    // next approach to the end asks once more. An `onEnd` that is a new function on each render
    // would be called each time while near the end.
    if (isNearEnd) onEnd()
  }, [isNearEnd, onEnd])
  // Taken out as a plain string so that the effect below depends on the name and not on the file
  // object, which a refetch may replace.
  const name = file?.name
  useEffect(() => {
    // Waits until the name is known, and records the file again under its new name after a
    // renaming.
    if (name) rememberRecord(workspaceId, { kind: 'file', id, name })
  }, [workspaceId, id, name])

  // One element for both places, the wide panel and the sheet; at most one of them is rendered at
  // a time.
  const side = file && <FileSide file={file} canEdit={canEdit} actions={actions} />
  // The drawing editor is offered only for an image with a stored object and no `web_edit_url`.
  // This holds the storage key itself or something falsy, so it serves as a condition only.
  const canDraw = file?.type === 'image' && !file.web_edit_url && storedFile(file).storageKey
  return (
    <main
      {...useFocusOnArrival()}
      data-covers-frame
      className="visible absolute inset-0 z-shell flex min-w-0 flex-col bg-card outline-none"
    >
      <header className="flex min-h-14 shrink-0 items-center border-b px-3 py-2 md:px-4">
        <TitleLine
          title={name}
          start={
            <IconButton
              icon={ArrowLeft}
              iconSize={18}
              label={t('backToFiles', 'Back to the files')}
              onClick={onClose}
            />
          }
          actions={
            <>
              {at >= 0 && (
                <span className="hidden items-center gap-1 sm:flex">
                  <IconButton
                    icon={ChevronLeft}
                    label={t('previous', 'Previous file')}
                    disabled={at === 0}
                    onClick={() => step(-1)}
                  />
                  <span className="tnum text-sm whitespace-nowrap text-muted-foreground">
                    {t('position', '{{number}} of {{count}}', { number: at + 1, count: files.length })}
                  </span>
                  <IconButton
                    icon={ChevronRight}
                    label={t('next', 'Next file')}
                    disabled={at === files.length - 1}
                    onClick={() => step(1)}
                  />
                </span>
              )}
              {file && <MoreMenu entries={[...actions.menu(canEdit), 'line', ...menuOf(file).slice(1)]} />}
              <IconButton
                icon={PanelRight}
                label={t('details', 'Details')}
                aria-pressed={isSideShown}
                onClick={() => showSide(!isSideShown)}
              />
              {canDraw && canEdit && (
                <span className="hidden ps-1 md:flex">
                  <Button icon={PenLine} onClick={() => openInEditor(file)}>
                    {t('editPicture', 'Edit image')}
                  </Button>
                </span>
              )}
            </>
          }
        />
      </header>
      <div className="flex min-h-0 flex-1">
        <div
          {...swipe}
          className="relative flex min-w-0 flex-1 items-center justify-center bg-stage p-4 md:p-8 has-[[data-fills]]:p-0"
        >
          <QueryView query={found} errorTitle={t('fileFailed', 'The file could not be loaded')}>
            {(shown) =>
              shown ? (
                <Suspense fallback={null}>
                  <DocumentPreviewer
                    key={`${shown.id} ${storedFile(shown).storageKey}`}
                    file={shown}
                    picture={pictureOf(shown)}
                    onDownload={actions.download}
                  />
                </Suspense>
              ) : (
                <EmptyState
                  icon={FileX}
                  title={t('gone', 'This file can’t be found')}
                  text={t('goneText', 'It may have been deleted, or only others can see it')}
                  actions={<Button onClick={onClose}>{t('backToFiles', 'Back to the files')}</Button>}
                />
              )
            }
          </QueryView>
        </div>
        {hasSide && isSideShown && side && (
          <aside className="flex w-panel shrink-0 flex-col border-s bg-background">{side}</aside>
        )}
      </div>
      {!hasSide && side && (
        <Sheet title={name ?? ''} side="bottom" isOpen={isSideShown} onClose={() => showSide(false)}>
          {side}
        </Sheet>
      )}
    </main>
  )
}
