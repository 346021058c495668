import { useEffect, useRef, type ReactNode } from 'react'
import { useLocation } from 'react-router'

/** Where a field stands, by its name in the program: whoever is led to it finds it in view, with the caret inside. */
export function FieldPlace({ name, children }: { name: string; children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null)
  const { hash, key } = useLocation()
  const isMeant = decodeURIComponent(hash) === `#${name}`
  useEffect(() => {
    if (!isMeant) return
    place.current?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    place.current?.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true })
  }, [isMeant, key])
  return (
    <div ref={place} id={name} className="min-w-0">
      {children}
    </div>
  )
}
