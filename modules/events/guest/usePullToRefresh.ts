import { useEffect, useEffectEvent, useRef, useState } from 'react'

type Options = {
  onRefresh: () => Promise<unknown>
  /** How far it has to be pulled, in pixels, and how far it goes. */
  threshold?: number
  maxPull?: number
}

/** Reads what is new when somebody pulls the page down from its very top. */
export function usePullToRefresh<Container extends HTMLElement>({ onRefresh, threshold = 80, maxPull = 120 }: Options) {
  const containerRef = useRef<Container>(null)
  const [pullDistance, setPullDistance] = useState(0)
  const [isRefreshing, setRefreshing] = useState(false)
  const refresh = useEffectEvent(onRefresh)
  useEffect(() => {
    const container = containerRef.current
    if (!container) return
    let start: number | undefined
    let pulled = 0
    let isBusy = false
    const pull = (distance: number) => {
      pulled = distance
      setPullDistance(distance)
    }
    const begin = ({ touches }: TouchEvent) => {
      start = window.scrollY <= 0 && !isBusy ? touches[0]?.clientY : undefined
    }
    const move = ({ touches }: TouchEvent) => {
      const way = (touches[0]?.clientY ?? 0) - (start ?? Infinity)
      if (way > 0) pull(Math.min(way * 0.5, maxPull))
    }
    const end = async () => {
      if (start === undefined) return
      start = undefined
      if (pulled >= threshold) {
        isBusy = true
        setRefreshing(true)
        pull(threshold * 0.6)
        await refresh().catch(() => undefined)
        isBusy = false
        setRefreshing(false)
      }
      pull(0)
    }
    const finish = () => void end()
    container.addEventListener('touchstart', begin, { passive: true })
    container.addEventListener('touchmove', move, { passive: true })
    container.addEventListener('touchend', finish)
    container.addEventListener('touchcancel', finish)
    return () => {
      container.removeEventListener('touchstart', begin)
      container.removeEventListener('touchmove', move)
      container.removeEventListener('touchend', finish)
      container.removeEventListener('touchcancel', finish)
    }
  }, [threshold, maxPull])
  return { containerRef, pullDistance, isRefreshing }
}
