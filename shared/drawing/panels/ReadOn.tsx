import { useEffect, useEffectEvent, useRef } from 'react'
import { LibrarySkeleton } from './LibrarySkeleton'

/** The place of what is still to come: it is asked for when somebody gets there. */
export function ReadOn({ onSeen }: { onSeen: () => void }) {
  const place = useRef<HTMLDivElement>(null)
  const seen = useEffectEvent(onSeen)
  useEffect(() => {
    if (!place.current) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && seen())
    observer.observe(place.current)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={place}>
      <LibrarySkeleton count={4} />
    </div>
  )
}
