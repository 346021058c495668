import { useRef, useSyncExternalStore } from 'react'

const start = '#photo-'

/** The photo that a link shows. */
export const photoInAddress = (): string | undefined => /^#photo-([\da-f-]{36})$/.exec(location.hash)?.[1]

function follow(onChange: () => void) {
  window.addEventListener('hashchange', onChange)
  return () => window.removeEventListener('hashchange', onChange)
}

/** The photo that fills the window. The way back closes it, as people expect on a phone. */
export function useOpenedPhoto() {
  const id = useSyncExternalStore(follow, photoInAddress)
  const isOpenedHere = useRef(false)
  return {
    id,
    open(next: string) {
      if (id) return location.replace(start + next)
      isOpenedHere.current = true
      location.hash = start + next
    },
    close() {
      if (isOpenedHere.current) history.back()
      // An empty one would lead to the top of the page.
      else location.replace('#all')
      isOpenedHere.current = false
    },
  }
}
