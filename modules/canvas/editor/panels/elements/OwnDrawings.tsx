import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { ArrowLeft, FolderPlus, Upload } from 'lucide-react'
import { useState } from 'react'
import { fileClasses } from '~/modules/brand/services/fileClasses'
import { usePersonalUpload } from '~/modules/brand/services/usePersonalUpload'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { assetsQuery, foldersQuery, searchQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { AssetTiles } from '~/shared/drawing/panels/AssetTiles'
import { FolderRow } from '~/shared/drawing/panels/FolderRow'
import { folderRows } from '~/shared/drawing/panels/folderRows'
import { LibrarySkeleton } from '~/shared/drawing/panels/LibrarySkeleton'
import { NewFolderDialog } from '~/shared/drawing/panels/NewFolderDialog'
import { ReadOn } from '~/shared/drawing/panels/ReadOn'
import type { ReplaceGraphics } from '~/shared/drawing/panels/usePlacing'
import { chooseFiles } from '~/shared/files/chooseFile'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { ElementGroup } from './ElementGroup'

type Props = {
  words: string
  /** In the place of what is chosen, where something is. */
  onReplace?: ReplaceGraphics
}

/** The person's own drawings by their folders, to be placed as shapes. Words narrow them, and nothing shows where none is called so. */
export function OwnDrawings({ words, onReplace }: Props) {
  const { t } = useTranslation('editor')
  const place = useAssetPlace()
  const [folderId, setFolderId] = useState<string>()
  const [isNaming, setNaming] = useState(false)
  const list = useInfiniteQuery(assetsQuery('personal', place, 'element', folderId ?? 'root'))
  const found = useQuery(searchQuery('personal', place, words, 'element'))
  const { data: folders = [] } = useQuery(foldersQuery('personal', place, 'element'))
  const upload = usePersonalUpload('element', folderId ?? null)
  const drawings = words ? (found.data ?? []) : (list.data?.pages.flatMap(({ data }) => data) ?? [])
  if (words && drawings.length === 0) return null
  const folder = words ? undefined : folders.find(({ id }) => id === folderId)
  const rows = words ? [] : folderRows(folders, folderId, 'element')
  const actions = !words && (
    <>
      <IconButton
        size="xs"
        icon={FolderPlus}
        label={t('assets.newFolderTitle', 'New Folder')}
        onClick={() => setNaming(true)}
      />
      <IconButton
        size="xs"
        icon={Upload}
        label={t('drawings.upload', 'Upload drawings')}
        onClick={() => chooseFiles(fileClasses.element?.accept ?? '', upload)}
      />
    </>
  )
  return (
    <ElementGroup title={t('drawings.yours', 'Yours')} actions={actions}>
      {folder && (
        <div className="-ms-1 flex items-center gap-1 pb-2">
          <IconButton
            size="sm"
            icon={ArrowLeft}
            label={t('assets.backToFolders', 'Back')}
            onClick={() => setFolderId(folder.parent_id ?? undefined)}
          />
          <h4 className="min-w-0 flex-1 truncate text-sm font-medium">{folder.name}</h4>
        </div>
      )}
      {rows.map(({ id, name, item_count }) => (
        <FolderRow key={id} folder={{ name, itemCount: item_count }} onClick={() => setFolderId(id)} />
      ))}
      <AssetTiles source="personal" kind="pictures" {...{ folders, onReplace }} assets={drawings} />
      {!words && list.isLoading && <LibrarySkeleton count={2} />}
      {!words && list.isError && (
        <ErrorState
          size="panel"
          title={t('drawings.failed', 'Your drawings could not be loaded')}
          onRetry={() => void list.refetch()}
        />
      )}
      {!words && list.isSuccess && drawings.length === 0 && (
        <p className="text-sm text-muted-foreground">
          {folder
            ? t('drawings.noneInFolder', 'No drawings in this folder')
            : t('drawings.none', 'Upload drawings such as SVG files, and they stay here for your next designs')}
        </p>
      )}
      {!words && list.hasNextPage && !list.isFetchNextPageError && (
        <ReadOn key={list.data?.pages.length} onSeen={() => void list.fetchNextPage()} />
      )}
      {isNaming && <NewFolderDialog assetClass="element" parentId={folderId} onClose={() => setNaming(false)} />}
    </ElementGroup>
  )
}
