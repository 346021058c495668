import { useEffect, useRef } from 'react'
import { cancelTemplatePrefetch, enqueueTemplatePrefetch, isTemplatePrefetchEnabled } from './templatePrefetch'

type Options = { rootMargin?: string; lookAhead?: number; enabled?: boolean }

/** Gives a gallery its reference; the pictures are fetched some screens before it is scrolled into view. */
export function usePrefetchOnView<Gallery extends Element>(
  urls: string[],
  { rootMargin = '300%', lookAhead = 10, enabled = true }: Options = {},
) {
  const gallery = useRef<Gallery>(null)
  const list = urls.filter(Boolean).join('|')
  useEffect(() => {
    if (!enabled || !list || !isTemplatePrefetchEnabled()) return
    const pictures = list.split('|')
    let isTriggered = false
    const fetchAhead = () => {
      isTriggered = true
      enqueueTemplatePrefetch(pictures, { lookAhead })
    }
    const observer =
      typeof IntersectionObserver === 'undefined'
        ? undefined
        : new IntersectionObserver(
            (entries) => {
              if (!entries.some((entry) => entry.isIntersecting)) return
              observer?.disconnect()
              fetchAhead()
            },
            { rootMargin },
          )
    if (!observer) fetchAhead()
    else if (gallery.current) observer.observe(gallery.current)
    return () => {
      observer?.disconnect()
      if (isTriggered) cancelTemplatePrefetch(pictures)
    }
  }, [list, enabled, rootMargin, lookAhead])
  return gallery
}
