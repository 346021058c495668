import { holdsWords } from '~/shared/ui/optionSearch'
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { ArrowLeft, FolderPlus, Images, Video } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type AssetSource, assetsQuery, foldersQuery, searchQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { useOfActiveKit } from '~/shared/brand/assets/useOfActiveKit'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { SearchField } from '~/shared/ui/SearchField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { AssetTiles } from './AssetTiles'
import { useEditorAdapter } from './editorAdapter'
import { folderRows } from './folderRows'
import { FolderRow } from './FolderRow'
import { LibrarySkeleton } from './LibrarySkeleton'
import { type MediaKind, type OtherSource, useMediaSearch } from './mediaSearch'
import { NewFolderDialog } from './NewFolderDialog'
import { ReadOn } from './ReadOn'
import { SearchElsewhere } from './SearchElsewhere'
import { useWaitingAssets } from './useWaitingAssets'
import { youtubeIdOf } from './youtube'

/**
 * Each value is a comma-separated list of asset classes, handed as it is to the queries and to the
 * waiting uploads.
 */
const classesOf: Record<MediaKind, string> = { pictures: 'image,logo,element', videos: 'video' }

/** A logo that is no asset yet: its address is its id. */
const logoAsset = ({ name, url }: { name: string; url: string }): BrandAssetRow => {
  // A stored row has these fields, so they are filled with null to fit the type. The class "logo"
  // makes AssetTile treat it as a sign and choose a ground for it.
  const unknown = { mime_type: null, folder_id: null, data: null, tags: null }
  return { id: url, name, file_url: url, asset_class: 'logo', ...unknown }
}

type Props = {
  /**
   * Brand files can be narrowed to logos or photos and are held against the active kit; personal
   * ones can be put into new folders.
   */
  source: AssetSource
  kind?: MediaKind
  /** What to do where there are none. */
  emptyHint: string
  /** Logos that stand in until the library has one of its own. */
  firstLogos?: { name: string; url: string }[]
  /** Where else the same words may find something. */
  others?: OtherSource[]
  /** Above what lies in no folder. */
  children?: ReactNode
}

