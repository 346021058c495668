import { useEffect, useState } from 'react'

/** How many seconds are left until then, a minute at most. */
export function useSecondsLeft(until: number): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 500)
    return () => clearInterval(timer)
  }, [])
  return Math.min(60, Math.max(0, Math.ceil((until - now) / 1000)))
}
