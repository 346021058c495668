/*
 * Shows the subfolders and files of one asset class in a section, with search, multi-selection,
 * upload and a details aside. The state from useFolder decides which folder is listed; a typed
 * search replaces that paged list with the search result and hides the folders. Whichever query is
 * on show, its rows pass library.isShown first, and that filtered list feeds the grid, the
 * pictures and the selection. The upload button, a drop on the page and a drop on a folder tile
 * end in the same upload function, and one selection is shared by folder and file tiles.
 */
import { useQuery } from '@tanstack/react-query'
import { FolderX, Images } from 'lucide-react'
import { useCallback, useRef, useState, type DragEvent } from 'react'
import { useSearchParams } from 'react-router'
import { TilesSkeleton } from '~/modules/files/services/TilesSkeleton'
import { droppedFiles } from '~/modules/files/services/upload/droppedFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { AssetAside } from '~/modules/brand/hub/details/AssetAside'
import { useOpenAsset } from '~/modules/brand/hub/details/useOpenAsset'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { fileClasses, formatsOf } from '~/modules/brand/services/fileClasses'
import { type SectionId } from '~/modules/brand/hub/sections'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { searchQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { chooseFiles } from '~/shared/files/chooseFile'
import { useSettledText } from '~/shared/records/useSettledText'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { TileGrid } from '~/shared/ui/TileGrid'
import { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { useShortcut } from '~/shared/ui/useShortcut'
import { AssetTile } from './AssetTile'
import { ChosenItems } from './ChosenItems'
import { FolderPathBar } from './FolderPathBar'
import { FolderTiles } from './FolderTiles'
import { SectionActions } from './SectionActions'
import { useBrandUpload } from './useBrandUpload'
import { useFolder } from './useFolder'

type Props = { section: SectionId; assetClass: string }

/** Files of one class in their folders: logos, images, films and so on. */
export function FilesSection({ section, assetClass }: Props) {
  const { t } = useTranslation('brand')
  const [, setParams] = useSearchParams()
  const { openId, open: openAsset } = useOpenAsset()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const library = useFolder(assetClass)
  const { folderId, path, subfolders, isMissing } = library
  const [search, setSearch] = useState('')
  // Spaces alone are no search: "  " becomes an empty text, which counts as false in the tests
  // below, so the folder list stays on show.
  const words = search.trim()
  // Most files lie in folders, so the top begins with the latest of them all.
  const list = useBrandAssetList(assetClass, folderId ?? 'all')
  // Hooks have to run in the same order on each render, so the list above and this search are both
  // called, and the next line picks the one to show.
  const found = useQuery(searchQuery('brand', useAssetPlace(), words, assetClass))
  const query = words ? found : list
  const all: BrandAssetRow[] | undefined = query.data
  // Stays undefined until the query has data. The tests below rely on that to tell "not loaded"
  // from "loaded and without files".
  const assets = all?.filter(library.isShown)
  const pictureOf = useAssetPictures(assets ?? [])
  // The text changes with the section, the folder and the search, so a selection is tied to one
  // view. At the top, folderId null is written into it as the word "null".
  const selection = useMultiSelection(`${section} ${folderId} ${words}`)
  const shownFolders = words ? [] : subfolders
  // Ids in the order they are drawn, folders before files: folders a and b with file x give [a, b,
  // x]. FolderTiles and the file tiles both hand this list to selection.handleClick, so it has to
  // follow the layout if that changes.
  const shownIds = [...shownFolders, ...(assets ?? [])].map(({ id }) => id)
  const [isOver, setOver] = useState(false)
  const scroller = useRef<HTMLDivElement>(null)
  // Taken out one by one because the query result is a new object whenever it changes; loadMore
  // then gets a new identity only when one of these values does.
  const { hasNextPage, isFetchingNextPage, fetchNextPage } = list
  // The grid may reach its end again while a page is still on its way, so a running fetch blocks
  // another. During a search the grid shows other rows, and a further page of the hidden list
  // would add nothing to them.
  const loadMore = useCallback(() => {
    if (hasNextPage && !isFetchingNextPage && !words) void fetchNextPage()
  }, [hasNextPage, isFetchingNextPage, fetchNextPage, words])

  // One step for each press: with an asset open, Escape closes it and keeps the selection; the
  // next press clears the selection.
  useShortcut('Escape', () => (openId ? openAsset(null) : selection.deselectAll()))

  const upload = useBrandUpload(assetClass, library)
  const choose = () => chooseFiles(fileClasses[assetClass]?.accept ?? '', upload)
  // While a drag is under way the browser gives the types of what is dragged but not the files, so
  // this is all that can be tested before the drop. Dragged text or links do not pass, nor does
  // anything in a missing folder.
  const mayDrop = (event: DragEvent) => canEdit && !isMissing && event.dataTransfer.types.includes('Files')
  // False while loading, since undefined is not 0. Subfolders count as content: a place with two
  // folders and no files is not called empty.
  const isEmpty = assets?.length === 0 && !words && subfolders.length === 0
  // The order of the cases matters. A missing folder comes before a search, so its message is not
  // hidden by "No files match"; a search comes before the plain empty state, which would invite an
  // upload. Null remains when there are folders but no files.
  const empty = isMissing ? (
    <EmptyState
      icon={FolderX}
      title={t('folder.gone', 'This folder is not here')}
      text={t('folder.goneText', 'It was deleted, or you do not have access')}
      actions={<Button onClick={() => setParams({ section })}>{t('folder.toTop', 'Back to the section')}</Button>}
    />
  ) : words ? (
    <EmptyState
      icon={Images}
      title={t('files.noMatch', 'No files match')}
      actions={<Button onClick={() => setSearch('')}>{t('common:clearSearch', 'Clear search')}</Button>}
    />
  ) : isEmpty ? (
    <EmptyState
      icon={Images}
      title={t('files.empty', 'No files here yet')}
      text={
        canEdit ? t('files.dropHere', 'Drop files here: {{formats}}', { formats: formatsOf(assetClass) }) : undefined
      }
      actions={canEdit && <SectionActions {...{ assetClass, library }} onFiles={upload} onChoose={choose} isInPage />}
    />
  ) : null
  // QueryView gets a copy of the query whose data is the filtered list, so it works with the rows
  // on show rather than the raw ones. For a missing folder the data is an empty list, which goes
  // with the message chosen above.
  return (
    <HubFrame
      section={section}
      actions={
        canEdit && !isMissing && <SectionActions {...{ assetClass, library }} onFiles={upload} onChoose={choose} />
      }
    >
      <div className="flex min-h-0 flex-1">
        <div className="relative flex min-w-0 flex-1 flex-col">
          <FilterBar>
            <div className="w-52 shrink-0">
              <SearchField size="sm" label={t('files.search', 'Search files')} {...useSettledText(search, setSearch)} />
            </div>
            {path.length > 0 && <FolderPathBar section={section} path={path} />}
          </FilterBar>
          {/* The button does the same for whoever cannot drop. */}
          {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
          <div
            ref={scroller}
            onDragOver={(event) => {
              // Leaving without preventDefault keeps the browser's default, which is to refuse the
              // drop.
              if (!mayDrop(event)) return
              event.preventDefault()
              // A dragleave also arrives when the pointer passes from this area onto a tile inside
              // it. The contains test in onDragLeave ignores those, so the outline does not
              // flicker between tiles.
              setOver(true)
            }}
            onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)}
            onDrop={(event) => {
              // Cleared before the test, so a drop that is turned down does not leave the outline
              // behind.
              setOver(false)
              if (!mayDrop(event)) return
              // Without this the browser may open the dropped file in place of the app.
              event.preventDefault()
              // droppedFiles has to be called within the event, because the browser empties
              // dataTransfer once the handler has returned. No folder id goes along here, unlike a
              // drop on a folder tile.
              void droppedFiles(event.dataTransfer).then((dropped) => upload(dropped.map(({ file }) => file)))
            }}
            className={classes(
              'relative min-h-0 flex-1 overflow-y-auto border-t px-4 pt-5 pb-24 md:px-6',
              isOver && 'bg-primary-soft outline-2 -outline-offset-8 outline-primary outline-dashed',
            )}
          >
            {!words && path.at(-1)?.description && (
              <p className="mb-4 max-w-read text-sm whitespace-pre-line text-muted-foreground">
                {path.at(-1)?.description}
              </p>
            )}
            {shownFolders.length > 0 && (
              <FolderTiles
                {...{ section, assetClass, library, selection, shownIds }}
                onFiles={canEdit ? (files, id) => upload(files, id) : undefined}
              />
            )}
            {shownFolders.length > 0 && !folderId && Boolean(assets?.length) && (
              <h2 className="mb-3 text-sm font-semibold">{t('files.latest', 'Latest')}</h2>
            )}
            <QueryView
              query={{ ...query, data: isMissing ? [] : assets, refetch: () => query.refetch() }}
              errorTitle={t('files.failed', 'The files could not be loaded')}
              skeleton={<TilesSkeleton />}
              empty={empty}
            >
              {(shown) => (
                <TileGrid
                  scroller={scroller}
                  tiles={shown}
                  label={t('files.name', 'Files')}
                  onEnd={loadMore}
                  drawTile={(asset) => (
                    <AssetTile
                      asset={asset}
                      picture={pictureOf(asset)}
                      isOpen={openId === asset.id}
                      isChosen={selection.isSelected(asset.id)}
                      isChoosing={selection.count > 0}
                      onToggle={() => selection.toggle(asset.id)}
                      onClick={(event) => {
                        // With a modifier key the selection decides what the click means. Without
                        // one, a selection in progress turns clicks into toggles: with two tiles
                        // chosen, a click on a third makes three. Once the count is back at 0, a
                        // click opens the asset again.
                        if (event.shiftKey || event.ctrlKey || event.metaKey)
                          selection.handleClick(asset.id, event, shownIds)
                        else if (selection.count > 0) selection.toggle(asset.id)
                        else openAsset(asset.id)
                      }}
                    />
                  )}
                />
              )}
            </QueryView>
          </div>
          {selection.count > 0 && <ChosenItems {...{ selection, library, canEdit }} assets={assets ?? []} />}
        </div>
        <AssetAside canEdit={canEdit} onClose={() => openAsset(null)} />
      </div>
    </HubFrame>
  )
}
