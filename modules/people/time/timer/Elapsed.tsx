import { useEffect, useState } from 'react'
import { writeClock } from '~/modules/people/time/typedTimes'

/** The time since a moment. Nothing else is drawn each second. */
export function Elapsed({ since }: { since: string }) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  return (
    <span role="timer" className="tnum">
      {writeClock((now - Date.parse(since)) / 1000)}
    </span>
  )
}
