import { useInfiniteQuery } from '@tanstack/react-query'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { assetsQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import type { ElementPatch } from '~/shared/drawing/page/element'
import { fileOf } from '~/shared/drawing/panels/pictureFile'
import { youtubeAddress, youtubeIdOf } from '~/shared/drawing/panels/youtube'
import { Button } from '~/shared/ui/Button'
import { FilmPreview } from './FilmPreview'

type Props = {
  /** Ids of brand folders, or "all". */
  folders: string[]
  current?: string
  disabled?: boolean
  /** Of its films, in place of pictures. */
  isOfVideos?: boolean
  onPick: (picture: ElementPatch & { imageSrc: string }, name: string) => void
}

/** The pictures of the brand that a template leaves to choose from. */
export function FolderPictures({ folders: chosen, current, disabled, isOfVideos, onPick }: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const place = useAssetPlace()
  const { data, hasNextPage, isFetchingNextPage, fetchNextPage, isPending } = useInfiniteQuery(
    assetsQuery('brand', place, isOfVideos ? 'video' : 'image,logo,element', undefined, chosen),
  )
  const pictures = (data?.pages ?? [])
    .flatMap((page) => page.data)
    .filter((asset) => asset.file_url || youtubeIdOf(asset))
  const pictureOf = useAssetPictures(pictures, { isWhole: true })
  const { getUrl } = useBatchSignedUrls(pictures.flatMap((picture) => fileOf(picture).storageKey ?? []))
  if (isPending) return <div className="h-16 animate-skeleton rounded-md bg-muted" />
  return (
    <fieldset className="grid min-w-0 gap-1.5" disabled={disabled}>
      <legend className="pb-1.5 text-xs text-muted-foreground">
        {isOfVideos ? t('film.ofBrand', 'Videos of the brand') : t('picture.ofBrand', 'Images of the brand')}
      </legend>
      {pictures.length === 0 && (
        <p className="text-sm text-muted-foreground">{t('picture.noneOfBrand', 'There are none in its folders yet')}</p>
      )}
      <div className="max-h-60 overflow-y-auto p-0.5">
        <div className="grid grid-cols-4 content-start gap-1.5">
          {pictures.map((picture) => {
            const { storageKey, address } = fileOf(picture)
            const film = isOfVideos && youtubeIdOf(picture)
            const src = film ? youtubeAddress(film) : ((storageKey ? getUrl(storageKey) : address) ?? '')
            const shown = film ? '' : pictureOf(picture)
            return (
              <button
                key={picture.id}
                type="button"
                aria-label={picture.name}
                title={picture.name}
                aria-pressed={(storageKey ?? src) === current}
                disabled={!src}
                onClick={() => {
                  design.offered.add(storageKey ?? src)
                  onPick({ imageSrc: src, imageStorageKey: storageKey }, picture.name)
                }}
                className="aspect-square overflow-hidden rounded-sm bg-muted ring-1 ring-border disabled:opacity-50 aria-pressed:ring-2 aria-pressed:ring-primary"
              >
                {shown ? (
                  <img src={toRenderImageUrl(shown, 128)} alt="" loading="lazy" className="size-full object-cover" />
                ) : isOfVideos && src ? (
                  <FilmPreview src={src} />
                ) : (
                  <span className="line-clamp-3 p-1 text-2xs text-muted-foreground">{picture.name}</span>
                )}
              </button>
            )
          })}
        </div>
      </div>
      {hasNextPage && (
        <Button size="sm" loading={isFetchingNextPage} onClick={() => fetchNextPage()}>
          {t('picture.more', 'More images')}
        </Button>
      )}
    </fieldset>
  )
}
