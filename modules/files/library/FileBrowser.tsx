/*
 * Merges recently changed files with the listed ones, draws them as tiles or rows, and works out
 * from the rights on the chosen files what the selection bar offers. The open file is kept in the
 * address, the pending question in state and the choice in useFileSelection. Menus, bar and file
 * view set a question, FileDialogs shows it, and its onDone clears the choice. The caller places
 * list and bar through children, while the file view and dialogs stand beside that page.
 */
import { Download, FolderInput, Library, Share2, ShieldCheck, Tag, Trash2 } from 'lucide-react'
import { Suspense, useCallback, useEffect, useState, type ReactNode, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import type { ItemRights } from '~/packages/core/people/groups'
import { useDownload } from '~/modules/files/services/useDownload'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useFileGate } from '~/modules/files/services/useFileGate'
import { useFilePictures } from '~/modules/files/services/useFilePictures'
import { useRagAssetStatuses } from '~/modules/files/services/knowledgeData'
import { useLibraryRights } from '~/modules/files/services/useLibraryRights'
import { useStars } from '~/modules/files/services/useStars'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { QueryView } from '~/shared/ui/QueryView'
import { SelectionBar, type SelectionAction } from '~/shared/ui/SelectionBar'
import { TileGrid } from '~/shared/ui/TileGrid'
import { useShortcut } from '~/shared/ui/useShortcut'
import { dragFiles } from '~/modules/files/services/draggedFiles'
import { FileDialogs, type FileQuestion } from './FileDialogs'
import { FileRow } from './FileRow'
import { FileTile, type FileRowProps } from './FileTile'
import { TilesSkeleton } from '~/modules/files/services/TilesSkeleton'
import { useAiActions } from './useAiActions'
import { useFileMenu } from './useFileMenu'
import { useFileSelection, type LibraryQuery } from './useLibrary'

/**
 * Loaded through its own import, apart from the list; until it has arrived, the Suspense around it
 * shows nothing.
 */
const FileView = lazyPart(() => import('~/modules/files/detail/FileView').then((file) => file.FileView))

type Props = {
  query: LibraryQuery
  /** Stands above the list. */
  changedLast?: LibraryFile[]
  view: string
  label: string
  /** Names what is listed. Files of another list are no longer chosen. */
  place: string
  scroller: RefObject<HTMLDivElement | null>
  empty: ReactNode
  /** What can be done with chosen files only here. */
  ownActions?: (files: LibraryFile[], clear: () => void) => SelectionAction[]
  /** Places the list in its page, and below it what can be done with chosen files. */
  children: (list: ReactNode, bar: ReactNode) => ReactNode
}

