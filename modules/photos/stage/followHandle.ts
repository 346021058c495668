import type { PointerEvent } from 'react'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { toPhoto } from './view'

type Move = (at: Point, event: globalThis.PointerEvent) => void

/** Follows a handle until it is let go, by where the pointer is in the photo. */
export function followHandle({ photo, view }: PhotoEditor, event: PointerEvent<SVGElement>, move: Move): void {
  event.stopPropagation()
  const handle = event.currentTarget
  handle.setPointerCapture(event.pointerId)
  const { left = 0, top = 0 } = handle.closest('[role="application"]')?.getBoundingClientRect() ?? {}
  const dragging = new AbortController()
  // On the window, as a handle gives way to another one when a layer leaves its box.
  const options = { signal: dragging.signal, capture: true }
  const isSame = ({ pointerId }: globalThis.PointerEvent) => pointerId === event.pointerId
  const follow = (next: globalThis.PointerEvent) =>
    isSame(next) && move(toPhoto(view.get(), { x: next.clientX - left, y: next.clientY - top }), next)
  const stop = (next: globalThis.PointerEvent) => {
    if (!isSame(next)) return
    dragging.abort()
    photo.settle()
  }
  window.addEventListener('pointermove', follow, options)
  window.addEventListener('pointerup', stop, options)
  window.addEventListener('pointercancel', stop, options)
}

export const pointOf = ({ view }: PhotoEditor, event: PointerEvent<SVGElement>): Point => {
  const { left = 0, top = 0 } = event.currentTarget.closest('[role="application"]')?.getBoundingClientRect() ?? {}
  return toPhoto(view.get(), { x: event.clientX - left, y: event.clientY - top })
}
