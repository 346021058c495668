/*
 * Draws the time marks near the visible part of the timeline and turns presses on that strip into
 * seeks. Places are pixels from time zero and times are milliseconds, with perSecond converting
 * between them. The range handed in limits the marks, while the film's markers are drawn wherever
 * they lie. A press pauses the player, seeks and captures the pointer, so that later moves go on
 * seeking until it is let go.
 */
import { type PointerEvent } from 'react'
import { formatTimecode, frameOf } from '~/modules/videos/model/timecode'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { type Range, rulerStep } from './timelineView'
import { useAtPlayhead } from './useAtPlayhead'

type Props = { range: Range; perSecond: number }

/** Times above the tracks. A press anywhere brings the playhead there. */
export function Ruler({ range, perSecond }: Props) {
  const { t } = useTranslation('videos')
  const { content, player } = useFilmEditor()
  const frameRate = usePart(content, (film) => film.frameRate)
  const markers = usePart(content, (film) => film.markers)
  const step = rulerStep(perSecond, frameRate)
  // Rounds down, so the first mark lies at or before the left edge of the range.
  const first = Math.max(0, Math.floor((range.from * 1000) / perSecond / step))
  // One more than fits, to cover the right edge. At 100 pixels a second and a step of 1000 ms, a
  // range of 2000 pixels gives 20 + 1 marks.
  const count = Math.min(200, Math.ceil(((range.to - range.from) * 1000) / perSecond / step) + 1)
  const head = useAtPlayhead<HTMLSpanElement>(perSecond)
  const place = (ms: number) => (ms * perSecond) / 1000
  /** Between two seconds only the frame is named. */
  const markOf = (ms: number) => {
    const frame = frameOf(ms, frameRate)
    return frame === '00' ? formatTimecode(ms) : `+${frame}`
  }

  const seek = (event: PointerEvent<HTMLElement>) => {
    const { left } = event.currentTarget.getBoundingClientRect()
    // The strip scrolls with the tracks, so its left edge already accounts for scrolling. A press
    // 250 pixels in, at 100 a second, is 2500 ms.
    player.seek(((event.clientX - left) * 1000) / perSecond)
  }
  return (
    <div
      data-testid="film-ruler"
      onPointerDown={(event) => {
        if (event.button !== 0) return
        // The capture doubles as the drag's state: pointermove seeks only while it is held.
        event.currentTarget.setPointerCapture(event.pointerId)
        player.pause()
        seek(event)
      }}
      onPointerMove={(event) => event.currentTarget.hasPointerCapture(event.pointerId) && seek(event)}
      className="relative h-7 flex-1 touch-none text-2xs text-muted-foreground select-none"
    >
      {Array.from({ length: count }, (_, index) => (first + index) * step).map((ms) => (
        <span
          key={ms}
          aria-hidden
          className="tnum absolute bottom-0 h-full border-s ps-1 pt-1 [border-image:linear-gradient(transparent_70%,hsl(var(--input))_70%)_1]"
          style={{ left: place(ms) }}
        >
          {markOf(ms + 0.01)}
        </span>
      ))}
      {markers.map(({ id, time }) => (
        <button
          key={id}
          type="button"
          aria-label={t('marker', 'Marker at {{time}}', {
            time: `${formatTimecode(time + 0.01)} +${frameOf(time + 0.01, frameRate)}`,
          })}
          onPointerDown={(event) => event.stopPropagation()}
          onClick={() => player.seek(time + 0.01)}
          className="absolute bottom-0 z-sticky h-3 w-2.5 -translate-x-1/2 bg-foreground/70 [clip-path:polygon(0_0,100%_0,100%_60%,50%_100%,0_60%)] hover:bg-foreground"
          style={{ left: place(time) }}
        />
      ))}
      <span
        ref={head}
        className="absolute top-3.5 -left-1 z-sticky h-3.5 w-2.25 rounded-sm bg-primary after:absolute after:top-full after:left-1 after:h-3 after:w-px after:bg-primary"
      />
    </div>
  )
}
