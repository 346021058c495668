import { useCallback, useEffect, useState } from 'react'
import { scrollingBox } from '~/shared/ui/scrollingBox'

/** In pixels: drawn in steps of this, and so much beyond both edges of the window. */
const step = 400

/** How wide a box is, and which part of its height is near the window. Give `ref` to the box. */
export function useRowsInWindow() {
  const [box, setBox] = useState<HTMLElement | null>(null)
  const [part, setPart] = useState({ width: 0, from: 0, to: window.innerHeight + step })
  useEffect(() => {
    if (!box) return undefined
    const outer = scrollingBox(box)
    const measure = () => {
      const above = outer.getBoundingClientRect().top - box.getBoundingClientRect().top
      const from = Math.floor(above / step) * step - step
      const next = { width: box.clientWidth, from, to: from + outer.clientHeight + 3 * step }
      setPart((before) =>
        before.width === next.width && before.from === from && before.to === next.to ? before : next,
      )
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(box)
    sizes.observe(outer)
    outer.addEventListener('scroll', measure, { passive: true })
    return () => {
      sizes.disconnect()
      outer.removeEventListener('scroll', measure)
    }
  }, [box])
  return { ref: useCallback((element: HTMLElement | null) => setBox(element), []), ...part }
}
