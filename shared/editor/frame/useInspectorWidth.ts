import { type PointerEvent, useState } from 'react'

const [narrowest, widest] = [320, 600]

/** Dragging the panel's inner edge makes it wider or narrower, within limits. */
export function useInspectorWidth() {
  const [width, setWidth] = useState(narrowest)
  const startResize = (event: PointerEvent<HTMLElement>) => {
    const edge = event.currentTarget
    const isRightToLeft = getComputedStyle(edge).direction === 'rtl'
    const dragging = new AbortController()
    const { signal } = dragging
    edge.setPointerCapture(event.pointerId)
    const resize = (move: globalThis.PointerEvent) => {
      const outward = (event.clientX - move.clientX) * (isRightToLeft ? -1 : 1)
      setWidth(Math.min(widest, Math.max(narrowest, width + outward)))
    }
    edge.addEventListener('pointermove', resize, { signal })
    edge.addEventListener('lostpointercapture', () => dragging.abort(), { signal })
  }
  return { width, startResize }
}
