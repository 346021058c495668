import { useLayoutEffect } from 'react'
import { useIsMobile } from './useMatchMedia'

/** A chat or an editor that fills a phone draws up to its edges. Its own bars then keep clear of them by `--page-inset-top` and `--page-inset-bottom`. */
export function useImmersion(kind: 'chat' | 'editor') {
  const isMobile = useIsMobile()
  useLayoutEffect(() => {
    if (!isMobile) return undefined
    const { classList } = document.body
    classList.add(`${kind}-immersive`)
    return () => classList.remove(`${kind}-immersive`)
  }, [isMobile, kind])
}
