/*
 * Draws how one animated property of a clip runs over time, as a line with a diamond for each
 * keyframe. Keyframe times count from the start of the clip. Dragging a diamond sends live changes
 * through runLive and closes them with settle; a press without movement seeks to the keyframe and
 * opens it for choosing its easing. Which property is shown and which keyframe is open are kept
 * here, while the keyframes themselves are read from the clip on each render.
 */
import { type PointerEvent, useState } from 'react'
import type { VideoClip } from '~/modules/videos/model/film'
import { changeKeyframe, keyframesOf } from '~/modules/videos/model/keyframeCommands'
import { keyframeEasings, sampleKeyframes } from '~/modules/videos/motion/keyframes'
import { easingNames } from '~/modules/videos/inspector/easingNames'
import { type MovedProperty, movedProperties } from '~/modules/videos/playing/sceneAt'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

const names = {
  x: text('videos:place.x', 'X'),
  y: text('videos:place.y', 'Y'),
  scale: text('videos:place.size', 'Size'),
  rotation: text('videos:place.angle', 'Angle'),
  opacity: text('videos:place.opacity', 'Opacity'),
}
const height = 22
/**
 * Pixels left free above and below the line.
 */
const edge = 5
/**
 * The line is sampled at 49 points, which makes 48 straight pieces, so that easing shows as a
 * curve.
 */
const steps = 48
/**
 * Pixels the pointer has to travel before a press counts as a drag and no longer as a click.
 */
const beginsAfter = 3

/** One property of the chosen clip over time, just below it. Its diamonds can be dragged; a click changes how it goes on. */
export function KeyframeLane({ clip, perSecond }: { clip: VideoClip; perSecond: number }) {
  const { t } = useTranslation('videos')
  const { content, player, isReadOnly, run, runLive, settle } = useFilmEditor()
  const moved = movedProperties.filter((property) => keyframesOf(clip, property).length > 0)
  const [wanted, setWanted] = useState<MovedProperty>()
  // The index of the keyframe that was last clicked. Its easing menu appears only when another
  // keyframe follows, since easing describes the way to the next one.
  const [open, setOpen] = useState<number>()
  // The wanted property may lose its last keyframe, or the clip may change; then the first
  // animated one is shown.
  const property = wanted && moved.includes(wanted) ? wanted : moved[0]
  if (!property) return null
  const keyframes = keyframesOf(clip, property)
  const values = keyframes.map(({ value }) => value)
  // Never taken of an empty list, as moved holds just properties with keyframes.
  const [least, most] = [Math.min(...values), Math.max(...values)]
  // The greatest value stands at 5 px from the top and the least at 17. If all values are equal
  // the division would be by 0, so the line runs through the middle at 11.
  const placeOf = (value: number) =>
    most === least ? height / 2 : height - edge - ((value - least) / (most - least)) * (height - 2 * edge)
  const width = (clip.duration * perSecond) / 1000
  const line = Array.from({ length: steps + 1 }, (_, index) => {
    const time = (clip.duration * index) / steps
    return `${((width * index) / steps).toFixed(1)},${placeOf(sampleKeyframes(keyframes, time) ?? 0).toFixed(1)}`
  })

  const drag = (event: PointerEvent<HTMLElement>, index: number) => {
    // Keeps the press from also reaching the handlers of the timeline around it.
    event.stopPropagation()
    // The time at the press is kept, and each move is measured from it, so that steps don't add up
    // while the clip changes underneath.
    const from = keyframes[index]?.time ?? 0
    // One signal takes both window listeners away at the end.
    const dragging = new AbortController()
    let isMoving = false
    const follow = ({ clientX }: globalThis.PointerEvent) => {
      const by = clientX - event.clientX
      // Once the drag has begun the threshold no longer applies, so a keyframe can be brought back
      // to where it was.
      if (isReadOnly || (!isMoving && Math.abs(by) < beginsAfter)) return
      isMoving = true
      // The film is read afresh, because the one from the render is outdated after the first live
      // change. A keyframe at 1000 ms moved by 25 px at 50 px per second goes to 1500.
      runLive(changeKeyframe(content.get(), clip.id, property, index, { time: from + (by * 1000) / perSecond }))
    }
    const end = () => {
      dragging.abort()
      settle()
      if (isMoving) return
      // A hair past the keyframe, so that the playhead doesn't fall just before it through
      // rounding.
      player.seek(clip.startTime + from + 0.01)
      setOpen(index)
    }
    // Listening on the window keeps the drag going when the pointer leaves the small diamond.
    window.addEventListener('pointermove', follow, { signal: dragging.signal })
    window.addEventListener('pointerup', end, { signal: dragging.signal })
  }
  const easing = keyframes[open ?? 0]?.easing ?? 'linear'
  return (
    <div className="absolute flex" style={{ left: (clip.startTime * perSecond) / 1000, height }}>
      <div className="relative shrink-0" style={{ width }}>
        <svg aria-hidden width={width} height={height} className="absolute inset-0">
          <polyline points={line.join(' ')} fill="none" className="stroke-primary" strokeWidth={1.5} />
        </svg>
        {keyframes.map(({ time, value }, index) => (
          <button
            // Keyframes have no names, and never change their order.
            key={index}
            type="button"
            data-keyframe={index}
            aria-label={t('keyframeNamed', '{{name}}, keyframe {{number}}', {
              name: t(names[property].key, names[property].english),
              number: index + 1,
            })}
            onPointerDown={(event) => drag(event, index)}
            className="absolute size-2.5 -translate-1/2 rotate-45 cursor-ew-resize touch-none border border-primary bg-card hover:bg-primary aria-expanded:bg-primary"
            style={{ left: (time * perSecond) / 1000, top: placeOf(value) }}
          />
        ))}
      </div>
      <span className="sticky end-0 flex items-center gap-1 ps-2 text-xs whitespace-nowrap text-muted-foreground">
        <DropdownMenu
          entries={moved.map((one) => ({
            label: t(names[one].key, names[one].english),
            checked: one === property,
            onSelect: () => setWanted(one),
          }))}
          trigger={
            <button type="button" className="rounded-sm px-1 hover:bg-hover">
              {t(names[property].key, names[property].english)}
            </button>
          }
        />
        {open !== undefined && keyframes[open + 1] && !isReadOnly && (
          <DropdownMenu
            entries={keyframeEasings.map((one) => ({
              label: t(easingNames[one].key, easingNames[one].english),
              checked: one === easing,
              onSelect: () => run(changeKeyframe(content.get(), clip.id, property, open, { easing: one })),
            }))}
            trigger={
              <button
                type="button"
                aria-label={t('goesOn', 'How keyframe {{number}} goes on', { number: open + 1 })}
                className="rounded-sm px-1 text-primary-text hover:bg-hover"
              >
                {t(easingNames[easing as 'linear']?.key ?? '', easingNames[easing as 'linear']?.english ?? '')}
              </button>
            }
          />
        )}
      </span>
    </div>
  )
}
