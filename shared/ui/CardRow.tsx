import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { classes } from './classes'

type Props = { href?: string; className?: string; children: ReactNode }

const line = 'mx-2 flex min-h-9 items-center gap-2.5 rounded-sm px-2 text-sm pointer-coarse:min-h-11'

/** A record in a card. It leads to its page where there is one. */
export function CardRow({ href, className = line, children }: Props) {
  if (!href) return <li className={className}>{children}</li>
  return (
    <li>
      <Link to={href} className={classes(className, 'hover:bg-hover')}>
        {children}
      </Link>
    </li>
  )
}
