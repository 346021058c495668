/*
 * Draws the rows of a library as tiles and ties each to placing, replacing, describing, moving and
 * deleting. Pictures and signed film addresses are looked up for the whole list, while the tiles
 * of a row are built in a function that WhenSeen calls. Placing goes through usePlacing; moving
 * and deleting are mutations on personal files. Two pieces of state hold the row that an open
 * dialog is about.
 */
import { FolderPlus, ImageIcon, PencilLine, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWaitingFiles } from '~/packages/core/offline/useWaitingFiles'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import type { AssetSource } from '~/shared/brand/assets/brandAssets'
import type { AssetFolder, BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { useDeletePersonalAsset, useMovePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { AssetTile } from './AssetTile'
import { DescriptionDialog } from './DescriptionDialog'
import type { MediaKind } from './mediaSearch'
import { NewFolderDialog } from './NewFolderDialog'
import { descriptionOf, fileOf } from './pictureFile'
import { rowsOfTiles } from './rowsOfTiles'
import { useReplaceable } from './useReplaceable'
import { isStored, type ReplaceGraphics, usePlacing } from './usePlacing'

type Props = {
  source: AssetSource
  kind: MediaKind
  assets: BrandAssetRow[]
  folders: AssetFolder[]
  /** Takes drawings in the place of chosen graphics of whatever kind. */
  onReplace?: ReplaceGraphics
}

/** The files of a library, two in a row, with all that can be done with each. */
export function AssetTiles({ source, kind, assets, folders, onReplace }: Props) {
  const { t } = useTranslation('editor')
  const isVideo = kind === 'videos'
  // Undefined where nothing fitting is chosen; the tiles then offer no replacing unless onReplace
  // is given.
  const target = useReplaceable(isVideo ? 'video' : 'image')
  const placing = usePlacing(source)
  const waiting = useWaitingFiles()
  const pictureOf = useAssetPictures(assets, { isWhole: true })
  // A film without a picture of its own shows its beginning.
  const withoutPicture = isVideo ? assets.filter((asset) => !pictureOf(asset)) : []
  // Only films without a picture need their file signed for the tile. Those without a storage key
  // add nothing to the request, as flatMap drops the empty list.
  const { getUrl } = useBatchSignedUrls(withoutPicture.flatMap((asset) => fileOf(asset).storageKey ?? []))
  // A stored film gives its signed address, or undefined as long as there is none; a film without
  // a storage key gives its plain address.
  const filmOf = (asset: BrandAssetRow) => {
    const { storageKey, address } = fileOf(asset)
    return storageKey ? (getUrl(storageKey) ?? undefined) : address
  }
  const [described, setDescribed] = useState<BrandAssetRow>()
  // The row whose menu asked for a new folder. It is kept while the dialog is open, since the move
  // can only follow once onMade brings the id of the folder.
  const [filed, setFiled] = useState<BrandAssetRow>()
  const move = useMovePersonalAsset({ failureTitle: t('assets.notMoved', 'The image could not be moved') })
  const remove = useDeletePersonalAsset({ failureTitle: t('assets.notDeleted', 'The image could not be deleted') })
  // Films and pictures have their own pair of actions, chosen here once so that the tiles below
  // need not tell them apart.
  const [add, replace] = isVideo ? [placing.addFilm, placing.replaceFilm] : [placing.addPicture, placing.replacePicture]
  const { setBackground } = placing

  // A given onReplace goes before the chosen target. With neither, the result is undefined instead
  // of a function that does nothing, and the tile receives no replace action.
  const replaceBy = (asset: BrandAssetRow) => {
    if (onReplace) return () => void placing.replaceByDrawing(asset, onReplace)
    return target === undefined ? undefined : () => void replace(target, asset)
  }

  // The file is deleted only after the question is answered with yes; otherwise nothing is sent.
  async function askToDelete({ id, name }: BrandAssetRow): Promise<void> {
    const title = t('assets.deleteTitle', 'Delete “{{name}}” from your files?', { name })
    const text = t('assets.deleteText', 'Designs that show it keep it.')
    const isSure = await askToConfirm({ title, text, action: t('sharedImagesPanel.delete', 'Delete'), danger: true })
    if (isSure) remove.mutate(id)
  }
  // Conditions that fail leave false in the list rather than a shorter list. A stored brand
  // picture in an editor with page backgrounds yields two entries and three times false; a
  // personal one also gets the folders, a line and Delete.
  const entriesOf = (asset: BrandAssetRow): MenuEntry[] => [
    !isVideo &&
      setBackground && {
        label: t('media.setBackground', 'Set as page background'),
        icon: ImageIcon,
        onSelect: () => void setBackground(asset),
      },
    isStored(asset) && {
      label: t('assets.describe', 'Describe…'),
      icon: PencilLine,
      onSelect: () => setDescribed(asset),
    },
    source === 'personal' && {
      label: t('assets.moveTo', 'Move to'),
      icon: FolderPlus,
      entries: [
        {
          label: t('assets.noFolder', 'No folder'),
          checked: asset.folder_id === null,
          // Null takes the file out of its folder, just as null in folder_id is what ticks this
          // entry.
          onSelect: () => move.mutate({ id: asset.id, folderId: null }),
        },
        ...folders.map(({ id, name }) => ({
          label: name,
          checked: asset.folder_id === id,
          onSelect: () => move.mutate({ id: asset.id, folderId: id }),
        })),
        'line',
        { label: t('assets.newFolder', 'New folder…'), icon: Plus, onSelect: () => setFiled(asset) },
      ],
    },
    source === 'personal' && 'line',
    source === 'personal' && {
      label: t('sharedImagesPanel.delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => void askToDelete(asset),
    },
  ]
  return (
    <>
      {rowsOfTiles(assets, kind).map(({ tiles, shape }) => (
        <WhenSeen key={tiles[0]?.id} className={`-mx-1 grid grid-cols-2 content-start ${shape}`}>
          {() =>
            tiles.map((asset) => {
              // Waiting files are recognised by their storage key. Such a tile has an empty menu,
              // but it can still be added or take the place of something.
              const isWaiting = waiting.has(fileOf(asset).storageKey ?? '')
              return (
                <AssetTile
                  key={asset.id}
                  asset={asset}
                  isVideo={isVideo}
                  picture={pictureOf(asset)}
                  filmAddress={filmOf(asset)}
                  description={descriptionOf(asset)}
                  isWaiting={isWaiting}
                  // What is not stored yet can be used, but not filed.
                  entries={isWaiting ? [] : entriesOf(asset)}
                  onAdd={(place) => void add(asset, place)}
                  onReplace={replaceBy(asset)}
                />
              )
            })
          }
        </WhenSeen>
      ))}
      {described && <DescriptionDialog source={source} asset={described} onClose={() => setDescribed(undefined)} />}
      {filed && (
        <NewFolderDialog
          assetClass={filed.asset_class ?? 'image'}
          onClose={() => setFiled(undefined)}
          onMade={(folderId) => move.mutate({ id: filed.id, folderId })}
        />
      )}
    </>
  )
}