/** Pictures or films of the brand or a person's own, by their folders, to be placed in whatever is open. */
export function AssetLibrary({ source, kind = 'pictures', emptyHint, firstLogos = [], others = [], children }: Props) {
  const { t } = useTranslation('editor')
  const place = useAssetPlace()
  const { words, typing } = useMediaSearch()
  // Undefined is the top level. Going back takes the parent of the open folder, or undefined where
  // it has none. A search leaves this untouched, so clearing the words returns to the same folder.
  const [folderId, setFolderId] = useState<string>()
  const [isNaming, setNaming] = useState(false)
  /** Logos are pictures, too: who looks for one narrows these. */
  const [only, setOnly] = useState<'all' | 'logo' | 'image'>('all')
  const canNarrow = source === 'brand' && kind === 'pictures'
  // One choice replaces the whole list of classes: brand pictures with "logo" ask for "logo"
  // alone, with "all" for "image,logo,element". Videos ask for "video" whatever is chosen.
  const classes = canNarrow && only !== 'all' ? only : classesOf[kind]
  // The top level is asked for as "root". ReadOn below the tiles is keyed by the number of pages,
  // so it mounts afresh after each page and can ask for the next; after a failed page it is left
  // out, which keeps it from asking again and again.
  const list = useInfiniteQuery(assetsQuery(source, place, classes, folderId ?? 'root'))
  // No folder is handed over, so a search is not bound to the one that is open.
  const found = useQuery(searchQuery(source, place, words, classes))
  const { data: folders = [] } = useQuery(foldersQuery(source, place, classes))
  const isOfKit = useOfActiveKit()
  const waiting = useWaitingAssets(source, classes)
  const query = words ? found : list
  const read = words ? (found.data ?? []) : (list.data?.pages.flatMap(({ data }) => data) ?? [])
  const known = new Set(read.map(({ id }) => id))
  // Waiting uploads are shown only at the top level and outside a search. Those that the list
  // already has are dropped by id, or they would stand there twice: with a and b waiting and b and
  // c read, a is kept and the tiles are a, b, c.
  const kept = words || folderId ? [] : waiting.filter(({ id }) => !known.has(id))
  const { takesFilmFiles } = useEditorAdapter()
  // A row needs a file address or a YouTube id to be of use. Where the editor takes film files,
  // rows with a YouTube id are left out even if they have an address.
  const isUseful = (asset: BrandAssetRow) =>
    Boolean(asset.file_url || youtubeIdOf(asset)) && !(takesFilmFiles && youtubeIdOf(asset))
  const stored = [...kept, ...read].filter((asset) => isUseful(asset) && (source !== 'brand' || isOfKit(asset.id)))
  const hasLogos = list.data?.pages.some(({ data }) => data.some(({ asset_class }) => asset_class === 'logo'))
  const needsLogos = kind === 'pictures' && only !== 'image' && !folderId && list.isSuccess && !hasLogos
  const isCalled = ({ name }: { name: string }) => holdsWords(name, words)
  const assets = [...(needsLogos ? firstLogos.filter(isCalled).map(logoAsset) : []), ...stored]
  const folder = folders.find(({ id }) => id === folderId)
  const rows = words ? [] : folderRows(folders, folderId, source === 'personal' ? classes : undefined)
  // A narrowed list never counts as empty: otherwise choosing "logo" where there are none would
  // hide the very control that leads back to "all". A search without hits does count, but the
  // words themselves keep the search field in place.
  const isEmpty = query.isSuccess && assets.length === 0 && rows.length === 0 && only === 'all'
  return (
    <>
      {(!isEmpty || words || folder) && (
        <div className="flex items-center gap-1 pb-2">
          <div className="min-w-0 flex-1">
            <SearchField
              size="sm"
              label={kind === 'videos' ? t('videos.search', 'Search videos') : t('assets.search', 'Search images')}
              {...typing}
            />
          </div>
          {source === 'personal' && (
            <IconButton
              size="sm"
              icon={FolderPlus}
              label={t('assets.newFolderTitle', 'New Folder')}
              onClick={() => setNaming(true)}
            />
          )}
        </div>
      )}
      {canNarrow && !isEmpty && (
        <div className="pb-3">
          <SegmentedRadioGroup
            isWide
            hideLabel
            size="sm"
            label={t('assets.kind', 'Kind of images')}
            value={only}
            onChange={setOnly}
            options={[
              { value: 'all', label: t('assets.all', 'All') },
              { value: 'logo', label: t('assets.logos', 'Logos') },
              { value: 'image', label: t('assets.photos', 'Photos') },
            ]}
          />
        </div>
      )}
      {folder && !words && (
        <div className="-ms-1 flex items-center gap-1 pb-2">
          <IconButton
            size="sm"
            icon={ArrowLeft}
            label={t('assets.backToFolders', 'Back')}
            onClick={() => setFolderId(folder.parent_id ?? undefined)}
          />
          <h3 className="min-w-0 flex-1 truncate text-sm font-medium">{folder.name}</h3>
        </div>
      )}
      {rows.length > 0 && (
        <div className="-mx-1 pb-3">
          {rows.map(({ id, name, item_count }) => (
            <FolderRow key={id} folder={{ name, itemCount: item_count }} onClick={() => setFolderId(id)} />
          ))}
        </div>
      )}
      {!words && !folder && children}
      <AssetTiles source={source} kind={kind} assets={assets} folders={folders} />
      {query.isError && (
        <ErrorState
          size="panel"
          title={t('assets.failed', 'The images could not be loaded')}
          onRetry={() => void query.refetch()}
        />
      )}
      {query.isLoading && <LibrarySkeleton kind={kind} />}
      {query.isSuccess && assets.length === 0 && (rows.length === 0 || folder) && (
        <EmptyState
          size="panel"
          icon={kind === 'videos' ? Video : Images}
          title={
            words
              ? t('assets.nothingCalled', 'Nothing is called “{{words}}”', { words })
              : folder
                ? kind === 'videos'
                  ? t('videos.noneInFolder', 'No videos in this folder')
                  : only === 'logo'
                    ? t('logos.noLogosInFolder', 'No logos in this folder')
                    : t('imagesLibrary.noImagesInFolder', 'No images in this folder')
                : kind === 'videos'
                  ? t('videos.none', 'No videos yet')
                  : only === 'logo'
                    ? t('logos.none', 'No logos yet')
                    : t('assets.none', 'No images yet')
          }
          text={words || folder ? undefined : emptyHint}
          actions={
            words ? (
              <SearchElsewhere others={others} words={words} kind={kind} />
            ) : (
              !folder &&
              source === 'personal' &&
              kind === 'pictures' && (
                <Button size="sm" icon={FolderPlus} onClick={() => setNaming(true)}>
                  {t('assets.newFolderTitle', 'New Folder')}
                </Button>
              )
            )
          }
        />
      )}
      {!words && list.hasNextPage && !list.isFetchNextPageError && (
        <ReadOn key={list.data?.pages.length} onSeen={() => void list.fetchNextPage()} />
      )}
      {isNaming && (
        <NewFolderDialog
          assetClass={kind === 'videos' ? 'video' : 'image'}
          parentId={folderId}
          onClose={() => setNaming(false)}
        />
      )}
    </>
  )
}
