import { useSyncExternalStore } from 'react'

/** Whether a media query holds just now. Prefer a class such as `lg:flex` where it does. */
export function useMatchMedia(query: string): boolean {
  const subscribe = (onChange: () => void) => {
    const list = window.matchMedia(query)
    list.addEventListener('change', onChange)
    return () => list.removeEventListener('change', onChange)
  }
  return useSyncExternalStore(subscribe, () => window.matchMedia(query).matches)
}

/** Whether the window is as narrow as a phone, where the rail gives way to a bar of tabs. */
export const useIsMobile = (): boolean => useMatchMedia('(width < 48rem)')
