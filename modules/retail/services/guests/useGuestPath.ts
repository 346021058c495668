import { useSyncExternalStore } from 'react'

const listeners = new Set<() => void>()
const follow = (tell: () => void) => {
  listeners.add(tell)
  window.addEventListener('popstate', tell)
  return () => {
    listeners.delete(tell)
    window.removeEventListener('popstate', tell)
  }
}

/** Where a guest is within the pages of a venue, which have no router. */
export const useGuestPath = (): string => useSyncExternalStore(follow, () => location.pathname)

/** Opens another page of the venue. `instead` of this one where going back would do something a second time. */
export function goTo(address: string, instead = false): void {
  if (instead) history.replaceState(null, '', address)
  else history.pushState(null, '', address)
  scrollTo(0, 0)
  for (const tell of listeners) tell()
}
