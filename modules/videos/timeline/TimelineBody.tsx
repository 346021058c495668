/*
 * Lays out the ruler, the slides and the tracks in one scrolling area and keeps it in step with
 * the player. Scrolling and resizing update a coarse range in pixels, which decides the clips to
 * mount and is passed on to the ruler and the rows. On wide screens the view follows the playhead
 * only while playing. On phones the two are tied both ways: player time sets the scroll position,
 * and scrolling by hand while paused seeks. Drops are turned into a time, a track and a clip
 * before they are handed on.
 */
import { type DragEvent, type RefObject, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { clipsOf, endOf, findClip, inRowOrder, lengthOf } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useClipEntries } from '~/modules/videos/screen/useClipEntries'
import { useTakeFiles } from '~/modules/videos/screen/useTakeFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isCarried, putDown } from '~/shared/drawing/panels/carrying'
import { useObservable } from '~/shared/editor/observable'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { classes } from '~/shared/ui/classes'
import { Ruler } from './Ruler'
import { SlidesRow } from './SlidesRow'
import { mountedClips, type Range } from './timelineView'
import { TrackRow } from './TrackRow'
import { useAtPlayhead } from './useAtPlayhead'
import { useLead } from './useLead'
import { useTimelineZoom } from './useTimelineZoom'

/** Room behind the last clip, to drop something there. */
const roomBehind = 240

/** What is drawn changes only after a quarter of the width: in between the browser scrolls by itself. */
function rangeOf({ scrollLeft, clientWidth }: HTMLElement, isPhone: boolean): Range {
  // With a width of 1200 the step is 300. Scrolled to 700, first is 2 - 1 = 1, so the range runs
  // from 300 to 2400 around a view of 700 to 1900. It stays the same until the scroll position
  // passes the next multiple of 300.
  const step = Math.max(100, clientWidth / 4)
  // On phones time zero starts half a width into the content, so that much is taken off.
  const first = Math.floor((scrollLeft - (isPhone ? clientWidth / 2 : 0)) / step) - 1
  return { from: Math.max(0, first * step), to: (first + 7) * step }
}

/** Turns the page where the playhead leaves the view. On phones it stands still, and the view moves. */
function useFollowedPlayhead(
  scroller: RefObject<HTMLElement | null>,
  perSecond: number,
  lead: number,
  isPhone: boolean,
) {
  const { player } = useFilmEditor()
  useEffect(() => {
    const follow = () => {
      const view = scroller.current
      if (!view) return
      const x = (player.time.get() * perSecond) / 1000
      // The column at the left is sticky and covers part of the view, so only the rest counts as
      // seen.
      const isSeen = x >= view.scrollLeft && x <= view.scrollLeft + view.clientWidth - lead
      if (isPhone) {
        // Differences of up to a pixel are left alone, as browsers may round scroll positions.
        if (Math.abs(view.scrollLeft - x) > 1) view.scrollTo({ left: x })
      } else if (player.rate.get() !== 0 && !isSeen) {
        // Puts the playhead a tenth of the way in. At x = 3000 with 1000 pixels for the tracks,
        // the view scrolls to 2900. While paused it stays put, so one can look elsewhere.
        view.scrollTo({ left: x - (view.clientWidth - lead) * 0.1 })
      }
    }
    // Time may stand still when the zoom changes, so the view is set once without waiting for the
    // player.
    follow()
    return player.time.subscribe(follow)
  }, [player, scroller, perSecond, lead, isPhone])
}

