import { ChevronLeft, ChevronRight, Share, Trash2 } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import type { EventPhoto } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { InkWindow } from '~/shared/ui/InkWindow'
import { Moment } from '~/shared/ui/Moment'
import { useSwipeGesture } from '~/shared/ui/useSwipeGesture'

type Props = {
  photos: EventPhoto[]
  id: string
  onShow: (id: string) => void
  /** Where it can be handed on. */
  onShare?: (photo: EventPhoto) => void
  /** Where a host may take it away. */
  onRemove?: (photo: EventPhoto) => void
  onClose: () => void
}

/** One photo as large as the window. Arrows and fingers lead on. */
export function PhotoViewer({ photos, id, onShow, onShare, onRemove, onClose }: Props) {
  const { t } = useTranslation('social')
  const at = photos.findIndex((photo) => photo.id === id)
  const photo = photos[at]
  const [before, after] = [photos[at - 1], photos[at + 1]]
  const show = (next: EventPhoto | undefined) => next && onShow(next.id)
  const swipe = useSwipeGesture({ onSwipeLeft: () => show(after), onSwipeRight: () => show(before) })
  if (!photo) return null
  const leadOn = (event: KeyboardEvent) => {
    const isMirrored = getComputedStyle(event.currentTarget).direction === 'rtl'
    if (event.key === 'ArrowLeft') show(isMirrored ? after : before)
    if (event.key === 'ArrowRight') show(isMirrored ? before : after)
  }
  const name = photo.author_name || t('aGuest', 'A guest')
  return (
    <InkWindow
      title={name}
      backLabel={t('backToPhotos', 'Back to all photos')}
      note={
        <>
          <span className="min-w-0 truncate md:hidden">{name}</span>
          <span className="text-sm text-muted-foreground">
            <Moment value={photo.created_at} />
          </span>
        </>
      }
      tools={
        <>
          {onShare && (
            <IconButton icon={Share} iconSize={18} label={t('share', 'Share')} onClick={() => onShare(photo)} />
          )}
          {onRemove && (
            <IconButton icon={Trash2} iconSize={18} label={t('remove', 'Remove')} onClick={() => onRemove(photo)} />
          )}
        </>
      }
      onKeyDown={leadOn}
      onClose={onClose}
    >
      <figure {...swipe} className="flex min-h-0 flex-1 flex-col items-center gap-3 p-3 md:px-16">
        {photo.kind === 'clip' ? (
          // Guests film what they see; nobody writes it down.
          // oxlint-disable-next-line jsx-a11y/media-has-caption
          <video
            key={photo.id}
            src={photo.url}
            poster={photo.small_url ?? undefined}
            controls
            autoPlay
            playsInline
            className="min-h-0 max-w-full flex-1 rounded-md"
          />
        ) : (
          <img
            key={photo.id}
            src={photo.url}
            alt={photo.caption || t('photoBy', 'Photo by {{name}}', { name })}
            className="min-h-0 max-w-full flex-1 animate-fade rounded-md object-contain"
          />
        )}
        {photo.caption && <figcaption className="max-w-read text-center text-base">{photo.caption}</figcaption>}
      </figure>
      <span className="absolute inset-y-0 start-3 flex items-center max-md:hidden">
        {before && (
          <IconButton
            size="lg"
            variant="soft"
            icon={ChevronLeft}
            label={t('previousPhoto', 'Previous photo')}
            onClick={() => show(before)}
          />
        )}
      </span>
      <span className="absolute inset-y-0 end-3 flex items-center max-md:hidden">
        {after && (
          <IconButton
            size="lg"
            variant="soft"
            icon={ChevronRight}
            label={t('nextPhoto', 'Next photo')}
            onClick={() => show(after)}
          />
        )}
      </span>
    </InkWindow>
  )
}
