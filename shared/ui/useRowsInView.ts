import { useDeferredValue, useEffect, useState, type RefObject } from 'react'
import { scrollingBox } from './scrollingBox'
import { useMatchMedia } from './useMatchMedia'

type Options = {
  scroller: RefObject<HTMLElement | null>
  count: number
  /** All rows are of one height. */
  rowHeight: number
  /** What stands over the rows within the scroller, in pixels. */
  above?: number
  /** Up to this many are all drawn. */
  most?: number
  /** Drawn beyond both edges, so that quick scrolling shows no gaps. */
  spare?: number
}

/** Nobody can have left the first list half read, so that its rows out of view may follow those in view. */
let isFirstList = true

/** Which of many rows to draw, and how the box around them keeps the height of all. */
export function useRowsInView({ scroller, count, rowHeight, above = 0, most = 200, spare = 10 }: Options) {
  const [top, setTop] = useState(() => ({ row: 0, rows: Math.ceil(window.innerHeight / rowHeight) }))
  const isLong = count > most
  const isShort = useMatchMedia('(max-height: 37.5rem)')
  const isOpening = useDeferredValue(false, isFirstList)
  useEffect(() => void (isFirstList = false), [])
  useEffect(() => {
    const box = scroller.current
    if (!isLong || !box) return
    // In steps, so that not every pixel draws anew.
    const outer = scrollingBox(box)
    const measure = () => {
      const scrolled =
        outer === box ? box.scrollTop : outer.getBoundingClientRect().top - box.getBoundingClientRect().top
      const row = Math.max(0, Math.floor((scrolled - above) / rowHeight / spare) * spare)
      const rows = Math.ceil(outer.clientHeight / rowHeight)
      setTop((before) => (before.row === row && before.rows === rows ? before : { row, rows }))
    }
    const sizes = new ResizeObserver(measure)
    sizes.observe(outer)
    outer.addEventListener('scroll', measure, { passive: true })
    return () => {
      sizes.disconnect()
      outer.removeEventListener('scroll', measure)
    }
  }, [scroller, isLong, isShort, rowHeight, above, spare])

  if (isOpening && count > top.rows) return { first: 0, end: top.rows, style: { height: count * rowHeight } }
  if (!isLong) return { first: 0, end: count, style: undefined }
  const row = Math.max(0, Math.min(top.row, count - top.rows))
  const first = Math.max(0, row - spare)
  // Until the next step is measured, a part of the spare ones is in view.
  const end = Math.min(count, row + top.rows + 2 * spare)
  return { first, end, style: { paddingTop: first * rowHeight, height: count * rowHeight } }
}
