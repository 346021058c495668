import { Check, Play, Trash2 } from 'lucide-react'
import { Suspense, useRef, useState } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Tag } from '~/shared/ui/Tag'
import { TileGrid } from '~/shared/ui/TileGrid'
import { type HostPhoto, useModeration } from './eventsData'

const PhotoViewer = lazyWithRetry(() =>
  import('~/modules/events/guest/wall/PhotoViewer').then((file) => file.PhotoViewer),
)

type Props = {
  eventId: string
  photos: HostPhoto[]
  canEdit: boolean
  /** They are not shown to guests yet. */
  areWaiting?: boolean
  /** The last of them are in view. */
  onEnd: () => void
}

const squares = (width: number) => {
  const columns = Math.max(2, Math.floor(width / 180))
  return { columns, rowHeight: Math.round((width - 16 * (columns - 1)) / columns) + 36 }
}

/** Photos for the host, who lets them through or takes them away. */
export function PhotoGrid({ eventId, photos, canEdit, areWaiting = false, onEnd }: Props) {
  const { t } = useTranslation('social')
  const scroller = useRef<HTMLDivElement>(null)
  const { getUrl } = useBatchSignedUrls(
    photos.map(({ url, small_url }) => small_url ?? url),
    'event-media',
  )
  const [opened, setOpened] = useState<string>()
  const whole = photos.find(({ id }) => id === opened)
  const { getUrl: wholeUrl } = useBatchSignedUrls(whole ? [whole.url] : [], 'event-media')
  const { show, remove } = useModeration(eventId)
  const table = 'social_event_photos'
  const askToRemove = async ({ id, author_name }: HostPhoto) => {
    const name = author_name || t('aGuest', 'A guest')
    const isAgreed = await askToConfirm({
      title: t('removePhoto', 'Remove the photo by {{name}}?', { name }),
      text: t('removePhotoText', 'It leaves every screen at once.'),
      action: t('remove', 'Remove'),
    })
    if (isAgreed) remove.mutate({ table, id })
  }
  return (
    <div ref={scroller}>
      <TileGrid
        scroller={scroller}
        label={t('photos', 'Photos')}
        tiles={photos}
        shape={squares}
        onEnd={onEnd}
        drawTile={(photo) => {
          const address = getUrl(photo.small_url ?? photo.url)
          const name = photo.author_name || t('aGuest', 'A guest')
          return (
            <figure className="group/tile relative">
              <button
                type="button"
                data-file
                aria-label={t('openPhoto', 'Open the photo by {{name}}', { name })}
                onClick={() => setOpened(photo.id)}
                className="ring-inset-focus block aspect-square w-full overflow-hidden rounded-md bg-muted"
              >
                {address &&
                  (photo.kind === 'clip' && !photo.small_url ? (
                    <video src={address} preload="metadata" muted className="size-full object-cover" />
                  ) : (
                    <img
                      src={address}
                      alt={photo.caption || t('photoBy', 'Photo by {{name}}', { name })}
                      className="size-full object-cover"
                    />
                  ))}
              </button>
              {photo.kind === 'clip' && (
                <span className="on-ink absolute start-2 top-2 flex size-7 items-center justify-center rounded-full">
                  <Play size={14} aria-hidden />
                </span>
              )}
              {canEdit && (
                <span className="absolute end-2 top-2 flex gap-1">
                  {areWaiting && (
                    <IconButton
                      size="sm"
                      variant="primary"
                      icon={Check}
                      label={t('showPhoto', 'Show it')}
                      onClick={() => show.mutate({ table, ids: [photo.id] })}
                    />
                  )}
                  <span
                    className={classes(
                      !areWaiting &&
                        'opacity-0 group-focus-within/tile:opacity-100 group-hover/tile:opacity-100 pointer-coarse:opacity-100',
                    )}
                  >
                    <IconButton
                      size="sm"
                      variant="secondary"
                      icon={Trash2}
                      label={t('remove', 'Remove')}
                      onClick={() => void askToRemove(photo)}
                    />
                  </span>
                </span>
              )}
              <figcaption className="mt-1 flex items-center gap-1.5 text-xs">
                <span className="min-w-0 truncate">{name}</span>
                {photo.is_testimonial && <Tag>{t('mayShowTag', 'May be shown')}</Tag>}
              </figcaption>
            </figure>
          )
        }}
      />
      <Suspense>
        {whole && (
          <PhotoViewer
            photos={photos.map((photo) => ({
              ...photo,
              kind: photo.kind === 'clip' ? 'clip' : 'photo',
              url: (photo === whole && wholeUrl(photo.url)) || getUrl(photo.small_url ?? photo.url) || '',
              small_url: null,
              is_waiting: areWaiting,
            }))}
            id={whole.id}
            onShow={setOpened}
            onRemove={canEdit ? () => void askToRemove(whole) : undefined}
            onClose={() => setOpened(undefined)}
          />
        )}
      </Suspense>
    </div>
  )
}
