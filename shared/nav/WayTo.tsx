import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useNavigationSections } from './useNavigationSections'

type Props = { href: string; children: ReactNode; otherwise?: ReactNode }

/** A line that leads to the page where more of the same is kept; only for whoever may open that. Others read what stands there `otherwise`. */
export function WayTo({ href, children, otherwise = null }: Props) {
  const { entries } = useNavigationSections()
  if (!entries.some((entry) => entry.href === href)) return otherwise
  return (
    <Link to={href} className="text-sm text-primary-text hover:underline">
      {children}
    </Link>
  )
}
