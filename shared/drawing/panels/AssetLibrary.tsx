import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { FolderPlus, Images, PencilLine, Plus, RefreshCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { type AssetSource, assetsQuery, foldersQuery, searchQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace, useDeletePersonalAsset, useMovePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { useOfActiveKit } from '~/shared/brand/assets/useOfActiveKit'
import { useSettledText } from '~/shared/records/useSettledText'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'
import { showToast } from '~/shared/ui/showToast'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { AssetTile } from './AssetTile'
import { assetGroups, rowsOfTiles } from './assetGroups'
import { carry } from './carrying'
import { DescriptionDialog } from './DescriptionDialog'
import { NewFolderDialog } from './NewFolderDialog'
import { descriptionOf, fileOf, naturalSize } from './pictureFile'
import { ReadOn } from './ReadOn'

const pictureClasses = 'image,logo,element'

/** A logo that is no asset yet: its address is its id. */
const logoAsset = ({ name, url }: { name: string; url: string }): BrandAssetRow => {
  const unknown = { mime_type: null, folder_id: null, data: null, tags: null }
  return { id: url, name, file_url: url, asset_class: 'logo', ...unknown }
}

type Props = {
  source: AssetSource
  /** The chosen picture, where what is picked takes its place. */
  target?: string
  /** What to do where there are none. */
  emptyHint: string
  /** Logos that stand in until the library has one of its own. */
  firstLogos?: { name: string; url: string }[]
}

/** Pictures of the brand or a person's own, by their folders, to be placed in whatever is open. */
export function AssetLibrary({ source, target, emptyHint, firstLogos = [] }: Props) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const place = useAssetPlace()
  const [search, setSearch] = useState('')
  const typing = useSettledText(search, setSearch)
  const words = search.trim()
  const list = useInfiniteQuery(assetsQuery(source, place, pictureClasses))
  const found = useQuery(searchQuery(source, place, words))
  const { data: folders = [] } = useQuery(foldersQuery(source, place))
  const shown = words ? (found.data ?? []) : (list.data?.pages.flatMap(({ data }) => data) ?? [])
  const isOfKit = useOfActiveKit()
  const stored = shown.filter(({ id, file_url }) => file_url && (source !== 'brand' || isOfKit(id)))
  const hasLogos = !!words || !list.isSuccess || stored.some(({ asset_class }) => asset_class === 'logo')
  const pictures = [...(hasLogos ? [] : firstLogos.map(logoAsset)), ...stored]
  const { getUrl } = useBatchSignedUrls(pictures.flatMap((picture) => fileOf(picture).storageKey ?? []))
  const [described, setDescribed] = useState<BrandAssetRow>()
  const [filed, setFiled] = useState<BrandAssetRow>()
  const move = useMovePersonalAsset({ failureTitle: t('assets.notMoved', 'The picture could not be moved') })
  const remove = useDeletePersonalAsset({ failureTitle: t('assets.notDeleted', 'The picture could not be deleted') })

  const isStored = ({ id, file_url }: BrandAssetRow) => id !== file_url
  const addressOf = (asset: BrandAssetRow) => {
    const { storageKey, address } = fileOf(asset)
    return (storageKey ? getUrl(storageKey) : address) ?? ''
  }
  async function add(asset: BrandAssetRow, at: unknown = adapter.placeNow?.()): Promise<void> {
    const [url, { storageKey }] = [addressOf(asset), fileOf(asset)]
    const size = await naturalSize(url)
    const put = (asset.asset_class === 'logo' && adapter.addLogo) || adapter.addImage
    put(url, asset.name, { ...size, storageKey, insertAsNew: true, place: at })
    showToast({ id: 'placed', title: t('i18n.imageAdded', 'Image added') })
  }
  function replace(id: string, asset: BrandAssetRow): void {
    const brand = source === 'brand' && isStored(asset) ? { brandAssetId: asset.id, brandAssetClass: 'image' } : {}
    const { storageKey } = fileOf(asset)
    const isDone = adapter.replaceImage(id, addressOf(asset), asset.name, { storageKey, ...brand })
    if (isDone === false) {
      showToast({ kind: 'info', title: t('permissions.lockedImageReplace', "This image can't be replaced") })
    } else showToast({ id: 'placed', title: t('i18n.imageReplaced', 'Image replaced') })
  }
  const entriesOf = (asset: BrandAssetRow): MenuEntry[] => [
    { label: t('sharedImagesPanel.addToCanvas', 'Add to canvas'), icon: Plus, onSelect: () => void add(asset) },
    target !== undefined && {
      label: t('assets.replace', 'Replace the selected picture'),
      icon: RefreshCw,
      onSelect: () => replace(target, asset),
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
      onSelect: async () => {
        const title = t('assets.deleteTitle', 'Delete “{{name}}” from your files?', { name: asset.name })
        const text = t('assets.deleteText', 'Designs that show it keep it.')
        if (await askToConfirm({ title, text, action: t('sharedImagesPanel.delete', 'Delete'), danger: true })) {
          remove.mutate(asset.id)
        }
      },
    },
  ]
  const query = words ? found : list
  const groups = assetGroups(pictures, folders, t('assets.logos', 'Logos'))
  return (
    <>
      {(pictures.length > 0 || words) && (
        <div className="pb-2">
          <SearchField size="sm" label={t('assets.search', 'Search pictures')} {...typing} />
        </div>
      )}
      {groups.map(({ key, name, assets }) => (
        <section key={key} aria-label={name || undefined}>
          {name && <h4 className="pt-2 pb-1 text-xs text-muted-foreground">{name}</h4>}
          {rowsOfTiles(assets).map(({ tiles, shape }) => (
            <WhenSeen key={tiles[0]?.id} className={`-mx-1 grid grid-cols-3 content-start ${shape}`}>
              {() =>
                tiles.map((asset) => (
                  <AssetTile
                    key={asset.id}
                    name={asset.name}
                    description={descriptionOf(asset)}
                    address={addressOf(asset)}
                    isSign={asset.asset_class !== 'image'}
                    entries={entriesOf(asset)}
                    onAdd={() => (target === undefined ? void add(asset) : replace(target, asset))}
                    onDrag={(event) => carry(event, (at) => void add(asset, at))}
                  />
                ))
              }
            </WhenSeen>
          ))}
        </section>
      ))}
      {query.isError && (
        <ErrorState
          size="panel"
          title={t('assets.failed', 'The pictures could not be loaded')}
          onRetry={() => void query.refetch()}
        />
      )}
      {query.isLoading && <Skeleton rows={3} size="panel" />}
      {query.isSuccess && pictures.length === 0 && (
        <EmptyState
          size="panel"
          icon={Images}
          title={
            words
              ? t('assets.noneFound', 'No picture is called “{{words}}”', { words })
              : t('assets.none', 'No pictures yet')
          }
          text={words ? undefined : emptyHint}
        />
      )}
      {!words && list.hasNextPage && !list.isFetchNextPageError && (
        <ReadOn key={list.data?.pages.length} onSeen={() => void list.fetchNextPage()} />
      )}
      {described && <DescriptionDialog source={source} asset={described} onClose={() => setDescribed(undefined)} />}
      {filed && (
        <NewFolderDialog
          onClose={() => setFiled(undefined)}
          onMade={(folderId) => move.mutate({ id: filed.id, folderId })}
        />
      )}
    </>
  )
}
