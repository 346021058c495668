/*
 * Puts together the page of one folder: path, subfolders, search bar, files and the ways to add
 * more. The list state from useRecordList goes into useLibrary, whose result feeds both this page
 * and FileBrowser; FileBrowser hands list and bar back to be placed in the page. Button, drop and
 * FromDrive all end in the same upload function. Questions about folders come from a menu or from
 * the address, and FolderDialogs shows them.
 */
import { FolderPlus, FolderX, Images } from 'lucide-react'
import { useRef, useState, type DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { droppedFiles, type DroppedFile } from '~/modules/files/services/upload/droppedFiles'
import { uploads } from '~/modules/files/services/upload/uploads'
import { draggedFiles, holdsFiles } from '~/modules/files/services/draggedFiles'
import { FolderTile } from '~/modules/files/services/FolderTile'
import { LibraryPath } from '~/modules/files/services/LibraryPath'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useLibraryRights } from '~/modules/files/services/useLibraryRights'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { DisplayMenu } from '~/shared/records/DisplayMenu'
import { ListBar } from '~/shared/records/ListBar'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { FileBrowser } from './FileBrowser'
import { FolderDialogs, type FolderQuestion } from './FolderDialogs'
import { IngestBar } from './IngestBar'
import { FromDrive } from './FromDrive'
import { LibraryMenu } from './LibraryMenu'
import { libraryList } from './library'
import { UploadButton } from './UploadButton'
import { useFolderMenu } from './useFolderMenu'
import { useLibrary } from './useLibrary'

type Props = { root?: string | null; title?: string }

