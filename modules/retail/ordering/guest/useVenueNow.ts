import { useMemo, useSyncExternalStore } from 'react'

const minute = 60_000

function often(tell: () => void) {
  const timer = setInterval(tell, 2000)
  return () => clearInterval(timer)
}

/** The time in the venue to the minute, `ahead` of this phone: offers end on the page when they do at the server. */
export function useVenueNow(ahead: number): Date {
  const minutes = useSyncExternalStore(often, () => Math.floor((Date.now() + ahead) / minute))
  return useMemo(() => new Date(minutes * minute), [minutes])
}
