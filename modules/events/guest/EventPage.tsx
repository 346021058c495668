import { Camera, Eye, Images, LoaderCircle, ScanFace } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useState } from 'react'
import { LiveReactionBar } from '~/modules/events/services/reactions/LiveReactionBar'
import { LiveReactionsOverlay } from '~/modules/events/services/reactions/LiveReactionsOverlay'
import { usePresenceViewerCount } from '~/modules/events/services/usePresenceViewerCount'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { hasGoal } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { ScrollingTabs } from '~/shared/ui/ScrollingTabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import {
  addPhotos,
  firstPhotoAt,
  heldBackAt,
  loadUpload,
  type NewPhoto,
  sendPhotos,
  waitingPhotos,
} from './adding/waitingPhotos'
import { useIsKnown } from './adding/useIsKnown'
import { type Section, useSections } from './board/useSections'
import { ConfettiBurst } from './ConfettiBurst'
import { EventHead } from './EventHead'
import { useOpenedPhoto } from './photoInAddress'
import type { ShownEvent } from './shownEvent'
import { ThemeToggleButton } from './ThemeToggleButton'
import { useCelebration } from './useCelebration'
import { usePullToRefresh } from './usePullToRefresh'
import { useShownEvent } from './useShownEvent'
import { PhotoWall } from './wall/PhotoWall'
import { shareEventPhoto } from './wall/sharePhoto'

const loadSheet = () => import('./adding/AddPhotosSheet').then((file) => file.AddPhotosSheet)
const AddPhotosSheet = lazyWithRetry(loadSheet)
const loadEditor = () => import('./adding/PhotoEditor').then((file) => file.PhotoEditor)
const PhotoEditor = lazyWithRetry(loadEditor)
// What only some guests need comes when it is used.
const PhotoBooth = lazyWithRetry(() => import('./adding/PhotoBooth').then((file) => file.PhotoBooth))
const ClipRecorder = lazyWithRetry(() => import('./adding/ClipRecorder').then((file) => file.ClipRecorder))
const PhotoViewer = lazyWithRetry(() => import('./wall/PhotoViewer').then((file) => file.PhotoViewer))

type Props = { access: LinkAccess; onRefused: () => void }

export function EventPage({ access, onRefused }: Props) {
  const shown = useShownEvent(access, onRefused)
  return <QueryView query={shown.query}>{(event) => <Event access={access} event={event} shown={shown} />}</QueryView>
}

/** Sends what waits now, and whenever there is a connection again. */
function useSending(): void {
  useEffect(() => {
    const send = () => void sendPhotos()
    send()
    window.addEventListener('online', send)
    // Photos are added also where the connection is lost by then.
    const timer = setTimeout(
      () => void Promise.all([loadSheet(), loadEditor(), loadUpload()]).catch(() => undefined),
      2000,
    )
    return () => {
      clearTimeout(timer)
      window.removeEventListener('online', send)
    }
  }, [])
}

/** A photo that the host looks at first nobody tells of: its guest reads it. */
function useHeldBack(read: () => unknown): void {
  const at = useObservable(heldBackAt)
  const readAgain = useEffectEvent(read)
  useEffect(() => {
    if (at) readAgain()
  }, [at])
}

type EventProps = { access: LinkAccess; event: ShownEvent; shown: ReturnType<typeof useShownEvent> }

function Event({ access, event, shown: { query, readMore, choose } }: EventProps) {
  const { t } = useTranslation('social')
  const { board, workspace } = event
  const viewers = usePresenceViewerCount(board.id)
  const isWide = useMatchMedia('(width >= 80rem)')
  const sections = useSections({ access, board, choices: event.choices, onChoose: choose })
  const [tab, setTab] = useState('photos')
  const open = sections.find(({ value }) => value === tab)
  const isCelebrating = useCelebration(useObservable(firstPhotoAt))
  const { containerRef, pullDistance, isRefreshing } = usePullToRefresh<HTMLDivElement>({ onRefresh: query.refetch })
  useSending()
  useHeldBack(query.refetch)
  const tabs = [{ value: 'photos', label: t('photos', 'Photos'), count: board.photo_count }, ...sections]
  return (
    <CustomerFrame
      isPublic={board.settings.visibility === 'public'}
      title={`${board.name} · ${workspace.name}`}
      workspace={workspace}
      actions={
        <>
          {viewers > 0 && (
            <span
              className="tnum flex items-center gap-1.5 text-sm text-muted-foreground"
              title={t('watchingNow', 'People on this page right now')}
            >
              <Eye size={16} aria-hidden />
              <span aria-hidden className="sm:hidden">
                {viewers}
              </span>
              <span className="max-sm:sr-only">{t('watching', '{{count}} watching', { count: viewers })}</span>
            </span>
          )}
          <ThemeToggleButton />
        </>
      }
    >
      <div
        ref={containerRef}
        className={classes(
          'group/page flex-1 bg-card',
          isWide && sections.length > 0 ? 'grid grid-cols-[minmax(0,1fr)_var(--spacing-panel)]' : 'flex flex-col',
        )}
      >
        <main className="flex min-w-0 flex-1 flex-col">
          <span
            style={{ height: pullDistance }}
            className="flex items-center justify-center overflow-hidden text-muted-foreground"
          >
            <LoaderCircle size={20} aria-hidden className={isRefreshing ? 'animate-spin' : undefined} />
          </span>
          <EventHead board={board} />
          {!isWide && sections.length > 0 && (
            <div className="sticky top-0 z-sticky bg-card [--ground:hsl(var(--card))]">
              <ScrollingTabs
                isPageWide
                label={board.name}
                tabs={tabs}
                value={open ? tab : 'photos'}
                onChange={setTab}
              />
            </div>
          )}
          <div className="flex-1 px-1.5 py-1.5 sm:px-4 md:px-6">
            {open && !isWide ? (
              <section aria-label={open.label} className="mx-auto max-w-form px-2.5 py-4">
                {open.content}
              </section>
            ) : (
              <Photos access={access} event={event} onEnd={readMore} />
            )}
          </div>
          <Foot access={access} event={event} onAdd={() => setTab('photos')} />
        </main>
        {isWide && sections.length > 0 && <Aside sections={sections} />}
      </div>
      <ConfettiBurst trigger={isCelebrating} />
      <LiveReactionsOverlay eventId={board.id} enabled={board.status === 'live'} />
    </CustomerFrame>
  )
}

