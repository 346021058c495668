import { useEffect, useState } from 'react'
import { useCall } from './callState'

const twoDigits = (number: number) => String(number).padStart(2, '0')

function written(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  const rest = `${twoDigits(minutes)}:${twoDigits(seconds % 60)}`
  return hours ? `${hours}:${rest}` : rest
}

/** How long this person has been in the call. */
export function CallClock() {
  const startedAt = useCall((call) => call.startedAt)
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  return (
    <time className="tnum text-sm text-muted-foreground">
      {written(Math.max(0, Math.floor((now - startedAt) / 1000)))}
    </time>
  )
}
