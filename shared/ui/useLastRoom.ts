import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { localText } from '~/packages/db/textStore'

const keyOf = (name: string) => `zorvex:room:${name}`

/** The height that a region had last time, in pixels. */
export const lastRoom = (name: string): number => Number(localText.get(keyOf(name))) || 0

/** So many seconds after the last answer all that there is stands in its place. */
const settledAfter = 3

/**
 * For a region whose parts arrive late. While its page opens it keeps the height of last time, or on a first visit what is to be
 * expected, so that nothing below it moves. Gives back its `ref`.
 */
export function useLastRoom(name: string, expected = 0) {
  const queryClient = useQueryClient()
  return useCallback(
    (region: HTMLElement | null) => {
      if (!region) return
      // Where nothing stood last time nothing is expected, either.
      const room = localText.get(keyOf(name)) === null ? expected : lastRoom(name)
      region.style.minHeight = `${room}px`
      let quietFor = 0
      // To hear of every request would draw the region again and again while the page opens.
      const timer = setInterval(() => {
        quietFor = queryClient.isFetching() > 0 ? 0 : quietFor + 1
        if (quietFor >= settledAfter) release()
      }, 1000)
      const release = () => {
        clearInterval(timer)
        region.style.minHeight = ''
      }
      // What somebody closes there leaves no gap.
      region.addEventListener('click', release)
      const sizes = new ResizeObserver(([entry]) => {
        const height = Math.round(entry?.contentRect.height ?? 0)
        // As long as room is kept free the region is at least as high, whatever stands in it.
        if (!region.style.minHeight || height > Math.max(room, lastRoom(name))) localText.set(keyOf(name), `${height}`)
      })
      sizes.observe(region)
      return () => {
        release()
        region.removeEventListener('click', release)
        sizes.disconnect()
      }
    },
    [name, expected, queryClient],
  )
}