const Aside = ({ sections }: { sections: Section[] }) => (
  <aside className="sticky top-0 max-h-dvh overflow-y-auto border-s bg-background">
    {sections.map(({ value, label, count, content }) => (
      <section key={value} aria-label={label} className="border-b px-5 py-6 last:border-0">
        <h2 className="mb-3 text-sm font-semibold">
          {label} {count !== undefined && <span className="tnum font-normal text-subtle-foreground">{count}</span>}
        </h2>
        {content}
      </section>
    ))}
  </aside>
)

function Photos({ access, event, onEnd }: { access: LinkAccess; event: ShownEvent; onEnd: () => void }) {
  const { t } = useTranslation('social')
  const { board, photos, linked } = event
  const known = new Set(photos.map(({ id }) => id))
  const waiting = useObservable(waitingPhotos).filter(({ id, event: code }) => code === access.link && !known.has(id))
  const opened = useOpenedPhoto()
  const share = (photo: (typeof photos)[number]) => void shareEventPhoto(photo, board)
  const isLinked = linked !== undefined && linked.id === opened.id && !photos.some(({ id }) => id === linked.id)
  if (photos.length === 0 && waiting.length === 0)
    return board.status === 'live' ? (
      <EmptyState
        icon={Images}
        title={t('firstIsYours', 'Add the first photo')}
        text={t('firstIsYoursText', 'All guests see it here, and on the big screen.')}
      />
    ) : (
      <EmptyState icon={Images} title={t('noPhotos', 'No photos were added')} />
    )
  return (
    <>
      <PhotoWall photos={photos} waiting={waiting} onOpen={opened.open} onShare={share} onEnd={onEnd} />
      {opened.id && (
        <Suspense>
          <PhotoViewer
            photos={isLinked ? [linked] : photos}
            id={opened.id}
            onShow={opened.open}
            onShare={share}
            onClose={opened.close}
          />
        </Suspense>
      )}
    </>
  )
}

type Adding = { step: 'choose' | 'booth' | 'clip' } | { step: 'edit'; files: File[] }

type FootProps = { access: LinkAccess; event: ShownEvent; onAdd: () => void }

/** What guests do: it stays at the foot of the page, and makes room for the keyboard. */
function Foot({ access, event: { board }, onAdd }: FootProps) {
  const { t } = useTranslation('social')
  const isKnown = useIsKnown(board)
  const [adding, setAdding] = useState<Adding>()
  const close = () => setAdding(undefined)
  const look =
    'sticky bottom-0 z-sticky flex min-h-16 items-center gap-2 border-t bg-card px-3 pb-[var(--safe-area-inset-bottom)] md:px-6'
  if (board.status === 'ended')
    return (
      <footer className={classes(look, 'justify-center text-base text-muted-foreground')}>
        {t('hasEnded', 'This event has ended')}
      </footer>
    )
  const { features, settings } = board
  const takesPhotos = settings.guest_upload !== 'none'
  const add = (photos: NewPhoto[]) => {
    // There a photo says that it is on its way, waits for a connection or is looked at first.
    onAdd()
    return addPhotos(access.link, photos)
  }
  const addClips = async (files: File[]) => {
    const { withPoster } = await import('./adding/cameraStream')
    await add(await Promise.all(files.map(withPoster)))
  }
  const edit = (files: File[]) => {
    const photos = files.filter(({ type }) => !type.startsWith('video/'))
    const clips = files.filter(({ type }) => type.startsWith('video/'))
    if (clips.length > 0) void addClips(clips)
    setAdding(photos.length > 0 ? { step: 'edit', files: photos } : undefined)
  }
  return (
    <footer className={classes(look, 'pointer-coarse:group-has-[input:focus,textarea:focus]/page:hidden')}>
      <LiveReactionBar eventId={board.id} />
      <span className="flex-1" />
      {takesPhotos && (
        <>
          {features.photo_booth && (
            <span className="max-sm:hidden">
              <Button size="lg" icon={ScanFace} onClick={() => setAdding({ step: isKnown ? 'booth' : 'choose' })}>
                {t('photoBooth', 'Photo booth')}
              </Button>
            </span>
          )}
          <Button size="lg" variant="primary" icon={Camera} onClick={() => setAdding({ step: 'choose' })}>
            {t('addPhotos', 'Add photos')}
          </Button>
        </>
      )}
      <Suspense>
        {adding?.step === 'choose' && (
          <AddPhotosSheet
            access={access}
            board={board}
            onFiles={edit}
            onCamera={(step) => setAdding({ step })}
            onClose={close}
          />
        )}
        {adding?.step === 'booth' && <PhotoBooth onTake={edit} onClose={close} />}
        {adding?.step === 'clip' && (
          <ClipRecorder asksToShow={hasGoal(settings, 'testimonials')} onAdd={add} onClose={close} />
        )}
        {adding?.step === 'edit' && <PhotoEditor files={adding.files} onAdd={add} onClose={close} />}
      </Suspense>
    </footer>
  )
}
