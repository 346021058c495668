/*
 * Changes the scale of the timeline by wheel or pinch and then scrolls so that a fixed point stays
 * under the eye. The first effect gathers gestures and writes `scale`; once that comes back as a
 * new `perSecond`, the layout effect corrects the scroll position and calls `onZoomed`.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import { lengthOf } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { zoomLimits } from './timelineView'

/**
 * Undefined with fewer than two fingers, which leaves the touch to ordinary scrolling.
 */
const distanceOf = ({ touches: [first, second] }: TouchEvent): number | undefined =>
  first && second && Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY)

/** Zooms by the wheel with a key, or by two fingers. What is looked at stays in its place. */
export function useTimelineZoom(
  scroller: RefObject<HTMLElement | null>,
  perSecond: number,
  lead: number,
  onZoomed: () => void,
) {
  const { content, player, scale } = useFilmEditor()
  useEffect(() => {
    const view = scroller.current
    if (!view) return
    // However often wheel and fingers tell of themselves, the timeline is drawn once a frame.
    let [factor, frame] = [1, 0]
    let distance: number | undefined
    const zoomBy = (by: number) => {
      factor *= by
      // Factors are multiplied until the frame comes, and only one frame is asked for at a time.
      frame ||= requestAnimationFrame(() => {
        const { frameRate } = content.get()
        const [least, most] = zoomLimits(lengthOf(content.get()), view.clientWidth - lead, frameRate)
        scale.set(Math.min(most, Math.max(least, scale.get() * factor)))
        ;[factor, frame] = [1, 0]
      })
    }
    const turn = (event: WheelEvent) => {
      if (!event.ctrlKey && !event.metaKey) return
      event.preventDefault()
      // The exponent makes equal turns cancel out: a `deltaY` of 100 gives about 0.61, and -100
      // about 1.65.
      zoomBy(Math.exp(-event.deltaY / 200))
    }
    const pinch = (event: TouchEvent) => {
      const next = distanceOf(event)
      if (next === undefined) return
      event.preventDefault()
      // Each step compares with the one before: 100, 110, 121 pixels give 1.1 twice, 1.21 in all.
      // Without a former distance there is nothing to divide by.
      if (distance) zoomBy(next / distance)
      distance = next
    }
    const begin = (event: TouchEvent) => (distance = distanceOf(event))
    const listening = new AbortController()
    const { signal } = listening
    // Not passive, since `turn` must be able to keep the browser from zooming the page.
    view.addEventListener('wheel', turn, { passive: false, signal })
    view.addEventListener('touchstart', begin, { passive: true, signal })
    view.addEventListener('touchmove', pinch, { passive: false, signal })
    return () => {
      cancelAnimationFrame(frame)
      listening.abort()
    }
  }, [content, scale, scroller, lead])

  // The playhead stays where it is seen while the scale changes, or else the middle does.
  const former = useRef(perSecond)
  // A layout effect runs before painting, so the new scale is never seen with the old scroll
  // position.
  useLayoutEffect(() => {
    const view = scroller.current
    if (!view || former.current === perSecond) return
    const width = view.clientWidth - lead
    const place = (player.time.get() * former.current) / 1000 - view.scrollLeft
    const fixed = place >= 0 && place <= width ? place : width / 2
    // In seconds. With the playhead at 10 s, a scroll of 400 and a scale going from 50 to 100,
    // `fixed` is 100 pixels and the new scroll is 10 * 100 - 100 = 900.
    const time = (view.scrollLeft + fixed) / former.current
    former.current = perSecond
    view.scrollTo({ left: time * perSecond - fixed })
    onZoomed()
  }, [perSecond, player, scroller, lead, onZoomed])
}
