import { useEffect, useSyncExternalStore } from 'react'

let shown = 0
const listeners = new Set<() => void>()
const change = (by: number) => {
  shown += by
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** For what draws the running call on a page, so that the small window is not needed there. */
export const useShowsCall = (): void =>
  useEffect(() => {
    change(1)
    return () => change(-1)
  }, [])

export const useIsCallShown = (): boolean => useSyncExternalStore(follow, () => shown > 0)
