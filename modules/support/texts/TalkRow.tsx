import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { Moment } from '~/shared/ui/Moment'

type Props = {
  href: string
  name: string
  /** The last words, or what it is about. */
  words: string
  at: string
  /** How it stands, as badges. */
  children: ReactNode
}

/** A conversation in a list. */
export const TalkRow = ({ href, name, words, at, children }: Props) => (
  <li className="relative flex items-center gap-4 px-4 py-3 text-sm hover:bg-hover">
    <span className="min-w-0 flex-1">
      <Link to={href} className="ring-inset-focus block truncate font-medium after:absolute after:inset-0">
        <bdi>{name}</bdi>
      </Link>
      <span className="block truncate-name text-xs text-muted-foreground">{words}</span>
    </span>
    <span className="text-xs text-muted-foreground">
      <Moment value={at} />
    </span>
    {children}
  </li>
)