/** Files as tiles or rows, of which one can be opened and many chosen. */
export function FileBrowser(props: Props) {
  const { query, changedLast = [], view, label, place, scroller, empty, ownActions, children } = props
  const { t } = useTranslation('files')
  const [params, setParams] = useSearchParams()
  const { data: listed = [], hasNextPage, isFetchingNextPage, fetchNextPage } = query
  // A file in both lists is kept once, at its place among those changed last: a, b followed by b,
  // c gives a, b, c. Selection, pictures and file view share this order.
  const files = [...changedLast, ...listed.filter(({ id }) => changedLast.every((file) => file.id !== id))]
  const pictureOf = useFilePictures(files)
  const rightsOf = useLibraryRights()
  const [question, setQuestion] = useState<FileQuestion>()
  const selection = useFileSelection(files, place)
  const download = useDownload()
  const { remove } = useFileChanges()
  const { isStarred } = useStars()
  const statuses = useRagAssetStatuses()
  // FileLink writes the same parameter, so a click on a tile, the back button and a shared address
  // open a file in one way.
  const openId = params.get('asset')
  // Whoever closes a file goes on from it.
  useEffect(() => {
    // The cleanup still holds the previous id, so it runs on closing or on going to another file
    // and focuses the tile just left. A tile that is not in the document is passed over.
    if (!openId) return undefined
    return () => document.querySelector<HTMLElement>(`[data-file="${openId}"]`)?.focus()
  }, [openId])
  const open = (id: string | null, tab?: string) =>
    setParams(
      (before) => {
        // The tab belongs to the file that was open, so it goes first and is set again only if the
        // caller names one. Other parameters, such as the folder, stay.
        before.delete('tab')
        if (id) before.set('asset', id)
        else before.delete('asset')
        if (tab) before.set('tab', tab)
        return before
      },
      // Leafing through files leaves one step behind.
      { replace: openId !== null },
    )
  // One press undoes one layer: an open file is closed and the choice kept; only with no file open
  // is the choice cleared.
  useShortcut('Escape', () => (openId ? open(null) : selection.clear()))
  const loadMore = useCallback(() => {
    // The main list and the file view both call this at their end, perhaps repeatedly. The two
    // conditions drop calls while a page is on its way or when none is left.
    if (hasNextPage && !isFetchingNextPage) void fetchNextPage()
  }, [hasNextPage, isFetchingNextPage, fetchNextPage])

  // A file that was opened by its address need not stand in the list.
  const isListed = files.some(({ id }) => id === openId)
  const gate = useFileGate(openId && !isListed ? [...files, { id: openId }] : files)
  // Takes the kind of question first and the files later, so that menus, bar and file view can
  // share it.
  const ask = (what: FileQuestion['ask']) => (chosen: LibraryFile[]) => setQuestion({ ask: what, files: chosen })
  const { menuOf, share } = useFileMenu({
    gate,
    rightsOf,
    onOpen: (file) => open(file.id),
    onAsk: (what, file) => ask(what)([file]),
  })
  const rowOf = (file: LibraryFile): FileRowProps => ({
    file,
    picture: pictureOf(file),
    isChosen: selection.ids.includes(file.id),
    isStarred: isStarred(file.id),
    learned: statuses.get(file.id),
    isChoosing: selection.ids.length > 0,
    onToggle: (isRange) => selection.toggle(file.id, isRange),
    // Dragging a chosen file takes the whole choice along, an unchosen one goes alone: with a and
    // b chosen, dragging c carries just c.
    onDrag: (event) => dragFiles(event.dataTransfer, selection.ids.includes(file.id) ? selection.ids : [file.id]),
    menu: menuOf(file),
  })
  // Used for both sections. Only the main list passes onEnd, as the files changed last have no
  // further pages; of those, six at most are drawn when other files follow.
  const gridOf = (shown: LibraryFile[], name: string, onEnd?: () => void) => (
    <TileGrid
      scroller={scroller}
      tiles={shown}
      isList={view === 'list'}
      label={name}
      onEnd={onEnd}
      drawTile={(file) => (view === 'list' ? <FileRow {...rowOf(file)} /> : <FileTile {...rowOf(file)} />)}
    />
  )
  // Follows the order of the list, not the order of choosing.
  const chosen = files.filter(({ id }) => selection.ids.includes(id))
  const ofAi = useAiActions(selection, (what) => ask(what)(chosen))
  const actions: SelectionAction[] = [
    { label: t('download', 'Download'), icon: Download, onSelect: () => void download.many(chosen, gate.askRules) },
  ]
  // A right counts only if it holds for every chosen file, so one file without it takes the action
  // away. An empty choice passes as well, but then no bar is drawn.
  const may = (act: keyof ItemRights) => chosen.every((file) => rightsOf(file)[act])
  const canEdit = may('canEdit')
  if (may('canMove'))
    actions.push({ label: t('move', 'Move'), icon: FolderInput, onSelect: () => ask('folder')(chosen) })
  if (canEdit)
    actions.push(
      { label: t('tags', 'Tags'), icon: Tag, onSelect: () => ask('tags')(chosen) },
      { label: t('addToCollection', 'Add to collection'), icon: Library, onSelect: () => ask('collection')(chosen) },
    )
  if (may('canMove'))
    actions.push({ label: t('permissions', 'Permissions'), icon: ShieldCheck, onSelect: () => ask('rules')(chosen) })
  if (canEdit) actions.push(...ofAi)
  if (may('canDelete'))
    actions.push({
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => {
        remove(selection.ids)
        selection.clear()
      },
    })
  // A link shows one file, or a folder.
  const [only] = chosen
  // Needs exactly one file that has no editor address. With the rights to move and edit, download,
  // move, tags and collection fill places 0 to 3, so place 4 puts sharing before permissions.
  if (canEdit && only && chosen.length === 1 && !only.web_edit_url)
    actions.splice(4, 0, { label: t('share', 'Share'), icon: Share2, onSelect: () => share(only) })
  // The caller's actions go right after download. This has to follow the insertion above, whose
  // fixed place they would otherwise shift.
  actions.splice(1, 0, ...(ownActions?.(chosen, selection.clear) ?? []))
  return (
    <>
      {children(
        <>
          {changedLast.length > 0 && (
            <section className="mb-6">
              <h2 className="mb-3 text-sm font-semibold">{t('changedLast', 'Changed last')}</h2>
              {gridOf(listed.length > 0 ? changedLast.slice(0, 6) : changedLast, t('changedLast', 'Changed last'))}
            </section>
          )}
          {changedLast.length > 0 && listed.length > 0 && (
            <h2 className="mb-3 text-sm font-semibold">{t('outsideFolders', 'Not in a folder')}</h2>
          )}
          <QueryView
            query={query}
            errorTitle={t('failed', 'Files could not be loaded')}
            skeleton={<TilesSkeleton />}
            empty={empty}
          >
            {(shown) => gridOf(shown, label, loadMore)}
          </QueryView>
        </>,
        chosen.length > 0 && <SelectionBar count={chosen.length} onClear={selection.clear} actions={actions} />,
      )}
      {openId && (
        <Suspense fallback={null}>
          <FileView
            id={openId}
            files={files}
            pictureOf={pictureOf}
            menuOf={menuOf}
            gate={gate}
            onShare={(file) => ask('links')([file])}
            onOpen={(id) => open(id, params.get('tab') ?? undefined)}
            onClose={() => open(null)}
            onEnd={loadMore}
          />
        </Suspense>
      )}
      {gate.dialog}
      {question && <FileDialogs {...question} onClose={() => setQuestion(undefined)} onDone={selection.clear} />}
    </>
  )
}
