import { useEffect, useRef, useState } from 'react'

/** What stands beside the measured width of "More", and its width before it is measured. */
const [moreEdge, usualMore] = [4, 80]

/** How many tabs fit. Room for "More" is kept only where it is needed, and one tab always stays. */
export function fittingTabs(room: number, tabs: number[], more: number, gap: number): number {
  const widthOf = (count: number) => tabs.slice(0, count).reduce((sum, width) => sum + width + gap, -gap)
  if (widthOf(tabs.length) <= room) return tabs.length
  let count = tabs.length - 1
  while (count > 1 && widthOf(count) + gap + more > room) count -= 1
  return Math.max(count, 1)
}

/** Measures a row of tabs, of which `measureRef` holds an invisible whole one. Until then all of them count as visible. */
export function useTabOverflow(count: number) {
  const containerRef = useRef<HTMLDivElement>(null)
  const measureRef = useRef<HTMLDivElement>(null)
  const [visibleCount, setVisibleCount] = useState(count)
  useEffect(() => {
    const { current: container } = containerRef
    const { current: row } = measureRef
    if (!container || !row) return
    const measure = () => {
      const widthsOf = (mark: string) => [...row.querySelectorAll(mark)].map((one) => one.getBoundingClientRect().width)
      const [more] = widthsOf('[data-more-measure]')
      const style = getComputedStyle(container)
      const edges = Number.parseFloat(style.paddingInlineStart) + Number.parseFloat(style.paddingInlineEnd)
      const room = container.clientWidth - edges
      const gap = Number.parseFloat(style.columnGap) || 0
      setVisibleCount(fittingTabs(room, widthsOf('[data-tab-measure]'), more ? more + moreEdge : usualMore, gap))
    }
    const sizes = new ResizeObserver(measure)
    sizes.observe(container)
    // Names in another language and counts that arrive later change the tabs themselves.
    sizes.observe(row)
    return () => sizes.disconnect()
  }, [count])
  return { containerRef, measureRef, visibleCount: Math.min(visibleCount, count) }
}
