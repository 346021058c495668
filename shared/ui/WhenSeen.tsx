import { useEffect, useRef, useState, type ReactNode } from 'react'

/** Draws what it holds once it is scrolled to. Its place has a size of its own. */
export function WhenSeen({ className, children }: { className: string; children: () => ReactNode }) {
  const place = useRef<HTMLDivElement>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (isSeen || !place.current) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setSeen(true))
    observer.observe(place.current)
    return () => observer.disconnect()
  }, [isSeen])
  return (
    <div ref={place} className={className}>
      {isSeen && children()}
    </div>
  )
}
