import { type ReactNode, useEffect, useRef, useState } from 'react'
import { IsNear } from './useHomeScope'

/** The place of a card, which reads its records once it is in view, or as soon as somebody begins to scroll there. */
export function NearCard({ children }: { children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (isNear || !place.current) return undefined
    const page = place.current.closest('main')
    const come = () => setNear(true)
    const observer = new IntersectionObserver((entries) => entries.some((entry) => entry.isIntersecting) && come())
    observer.observe(place.current)
    page?.addEventListener('scroll', come, { once: true })
    return () => {
      observer.disconnect()
      page?.removeEventListener('scroll', come)
    }
  }, [isNear])
  return (
    // Whoever may not see the card has no gap in its place.
    <div ref={place} className="grid min-w-0 empty:hidden">
      <IsNear value={isNear}>{children}</IsNear>
    </div>
  )
}
