import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementLink } from './elementLink'

/** Lies over an element and leads where its link does. */
export function ElementLink({ element: { href, text, alt, name } }: { element: CanvasElement }) {
  const address = elementLink(href)
  if (!address) return null
  return (
    <a
      href={address}
      target="_blank"
      rel="noopener noreferrer"
      aria-label={text || alt || name || address}
      className="pointer-events-auto absolute inset-0"
    />
  )
}
