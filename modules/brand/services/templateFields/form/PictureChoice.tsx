import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { FieldPermissions } from '~/modules/brand/services/templateFields/templateField'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { assetsQuery, type AssetSource, foldersQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { type UploadedMedia, uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import { fileOf } from '~/shared/drawing/panels/pictureFile'
import { stockQuery } from '~/shared/drawing/panels/stockData'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { useSettled } from '~/shared/ui/useSettled'

/** A picture that somebody chose, by its address or its key. */
export type ChosenPicture = { name: string; from?: string; upload?: UploadedMedia }

type OnPick = (value: string, picture: ChosenPicture) => void
type TileProps = { name: string; src: string; isFilm?: boolean; onPick: () => void }

const Tile = ({ name, src, isFilm, onPick }: TileProps) => (
  <button
    type="button"
    aria-label={name}
    title={name}
    disabled={!src && !isFilm}
    onClick={onPick}
    className="aspect-square overflow-hidden rounded-sm bg-muted ring-1 ring-border hover:ring-input disabled:opacity-50"
  >
    {src ? (
      <img src={toRenderImageUrl(src, 128)} alt="" loading="lazy" className="size-full object-cover" />
    ) : (
      isFilm && <span className="line-clamp-3 p-1 text-2xs text-muted-foreground">{name}</span>
    )}
  </button>
)

const Tiles = ({ children }: { children: ReactNode }) => (
  <div className="max-h-64 overflow-y-auto p-0.5">
    <div className="grid grid-cols-4 content-start gap-1.5">{children}</div>
  </div>
)

type LibraryProps = { source: AssetSource; isFilm?: boolean; folderIds?: string[]; onPick: OnPick }

/** Pictures of the brand, or a person's own; of the brand only those in the folders that the template names. */
function Library({ source, isFilm, folderIds, onPick }: LibraryProps) {
  const { t } = useTranslation('templates')
  const place = useAssetPlace()
  const query = useInfiniteQuery(
    assetsQuery(source, place, isFilm ? 'video' : 'image,logo,element', undefined, folderIds),
  )
  const { data: folders = [] } = useQuery(foldersQuery(source, place))
  const pictures = (query.data?.pages ?? []).flatMap((page) => page.data).filter((asset) => asset.file_url)
  const pictureOf = useAssetPictures(pictures, { isWhole: true })
  if (query.isPending) return <div className="h-24 animate-skeleton rounded-md bg-muted" />
  if (query.isError)
    return (
      <ErrorState
        size="inline"
        title={
          isFilm
            ? t('fill.noFilms', 'The videos could not be loaded')
            : t('fill.noPictures', 'The images could not be loaded')
        }
        onRetry={() => void query.refetch()}
      />
    )
  if (pictures.length === 0)
    return (
      <p className="py-4 text-sm text-muted-foreground">
        {isFilm ? t('fill.emptyOfFilms', 'No videos here yet') : t('fill.emptyLibrary', 'No images here yet')}
      </p>
    )
  return (
    <Tiles>
      {pictures.map((asset) => {
        const { storageKey } = fileOf(asset)
        const from = folders.find(({ id }) => id === asset.folder_id)?.name
        return (
          <Tile
            key={asset.id}
            name={asset.name}
            src={pictureOf(asset)}
            isFilm={isFilm}
            onPick={() => onPick(storageKey ?? asset.file_url ?? '', { name: asset.name, from })}
          />
        )
      })}
      {query.hasNextPage && (
        <span className="col-span-4">
          <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
            {isFilm ? t('fill.moreFilms', 'More videos') : t('fill.morePictures', 'More images')}
          </Button>
        </span>
      )}
    </Tiles>
  )
}

/** The pictures that the author of a template lists one by one. */
function Listed({ list, isFilm, onPick }: { list: string[]; isFilm?: boolean; onPick: OnPick }) {
  const { t } = useTranslation('templates')
  const { getUrl } = useBatchSignedUrls(list.filter((picture) => !resolveMediaSrc(picture)))
  return (
    <Tiles>
      {list.map((picture, index) => {
        const number = index + 1
        const name = isFilm
          ? t('fill.filmNumber', 'Video {{number}}', { number })
          : t('fill.pictureNumber', 'Image {{number}}', { number })
        // A film is no picture that a tile could show.
        const src = isFilm ? '' : resolveMediaSrc(picture) || (getUrl(picture) ?? '')
        return <Tile key={picture} {...{ name, src, isFilm }} onPick={() => onPick(picture, { name })} />
      })}
    </Tiles>
  )
}

function Stock({ onPick }: { onPick: OnPick }) {
  const { t } = useTranslation('templates')
  const [typed, setTyped] = useState('')
  const words = useSettled(typed.trim(), 400)
  const { data, isPending, isError, refetch } = useInfiniteQuery(stockQuery('photos', words))
  const pages = data?.pages ?? []
  if (pages[0]?.isConnected === false)
    return (
      <p className="py-4 text-sm text-muted-foreground">
        {t('fill.noStock', 'No provider of stock photos is connected')}
      </p>
    )
  return (
    <div className="grid gap-2">
      <SearchField size="sm" label={t('fill.searchStock', 'Search stock photos')} value={typed} onChange={setTyped} />
      {isPending && <div className="h-24 animate-skeleton rounded-md bg-muted" />}
      {isError && (
        <ErrorState
          size="inline"
          title={t('fill.noPictures', 'The images could not be loaded')}
          onRetry={() => void refetch()}
        />
      )}
      <Tiles>
        {pages
          .flatMap(({ photos }) => photos)
          .map(({ id, alt, photographer, src }) => {
            const name = alt || photographer
            const pick = () => onPick(src.large2x ?? src.large, { name, from: photographer })
            return <Tile key={id} name={name} src={src.medium ?? src.large} onPick={pick} />
          })}
      </Tiles>
    </div>
  )
}

/** Keeps a file of this device for designs. */
function useUpload(onPick: OnPick, isFilm?: boolean) {
  const { t } = useTranslation('templates')
  const { userId } = useAssetPlace()
  const [isStoring, setStoring] = useState(false)
  const store = async (file: File) => {
    setStoring(true)
    const upload = await uploadToAssetsBucket(file, userId).catch(() => null)
    setStoring(false)
    if (upload) onPick(upload.storageKey, { name: file.name.replace(/\.[^.]+$/, ''), upload })
    else {
      const title = isFilm
        ? t('fill.filmNotStored', 'The video could not be saved')
        : t('fill.notStored', 'The image could not be saved')
      showToast({ kind: 'error', title })
    }
  }
  return { isStoring, choose: () => chooseFile(isFilm ? 'video/*' : 'image/*', (file) => void store(file)) }
}

type Props = {
  permissions: FieldPermissions | undefined
  /** Offers films in place of pictures. */
  isFilm?: boolean
  onPick: OnPick
}

/** Another picture, from wherever the author of the template allows one. */
export function PictureChoice({ permissions, isFilm, onPick }: Props) {
  const { t } = useTranslation('templates')
  const { isStoring, choose } = useUpload(onPick, isFilm)
  const { allowedAssetIds: list = [], allowedFolderIds: folderIds } = permissions ?? {}
  const sources = [
    list.length > 0 && { value: 'listed' as const, label: t('fill.listed', 'Offered') },
    permissions?.allowWorkspaceAssets !== false && { value: 'brand' as const, label: t('fill.brand', 'Brand') },
    permissions?.allowPersonalAssets !== false && { value: 'personal' as const, label: t('fill.own', 'My own') },
    !isFilm && permissions?.allowStockImages !== false && { value: 'stock' as const, label: t('fill.stock', 'Stock') },
  ].filter((source) => source !== false)
  const [wanted, setShown] = useState(sources[0]?.value)
  const shown = sources.find(({ value }) => value === wanted)?.value ?? sources[0]?.value
  return (
    <div className="grid gap-3">
      {sources.length > 1 && shown && (
        <Tabs
          variant="segmented"
          label={t('fill.sources', 'Where it comes from')}
          value={shown}
          onChange={setShown}
          tabs={sources}
        />
      )}
      {shown === 'listed' && <Listed {...{ list, isFilm, onPick }} />}
      {shown === 'brand' && <Library source="brand" folderIds={folderIds} {...{ isFilm, onPick }} />}
      {shown === 'personal' && <Library source="personal" {...{ isFilm, onPick }} />}
      {shown === 'stock' && <Stock onPick={onPick} />}
      {permissions?.allowUploads !== false && (
        <Button icon={Upload} loading={isStoring} onClick={choose}>
          {t('fill.upload', 'From this device')}
        </Button>
      )}
    </div>
  )
}
