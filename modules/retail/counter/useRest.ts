import { useEffect, useEffectEvent } from 'react'

/** Calls back once nobody has touched the page for so long. */
export function useRest(milliseconds: number, onRest: () => void): void {
  const rest = useEffectEvent(onRest)
  useEffect(() => {
    let last = Date.now()
    const touch = () => (last = Date.now())
    // A clock that stood still, as on a closed tablet, has gone on.
    const timer = setInterval(() => {
      if (Date.now() - last < milliseconds) return
      last = Date.now()
      rest()
    }, 1000)
    const events = ['pointerdown', 'keydown'] as const
    for (const event of events) window.addEventListener(event, touch, { passive: true, capture: true })
    return () => {
      clearInterval(timer)
      for (const event of events) window.removeEventListener(event, touch, { capture: true })
    }
  }, [milliseconds])
}
