import { type ReactNode, useEffect, useRef, useState } from 'react'
import { IsNear } from './useHomeScope'

/** The place of a card, which reads its records once people have scrolled near it. */
export function NearCard({ children }: { children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (isNear || !place.current) return undefined
    const observer = new IntersectionObserver((entries) => setNear(entries.some((entry) => entry.isIntersecting)), {
      root: place.current.closest('main'),
      rootMargin: '200px 0px',
    })
    observer.observe(place.current)
    return () => observer.disconnect()
  }, [isNear])
  return (
    // Whoever may not see the card has no gap in its place.
    <div ref={place} className="grid min-w-0 empty:hidden">
      <IsNear value={isNear}>{children}</IsNear>
    </div>
  )
}
