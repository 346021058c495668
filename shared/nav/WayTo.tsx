import type { ReactNode } from 'react'
import { TextLink } from '~/shared/ui/TextLink'
import { useNavigationSections } from './useNavigationSections'

type Props = { href: string; children: ReactNode; otherwise?: ReactNode }

/** A line that leads to the page where more of the same is kept; only for whoever may open that. Others read what stands there `otherwise`. */
export function WayTo({ href, children, otherwise = null }: Props) {
  const { entries } = useNavigationSections()
  const [page] = href.split(/[?#]/)
  if (!entries.some((entry) => entry.href === page)) return otherwise
  return (
    <TextLink size="sm" to={href}>
      {children}
    </TextLink>
  )
}
