import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'

type Props = {
  /** Opens it beside the list. What opens elsewhere has a button in `actions`. */
  href?: string
  mark?: ReactNode
  title: string
  detail?: ReactNode
  /** A time or a state. */
  end?: ReactNode
  /** Buttons that do it at once. */
  actions?: ReactNode
}

/** Something that waits for the person, beside their tasks. */
export function WorkRow({ href, mark, title, detail, end, actions }: Props) {
  const looks =
    '-mx-1.5 flex min-w-0 flex-1 flex-wrap items-center gap-x-3 rounded-sm px-1.5 py-2 text-sm md:flex-nowrap'
  const content = (
    <>
      {mark && <span className="flex w-4 shrink-0 justify-center">{mark}</span>}
      <span className="min-w-0 flex-1 max-md:wrap-anywhere md:truncate">{title}</span>
      <span
        className={classes(
          'flex items-center gap-3 text-xs text-subtle-foreground empty:hidden max-md:w-full',
          Boolean(mark) && 'max-md:ps-7',
        )}
      >
        {detail && <span className="min-w-0 truncate md:max-w-64">{detail}</span>}
        {end && <span className="flex md:w-32 md:shrink-0 md:justify-end">{end}</span>}
      </span>
    </>
  )
  return (
    <li className="flex min-h-10 items-center border-b">
      {href === undefined ? (
        <div className={looks}>{content}</div>
      ) : (
        <Link to={href} className={classes(looks, 'ring-inset-focus hover:bg-hover')}>
          {content}
        </Link>
      )}
      {/* As wide as what follows the day of a task, so that all days stand in one column. */}
      <span className="flex shrink-0 justify-end md:min-w-29">{actions}</span>
    </li>
  )
}
