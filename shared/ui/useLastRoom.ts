import { useCallback } from 'react'
import { localText } from '~/packages/db/textStore'

/** In milliseconds. What has not arrived by then is not there this time. */
const opening = 3000

/**
 * For a region whose parts arrive late. While its page opens it keeps the height of last time, so that nothing below it moves.
 * Gives back its `ref`.
 */
export const useLastRoom = (name: string) =>
  useCallback(
    (region: HTMLElement | null) => {
      if (!region) return
      const key = `zorvex:room:${name}`
      region.style.minHeight = `${Number(localText.get(key))}px`
      const timer = setTimeout(() => (region.style.minHeight = ''), opening)
      const keep = ([entry]: ResizeObserverEntry[]) =>
        entry && localText.set(key, `${Math.round(entry.contentRect.height)}`)
      const observer = new ResizeObserver(keep)
      observer.observe(region)
      return () => {
        clearTimeout(timer)
        observer.disconnect()
      }
    },
    [name],
  )