/** The files of the workspace, or below `root` the person's own. */
export function FilesScreen({ root = null, title }: Props) {
  const { t } = useTranslation('files')
  const [params, setParams] = useSearchParams()
  const control = useRecordList(libraryList)
  const library = useLibrary(control.state, root)
  const { folderId, path, subfolders, totals, isNarrowed, isMissing, changedLast, query } = library
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  // Asked of the open folder as if it were a file in it. A missing folder allows nothing, which
  // turns off uploading, new folders, dropping and FromDrive together.
  const canEdit = useLibraryRights()({ folder_id: folderId }).canEdit && !isMissing
  const [question, setQuestion] = useState<FolderQuestion>()
  // Gives a menu or nothing for a folder. Without one, the page has no menu button and a share
  // parameter in the address asks no question.
  const folderMenu = useFolderMenu(setQuestion)
  // Moving onto a child of the box also fires a leave event, so this is reset only when the
  // pointer goes to something outside the box; otherwise the outline would flicker.
  const [isOver, setOver] = useState(false)
  // Belongs to the box below, which scrolls the subfolders together with the files. FileBrowser
  // gets the same ref, as its grids need to know what scrolls them.
  const scroller = useRef<HTMLDivElement>(null)
  const { move } = useFileChanges()
  const upload = (added: DroppedFile[]) => {
    // An empty array starts nothing. Files are personal if some folder on the path is, or if this
    // screen has a root of its own.
    if (added.length > 0)
      uploads.add(added, {
        workspaceId,
        userId,
        folderId,
        isPersonal: path.some((folder) => folder.is_personal) || root !== null,
      })
  }

  // Carries over the view but not search or filters, so a folder opens with its full contents.
  // Folder 7 in the grid gives ?view=grid&folder=7; null and the root itself give ?view=grid.
  const addressOf = (id: string | null) => {
    const next = new URLSearchParams({ view: control.state.view })
    if (id && id !== root) next.set('folder', id)
    return `?${next}`
  }
  const top = title ?? t('nav:files', 'Files')
  // Undefined at the top, where the title falls back to the name of the screen and LibraryMenu may
  // take the place of the folder's menu.
  const here = path.at(-1)
  const view = control.state.view
  // Who has just limited a link to a file may be led here to the groups of its folder.
  const asked: FolderQuestion | undefined =
    question ?? (params.get('share') === '1' && here && folderMenu(here) ? { ask: 'rules', folder: here } : undefined)
  // A question set by hand goes before the one from the address. Clearing the state alone would
  // leave the latter open, so the share parameter has to go as well, replaced in the history so
  // that going back does not ask again.
  const endQuestion = () => {
    setQuestion(undefined)
    if (!params.has('share')) return
    setParams(
      (before) => {
        before.delete('share')
        return before
      },
      { replace: true },
    )
  }
  // During a drag the browser tells only the types, not the files, so this is all there is to
  // test. Files is among them when files come from the computer; library files dragged onto a
  // folder are tested by holdsFiles instead.
  const mayDrop = (event: DragEvent) => canEdit && event.dataTransfer.types.includes('Files')
  // A total of 0 and a missing one both count as empty: subfolders with 0 and 3 files make this
  // true, with 0 and none false.
  const isFilledBelow = subfolders.some(({ id }) => totals.get(id))
  // An empty folder has the button in its middle.
  const isEmpty = query.data?.length === 0 && !isNarrowed && !isFilledBelow
  // Shown locked to those who may not edit, whereas the button for a new folder is left out.
  const uploadButton = <UploadButton onFiles={upload} isLocked={!canEdit} />
  const newFolder = canEdit && (
    <IconButton icon={FolderPlus} label={t('newFolder', 'New Folder')} onClick={() => setQuestion({ ask: 'name' })} />
  )

  // The order of the empty states matters: a missing folder comes before a search without matches,
  // and only then is the folder called empty. Clearing the filters puts the open folder back in,
  // because it is itself one of the filters and would be lost with them. The place holds folder
  // and search but not the view, so switching between images and list does not make it another
  // list.
  return (
    <>
      <FileBrowser
        query={query}
        changedLast={changedLast}
        view={view}
        label={top}
        place={`${folderId} ${control.state.search}`}
        scroller={scroller}
        empty={
          isMissing ? (
            <EmptyState
              icon={FolderX}
              title={t('folderGone', 'This folder can’t be found')}
              text={t('goneText', 'It may have been deleted, or only others can see it')}
              actions={<Button onClick={() => setParams({ view })}>{t('backToFiles', 'Back to the files')}</Button>}
            />
          ) : isNarrowed ? (
            <EmptyState
              icon={Images}
              title={t('noMatch', 'No files match')}
              actions={
                <Button
                  onClick={() =>
                    control.change({
                      search: '',
                      filters: folderId && folderId !== root ? { folder: [folderId] } : {},
                    })
                  }
                >
                  {t('common:clearFilters', 'Clear filters')}
                </Button>
              }
            />
          ) : changedLast.length > 0 ? null : isFilledBelow ? (
            <p className="text-sm text-subtle-foreground">{t('onlyFolders', 'All files here are in folders')}</p>
          ) : (
            <EmptyState
              icon={Images}
              title={t('empty', 'No files here yet')}
              text={canEdit ? t('use', 'Drop files or a whole folder here') : undefined}
              actions={uploadButton}
            />
          )
        }
      >
        {(list, bar) => (
          <Page
            title={here?.name ?? top}
            ground="sheet"
            scrolls={false}
            path={
              <LibraryPath
                folders={path}
                top={top}
                start={root ? undefined : { to: '/brand/dam', name: t('nav:libraryOverview', 'Overview') }}
                addressOf={addressOf}
              />
            }
            actions={
              <>
                {here && folderMenu(here) && <MoreMenu entries={folderMenu(here) ?? []} />}
                {!here && !root && <LibraryMenu canEdit={canEdit} />}
                {newFolder}
                {!isEmpty && uploadButton}
              </>
            }
          >
            <ListBar
              control={control}
              searchLabel={t('search', 'Search files')}
              without={['folder']}
              end={
                <DisplayMenu>
                  <SegmentedRadioGroup
                    label={t('showAs', 'Show as')}
                    value={view}
                    onChange={(next) => control.change({ view: next })}
                    options={[
                      { value: 'grid', label: t('grid', 'Images') },
                      { value: 'list', label: t('list', 'List') },
                    ]}
                  />
                </DisplayMenu>
              }
            />
            {folderId && !root && <IngestBar folderId={folderId} />}
            {/* The button does the same for whoever cannot drop. */}
            {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
            <div
              ref={scroller}
              onDragOver={(event) => {
                if (!mayDrop(event)) return
                // Without this the browser would refuse the drop, and no drop event would follow.
                event.preventDefault()
                setOver(true)
              }}
              onDragLeave={(event) =>
                !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)
              }
              onDrop={(event) => {
                if (!mayDrop(event)) return
                // Keeps the browser from opening the dropped file in place of the page.
                event.preventDefault()
                setOver(false)
                // The transfer has to be read from within the event, as the browser empties it
                // afterwards; the upload itself starts once the files have been gathered.
                void droppedFiles(event.dataTransfer).then(upload)
              }}
              className={classes(
                'relative min-h-0 flex-1 overflow-y-auto border-t px-4 pt-5 pb-24 md:px-6',
                isOver && 'bg-primary-soft outline-2 -outline-offset-8 outline-primary outline-dashed',
              )}
            >
              {subfolders.length > 0 && (
                <ul
                  aria-label={t('folders', 'Folders')}
                  className="mb-6 grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-x-4 gap-y-3"
                >
                  {subfolders.map((folder) => (
                    <li key={folder.id}>
                      <FolderTile
                        folder={folder}
                        href={addressOf(folder.id)}
                        count={totals.get(folder.id) ?? 0}
                        holds={(transfer) => canEdit && holdsFiles(transfer)}
                        onDrop={(transfer) => move(draggedFiles(transfer), folder.id)}
                        menu={folderMenu(folder)}
                      />
                    </li>
                  ))}
                </ul>
              )}
              {list}
            </div>
            {bar}
          </Page>
        )}
      </FileBrowser>
      {canEdit && <FromDrive folderId={folderId} onFiles={upload} />}
      {asked && <FolderDialogs question={asked} parentId={folderId} onClose={endQuestion} />}
    </>
  )
}