/** Tracks, ruler and playhead. */
export function TimelineBody() {
  const { t } = useTranslation('videos')
  const editor = useFilmEditor()
  const { content, chosen, player, scale } = editor
  const takeFiles = useTakeFiles()
  const film = useObservable(content)
  const perSecond = useObservable(scale)
  const chosenId = useObservable(chosen)
  const failed = useObservable(player.failed)
  const chosenClip = findClip(film, chosenId)
  const entriesOf = useClipEntries()
  const { lead, isPhone } = useLead()
  const scroller = useRef<HTMLDivElement>(null)
  const [range, setRange] = useState<Range>({ from: 0, to: 2000 })
  const playhead = useAtPlayhead<HTMLDivElement>(perSecond)
  useFollowedPlayhead(scroller, perSecond, lead, isPhone)
  const media = useMemo(() => new Map(film.media?.map((one) => [one.storageKey, one])), [film.media])
  const mounted = useMemo(() => mountedClips(film, range, perSecond), [film, range, perSecond])

  const look = useCallback(() => {
    const next = scroller.current && rangeOf(scroller.current, isPhone)
    // Returning the same object lets React skip the render and keeps the mounted clips memoised
    // while scrolling within a step.
    if (next) setRange((now) => (now.from === next.from && now.to === next.to ? now : next))
  }, [isPhone])
  /** On phones the film is wound by moving the tracks. */
  const scroll = () => {
    look()
    const place = ((scroller.current?.scrollLeft ?? 0) * 1000) / perSecond
    // Tells a finger from the scrolling done by useFollowedPlayhead. The limit is two pixels as
    // time, 20 ms at 100 pixels a second. Without it the view's rounded position would be sent
    // back to the player as a seek.
    const isOwn = Math.abs(place - player.time.get()) > 2000 / perSecond
    if (isPhone && player.rate.get() === 0 && isOwn) player.seek(place)
  }
  useEffect(() => {
    const view = scroller.current
    if (!view) return
    const observer = new ResizeObserver(look)
    // Observing also reports the initial size, which gives the first measured range.
    observer.observe(view)
    return () => observer.disconnect()
  }, [look])
  useTimelineZoom(scroller, perSecond, lead, look)

  const drop = (event: DragEvent) => {
    const view = scroller.current
    if (!view || editor.isReadOnly) return
    // Otherwise the browser would open a dropped file itself.
    event.preventDefault()
    // From the window to the tracks: a drop at 700, with the view at 100, a lead of 200 and 300
    // scrolled, is at 700 pixels. At 100 a second that makes 7000 ms. A drop on the left column
    // comes out negative and counts as 0.
    const x = event.clientX - view.getBoundingClientRect().left - lead + view.scrollLeft
    const at = Math.max(0, (x * 1000) / perSecond)
    // Outside a track or a clip the id stays undefined; the time is passed on all the same.
    const target = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-track]') : null
    const clip = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-clip]') : null
    const place = { at, trackId: target?.dataset.track, clipId: clip?.dataset.clip }
    if (isCarried(event)) putDown(event, place)
    else void takeFiles([...event.dataTransfer.files], place)
  }
  // Clips that end after the film's own length still get room. On phones the space behind equals
  // the lead in front, so the end of the film can be scrolled to the playhead.
  const width =
    (Math.max(lengthOf(film), ...clipsOf(film).map(endOf)) * perSecond) / 1000 + (isPhone ? lead : roomBehind)
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- files can be chosen in the panel, too
    <div
      ref={scroller}
      data-timeline
      dir="ltr"
      onScroll={scroll}
      onDragOver={(event) => event.preventDefault()}
      onDrop={drop}
      className={classes(
        'relative min-h-0 flex-1',
        clipsOf(film).length > 0 || film.slides ? 'overflow-auto' : 'overflow-hidden',
      )}
    >
      <div className="relative flex min-h-full flex-col" style={{ width: lead + width, minWidth: '100%' }}>
        <div className="sticky top-0 z-modal flex border-b bg-background">
          <div
            className={classes('shrink-0', !isPhone && 'sticky start-0 z-dock border-e bg-background')}
            style={{ width: lead }}
          />
          <Ruler range={range} perSecond={perSecond} />
        </div>
        {film.slides && <SlidesRow perSecond={perSecond} media={media} />}
        <ContextMenu entries={chosenClip ? entriesOf(chosenClip) : []}>
          <div>
            {inRowOrder(film.tracks)
              .filter(({ type }) => !film.slides || type === 'audio')
              .map((track) => (
                <TrackRow
                  key={track.id}
                  track={track}
                  range={range}
                  perSecond={perSecond}
                  mounted={mounted}
                  media={media}
                  chosen={chosenId}
                  failed={failed}
                />
              ))}
          </div>
        </ContextMenu>
        {film.tracks.length === 0 && (
          <p className="sticky start-0 w-dvw px-4 py-8 text-center text-xs text-muted-foreground">
            {t('timeline.empty', 'Your videos line up here')}
          </p>
        )}
        <div className="pointer-events-none absolute inset-y-0 z-shell" style={{ left: lead }}>
          <div data-catch-line hidden className="absolute inset-y-0 w-px bg-orange" />
          <div ref={playhead} data-testid="playhead" className="absolute inset-y-0 w-px bg-primary" />
        </div>
      </div>
    </div>
  )
}
