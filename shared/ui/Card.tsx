import { ArrowUpRight } from 'lucide-react'
import { useContext, type ReactNode } from 'react'
import { Link } from 'react-router'
import { buttonVariants } from './Button'
import { CardTools } from './cardTools'
import { classes } from './classes'
import { CountBadge } from './CountBadge'
import { Tooltip } from './Tooltip'

type Props = {
  title: string
  count?: number
  /** The page that shows all of it: an arrow in the title row, under the pointer and on focus. */
  open?: { href: string; label: string }
  /** Small icon buttons at the end of the title row. */
  actions?: ReactNode
  children: ReactNode
}

/** A titled group on paper. Never put one inside another. */
export function Card({ title, count, open, actions, children }: Props) {
  const tools = useContext(CardTools)
  return (
    <section
      aria-label={title}
      className="group/card flex min-w-0 flex-col rounded-lg border bg-card [--ground:hsl(var(--card))] [--part-margin:initial]"
    >
      <header className="flex h-11 shrink-0 items-center gap-2 ps-4 pe-2">
        {tools.start}
        <h2 className="min-w-0 truncate text-sm font-semibold">{title}</h2>
        {count !== undefined && <CountBadge count={count} />}
        <span className="flex-1" />
        {open && (
          <Tooltip text={open.label}>
            <Link
              to={open.href}
              aria-label={open.label}
              className={classes(
                'touch-target relative flex size-7 items-center justify-center rounded-md opacity-0 transition-colors duration-fast group-hover/card:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100',
                buttonVariants.ghost,
              )}
            >
              <ArrowUpRight size={16} aria-hidden />
            </Link>
          </Tooltip>
        )}
        {actions}
        {tools.end}
      </header>
      {children}
    </section>
  )
}
