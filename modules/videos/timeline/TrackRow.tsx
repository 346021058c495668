/*
 * Draws one track of the timeline: its head or, on phones, an empty space of the same width, then
 * its clips in view. Clips in `mounted` become elements that can be gripped, and the remaining
 * ones in view are painted together as one picture. Pixels and milliseconds are converted by
 * `perSecond`, with the left edge of the clip area as time zero. Below the clips there may be a
 * lane for the keyframes of the chosen clip.
 */
import type { PointerEvent } from 'react'
import { endOf, type FilmMedia, type VideoClip, type VideoTrack } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { ClipBlock } from './ClipBlock'
import { CutMarks } from './CutMarks'
import { KeyframeLane } from './KeyframeLane'
import { TrackHead } from './TrackHead'
import { inView, laneHeight, partInView, type Range, rowHeights } from './timelineView'
import { useLead } from './useLead'
import { useClipDragging } from './useClipDragging'

type Props = {
  track: VideoTrack
  /**
   * In pixels from the beginning of the film, not from the edge of the screen.
   */
  range: Range
  perSecond: number
  /**
   * Ids of the clips that get an element of their own.
   */
  mounted: Set<string>
  /**
   * Keyed by the storage key of the file, so several clips can share one entry.
   */
  media: Map<string, FilmMedia>
  chosen?: string
  failed: ReadonlySet<string>
}

/** Clips that are too narrow to be taken hold of, as one picture. */
function NarrowClips({ clips, range, perSecond }: { clips: VideoClip[]; range: Range; perSecond: number }) {
  if (clips.length === 0) return null
  const place = (ms: number) => (ms * perSecond) / 1000
  const path = clips
    .map((clip) => {
      // One pixel is left out so that neighbours stay apart, but at least half a pixel is drawn.
      // At 20 pixels per second a clip of 400 ms takes 8 pixels and is drawn 7 wide.
      const width = Math.max(0.5, place(clip.duration) - 1)
      // Places count from `range.from`, because the picture itself begins there: a start at pixel
      // 100 with a range from 40 gives `M60.0`. The height of 100 is stretched to that of the row.
      return `M${(place(clip.startTime) - range.from).toFixed(1)} 0h${width.toFixed(1)}v100h-${width.toFixed(1)}z`
    })
    .join('')
  return (
    <svg
      aria-hidden
      className="pointer-events-none absolute inset-y-0.5 h-[calc(100%-4px)] fill-subtle-foreground/50"
      style={{ left: range.from, width: range.to - range.from }}
      viewBox={`0 0 ${range.to - range.from} 100`}
      preserveAspectRatio="none"
    >
      <path d={path} />
    </svg>
  )
}

export function TrackRow({ track, range, perSecond, mounted, media, chosen, failed }: Props) {
  const editor = useFilmEditor()
  const unplayable = useObservable(editor.files.unplayable)
  const { lead, isPhone } = useLead()
  const grip = useClipDragging()
  const seen = inView(track.clips, range, perSecond)
  // The lane needs a chosen clip that is in view and has its own element; otherwise none is drawn.
  const shownChosen = seen.find(({ id }) => id === chosen && mounted.has(id))
  const isMoved = ({ keyframeTracks = {} }: VideoClip) => Object.keys(keyframeTracks).length > 0
  // This asks all clips of the track, not only those in view, so that scrolling can't change the
  // height of the row. A video track is always 64 + 22 = 86 pixels high.
  const hasLane = track.type === 'video' || track.clips.some(isMoved)
  const height = rowHeights[track.type]

  const chooseAt = (event: PointerEvent<HTMLElement>) => {
    // Presses on a clip's element have another target and are left to it. The picture of narrow
    // clips takes no pointer events, so a press on one of them arrives here and is resolved by
    // time.
    if (event.target !== event.currentTarget) return
    const { left } = event.currentTarget.getBoundingClientRect()
    // A press 300 pixels from the left at 20 pixels per second means 15000 ms.
    const time = ((event.clientX - left) * 1000) / perSecond
    // The end of a clip doesn't belong to it, so where two clips touch the later one is chosen. On
    // an empty place this sets undefined, which clears the choice.
    editor.chosen.set(track.clips.find((clip) => clip.startTime <= time && time < endOf(clip))?.id)
  }
  return (
    <div className="flex" style={{ height: hasLane ? height + laneHeight : height }}>
      {isPhone ? (
        <span className="shrink-0" style={{ width: lead }} />
      ) : (
        <TrackHead track={track} width={lead} height={height} />
      )}
      <div
        data-track={track.id}
        onPointerDown={chooseAt}
        className={classes('relative isolate flex-1', (!track.visible || track.locked) && 'opacity-50')}
        style={{ height }}
      >
        <NarrowClips clips={seen.filter(({ id }) => !mounted.has(id))} range={range} perSecond={perSecond} />
        {seen
          .filter(({ id }) => mounted.has(id))
          .map((clip) => (
            <ClipBlock
              key={clip.id}
              clip={clip}
              media={media.get(clip.storageKey ?? '')}
              perSecond={perSecond}
              {...partInView(clip, range, perSecond)}
              isChosen={clip.id === chosen}
              hasFailed={failed.has(clip.id) || unplayable.has(clip.storageKey ?? '')}
              onChoose={editor.chosen.set}
              onGrip={grip}
            />
          ))}
        <CutMarks clips={seen.filter(({ id }) => mounted.has(id))} perSecond={perSecond} />
        {shownChosen && isMoved(shownChosen) && (
          <div className="absolute inset-x-0" style={{ top: height }}>
            <KeyframeLane key={shownChosen.id} clip={shownChosen} perSecond={perSecond} />
          </div>
        )}
      </div>
    </div>
  )
}
