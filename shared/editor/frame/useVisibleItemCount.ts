import { useEffect, useRef, useState } from 'react'

/** An entry of the rail with the gap above it. */
const entryHeight = 40

/** How many entries fit into so much room; with "More", one fewer. */
export function fittingEntries(room: number, total: number): number {
  // Not measured, or not shown: all of them.
  if (room <= 0 || total * entryHeight <= room) return total
  return Math.max(0, Math.floor(room / entryHeight) - 1)
}

/** Measures a column of entries again whenever its height or their number changes. */
export function useVisibleItemCount(totalItems: number, reservedHeight = 0) {
  const containerRef = useRef<HTMLElement>(null)
  const [room, setRoom] = useState(0)
  useEffect(() => {
    const { current: container } = containerRef
    if (!container) return undefined
    const sizes = new ResizeObserver(() => setRoom(container.clientHeight))
    sizes.observe(container)
    return () => sizes.disconnect()
  }, [])
  const visibleCount = fittingEntries(room - reservedHeight, totalItems)
  return { containerRef, visibleCount, hasOverflow: visibleCount < totalItems }
}
