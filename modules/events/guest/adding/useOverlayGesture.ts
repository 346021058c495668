import { type PointerEvent, useRef } from 'react'
import type { PhotoOverlay } from './renderPhotoEdits'

type Finger = { x: number; y: number }
type Start = { fingers: Finger[]; overlay: PhotoOverlay }

const middleOf = (fingers: Finger[]) => ({
  x: fingers.reduce((sum, { x }) => sum + x, 0) / fingers.length,
  y: fingers.reduce((sum, { y }) => sum + y, 0) / fingers.length,
})

function between([first, second]: Finger[]) {
  if (!first || !second) return undefined
  const [across, along] = [second.x - first.x, second.y - first.y]
  return { length: Math.hypot(across, along), angle: (Math.atan2(along, across) * 180) / Math.PI }
}

/** What is left of a photo's height below this belongs to the bin. */
export const binEdge = 94

/** Moves what lies on a photo with one finger, turns and sizes it with two. Dropped at the lower edge it is gone. */
export function useOverlayGesture(onChange: (next: PhotoOverlay | undefined) => void) {
  const fingers = useRef(new Map<number, Finger>())
  const start = useRef<Start>(undefined)
  const begin = (overlay: PhotoOverlay) => {
    start.current = { fingers: [...fingers.current.values()], overlay }
  }
  return (overlay: PhotoOverlay) => ({
    onPointerDown(event: PointerEvent<HTMLElement>) {
      event.currentTarget.setPointerCapture(event.pointerId)
      fingers.current.set(event.pointerId, { x: event.clientX, y: event.clientY })
      begin(overlay)
    },
    onPointerMove(event: PointerEvent<HTMLElement>) {
      const began = start.current
      const photo = event.currentTarget.parentElement?.getBoundingClientRect()
      if (!began || !photo || !fingers.current.has(event.pointerId)) return
      fingers.current.set(event.pointerId, { x: event.clientX, y: event.clientY })
      const now = [...fingers.current.values()]
      const [from, to] = [middleOf(began.fingers), middleOf(now)]
      const [spanBefore, span] = [between(began.fingers), between(now)]
      onChange({
        ...began.overlay,
        x: began.overlay.x + ((to.x - from.x) * 100) / photo.width,
        y: began.overlay.y + ((to.y - from.y) * 100) / photo.height,
        ...(spanBefore &&
          span && {
            rotation: began.overlay.rotation + span.angle - spanBefore.angle,
            scale: Math.min(6, Math.max(0.4, (began.overlay.scale * span.length) / (spanBefore.length || 1))),
          }),
      })
    },
    onPointerUp(event: PointerEvent<HTMLElement>) {
      fingers.current.delete(event.pointerId)
      if (fingers.current.size > 0) return begin(overlay)
      start.current = undefined
      if (overlay.y > binEdge) onChange(undefined)
    },
    onPointerCancel(event: PointerEvent<HTMLElement>) {
      fingers.current.delete(event.pointerId)
      start.current = undefined
    },
  })
}
