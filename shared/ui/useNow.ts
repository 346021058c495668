import { useMemo, useSyncExternalStore } from 'react'
import { everyMinute } from './useToday'

const minute = 60_000

/** The time to the minute, for what reads "in 20 minutes". */
export function useNow(): Date {
  const minutes = useSyncExternalStore(everyMinute, () => Math.floor(Date.now() / minute))
  // The same until the next minute: what is worked out for each time zone or day is worked out again for a new one.
  return useMemo(() => new Date(minutes * minute), [minutes])
}
