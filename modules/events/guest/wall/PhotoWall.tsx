import { ArrowUp, Clock, Play, Share } from 'lucide-react'
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { EventPhoto } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Progress } from '~/shared/ui/Progress'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import type { WaitingPhoto } from '~/modules/events/guest/adding/waitingPhotos'
import { drawnPhotos, placeInColumns, placeInRows, type Placed } from './placePhotos'

type Props = {
  photos: EventPhoto[]
  /** Of this guest, on their way. They stand first. */
  waiting: WaitingPhoto[]
  onOpen: (id: string) => void
  onShare: (photo: EventPhoto) => void
  /** The last of them are in view. */
  onEnd: () => void
}

type OnWall = { id: string; width: number | null; height: number | null; photo?: EventPhoto; waiting?: WaitingPhoto }

/** The width of the wall, and which part of it is in view, in pixels from its top. */
function useView(box: RefObject<HTMLElement | null>) {
  const [view, setView] = useState({ width: 0, top: 0, bottom: 0 })
  useLayoutEffect(() => {
    const measure = () => {
      if (!box.current) return
      const { top, width } = box.current.getBoundingClientRect()
      // In steps, so that not every pixel draws anew.
      const step = 200
      const start = Math.floor(-top / step) * step
      const next = { width, top: start, bottom: start + window.innerHeight + step }
      setView((before) =>
        before.width === next.width && before.top === next.top && before.bottom === next.bottom ? before : next,
      )
    }
    measure()
    const sizes = new ResizeObserver(measure)
    if (box.current) sizes.observe(box.current)
    window.addEventListener('scroll', measure, { passive: true })
    window.addEventListener('resize', measure)
    return () => {
      sizes.disconnect()
      window.removeEventListener('scroll', measure)
      window.removeEventListener('resize', measure)
    }
  }, [box])
  return view
}

/** Whoever has scrolled down stays in place: newer photos than the one that was first wait until they are asked for. */
function useHeldBack(photos: EventPhoto[], isAtTop: boolean) {
  const newest = photos[0]?.created_at ?? ''
  const [heldFrom, setHeldFrom] = useState(newest)
  if (isAtTop && heldFrom !== newest) setHeldFrom(newest)
  const shown = isAtTop || !heldFrom ? photos : photos.filter(({ created_at }) => created_at <= heldFrom)
  return { shown, newCount: photos.length - shown.length, showAll: () => setHeldFrom(newest) }
}

/** All photos of an event, the newest first. Only those in view are in the document. */
export function PhotoWall({ photos, waiting, onOpen, onShare, onEnd }: Props) {
  const { t } = useTranslation('social')
  const box = useRef<HTMLUListElement>(null)
  const isPhone = useMatchMedia('(width < 40rem)')
  const view = useView(box)
  const { shown, newCount, showAll } = useHeldBack(photos, view.top < 400)
  const all: OnWall[] = [
    ...waiting.map((one) => ({ id: one.id, width: one.width, height: one.height, waiting: one })),
    ...shown.map((photo) => ({ id: photo.id, width: photo.width, height: photo.height, photo })),
  ]
  const wall = view.width > 0 ? (isPhone ? placeInColumns : placeInRows)(all, view.width) : { placed: [], height: 0 }
  const isAtEnd = view.width > 0 && view.bottom > wall.height - 1000
  useEffect(() => {
    if (isAtEnd) onEnd()
  }, [isAtEnd, photos.length, onEnd])
  const toTop = () => {
    showAll()
    box.current?.scrollIntoView({ block: 'start', behavior: 'smooth' })
  }
  return (
    <>
      {newCount > 0 && (
        <div className="sticky top-14 z-sticky flex h-0 justify-center">
          <Button size="sm" variant="primary" icon={ArrowUp} onClick={toTop}>
            {t('newPhotos', {
              count: newCount,
              defaultValue_one: '{{count}} new photo',
              defaultValue_other: '{{count}} new photos',
            })}
          </Button>
        </div>
      )}
      <ul
        ref={box}
        aria-label={t('photos', 'Photos')}
        className="relative scroll-mt-40"
        style={{ height: wall.height }}
      >
        {drawnPhotos(wall, view.top, view.bottom).map(({ photo: { id, photo, waiting: own }, ...place }) => (
          <li
            key={id}
            style={styleOf(place)}
            className="group/photo absolute animate-fade overflow-hidden rounded-md bg-muted"
          >
            {photo && <Shown photo={photo} onOpen={() => onOpen(photo.id)} onShare={() => onShare(photo)} />}
            {own && <Waiting photo={own} />}
          </li>
        ))}
      </ul>
    </>
  )
}

const styleOf = ({ x, y, width, height }: Omit<Placed<unknown>, 'photo'>) => ({
  insetInlineStart: x,
  top: y,
  width,
  height,
})

function Waiting({ photo: { address, progress } }: { photo: WaitingPhoto }) {
  const { t } = useTranslation('social')
  const label = t('onItsWay', 'It is sent as soon as there is a connection')
  return (
    <>
      <img src={address} alt="" className="size-full object-cover opacity-60" />
      <span
        title={label}
        className="on-ink absolute start-2 top-2 flex size-7 items-center justify-center rounded-full"
      >
        {progress > 0 ? (
          <Progress variant="ring" label={label} value={progress} />
        ) : (
          <Clock size={16} aria-label={label} />
        )}
      </span>
    </>
  )
}

type ShownProps = { photo: EventPhoto; onOpen: () => void; onShare: () => void }

function Shown({ photo, onOpen, onShare }: ShownProps) {
  const { t } = useTranslation('social')
  const { small_url, url, kind, caption, author_name, created_at, is_waiting } = photo
  const name = author_name || t('aGuest', 'A guest')
  const hasPicture = kind === 'photo' || small_url
  return (
    <>
      <button
        type="button"
        data-photo={photo.id}
        aria-label={caption || t('photoBy', 'Photo by {{name}}', { name })}
        onClick={onOpen}
        className="ring-inset-focus block size-full"
      >
        {hasPicture && (
          <img
            src={small_url ?? url}
            alt=""
            decoding="async"
            className={classes('size-full object-cover', is_waiting && 'opacity-60')}
          />
        )}
        {kind === 'clip' && (
          <span className="on-ink absolute end-2 top-2 flex size-7 items-center justify-center rounded-full">
            <Play size={14} aria-hidden />
          </span>
        )}
      </button>
      {is_waiting ? (
        <span className="on-ink absolute inset-x-2 bottom-2 rounded-md px-3 py-2 text-xs">
          {t('hostLooksFirst', 'The host looks at it first')}
        </span>
      ) : (
        <span className="on-ink absolute inset-x-2 bottom-2 flex h-9 items-center gap-2 rounded-md ps-3 pe-1 text-xs opacity-0 transition-opacity duration-base group-focus-within/photo:opacity-100 group-hover/photo:opacity-100 pointer-coarse:hidden">
          <span className="min-w-0 truncate font-medium">{name}</span>
          <span className="flex-1 text-muted-foreground">
            <Moment value={created_at} />
          </span>
          <IconButton size="sm" icon={Share} label={t('share', 'Share')} onClick={onShare} />
        </span>
      )}
    </>
  )
}
