import { useEffect, useRef, useState } from 'react'

type Options = { pageSize?: number; rootMargin?: string }

/** Before more is shown, in milliseconds. */
const pause = 300

/** Shows a long list piece by piece, as somebody scrolls to its end. */
export function useInfiniteList<Item>(items: Item[], { pageSize = 6, rootMargin = '200px' }: Options = {}) {
  const [count, setCount] = useState(pageSize)
  const [isLoadingMore, setLoadingMore] = useState(false)
  const sentinelRef = useRef<HTMLDivElement>(null)
  const total = items.length
  // What was shown of a longer list stays when it grows.
  const shown = total <= pageSize || count < pageSize ? pageSize : count
  const hasMore = shown < total
  useEffect(() => {
    const sentinel = sentinelRef.current
    if (!sentinel || !hasMore) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!entry?.isIntersecting || timer) return
        setLoadingMore(true)
        timer = setTimeout(() => {
          setLoadingMore(false)
          setCount(Math.min(shown + pageSize, total))
        }, pause)
      },
      { rootMargin },
    )
    observer.observe(sentinel)
    return () => {
      observer.disconnect()
      clearTimeout(timer)
      setLoadingMore(false)
    }
  }, [hasMore, shown, pageSize, total, rootMargin])
  return { visibleItems: items.slice(0, shown), hasMore, isLoadingMore, sentinelRef }
}
