import { useSyncExternalStore } from 'react'
import { everyMinute } from './useToday'

const minute = 60_000

/** The time to the minute, for what reads "in 20 minutes". */
export function useNow(): Date {
  return new Date(useSyncExternalStore(everyMinute, () => Math.floor(Date.now() / minute)) * minute)
}
