import type { PointerEvent as PressEvent } from 'react'

/** Follows the pointer until it is let go, wherever that is. */
export function followDrag(
  event: PressEvent,
  move: (event: PointerEvent) => void,
  end: () => void,
  cursor: string,
): void {
  event.preventDefault()
  event.stopPropagation()
  const { body } = document
  const { userSelect, cursor: before } = body.style
  Object.assign(body.style, { userSelect: 'none', cursor })
  const listening = new AbortController()
  const options = { signal: listening.signal, capture: true }
  const stop = () => {
    listening.abort()
    Object.assign(body.style, { userSelect, cursor: before })
    end()
  }
  window.addEventListener('pointermove', move, options)
  window.addEventListener('pointerup', stop, options)
  window.addEventListener('pointercancel', stop, options)
}
