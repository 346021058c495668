import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useNavigationSections } from './useNavigationSections'

/** A line that leads to the page where more of the same is kept; only for whoever may open that. */
export function WayTo({ href, children }: { href: string; children: ReactNode }) {
  const { entries } = useNavigationSections()
  if (!entries.some((entry) => entry.href === href)) return null
  return (
    <Link to={href} className="text-sm text-primary-text hover:underline">
      {children}
    </Link>
  )
}
