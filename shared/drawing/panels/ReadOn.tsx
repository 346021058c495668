import { useEffect, useEffectEvent, useRef } from 'react'
import { Skeleton } from '~/shared/ui/Skeleton'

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
      <Skeleton rows={4} size="panel" />
    </div>
  )
}
