import { type RefObject, useLayoutEffect, useState } from 'react'

/** How wide the list within a scrolling box is. Guessed for the first drawing, which nobody sees. */
export function useInnerWidth(element: RefObject<HTMLElement | null>) {
  const [measured, setMeasured] = useState<number>()
  useLayoutEffect(() => {
    const list = element.current?.firstElementChild
    if (!list) return
    const measure = () => setMeasured(list.clientWidth)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(list)
    return () => observer.disconnect()
  }, [element])
  return { width: measured ?? window.innerWidth, isMeasured: measured !== undefined }
}
