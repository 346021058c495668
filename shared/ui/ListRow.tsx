import type { ReactNode } from 'react'
import { Link } from 'react-router'

export type ListRowContent = {
  /** A face or the sign of a company, 36 pixels wide. */
  mark?: ReactNode
  title: string
  /** An amount, at the end of the first line. */
  end?: ReactNode
  /** The second line. */
  detail?: ReactNode
  /** A status, at its end. */
  badge?: ReactNode
}

/** A record on a phone, in two lines. What has no page of its own may hold buttons at its end. */
export function ListRow({ href, mark, title, end, detail, badge }: ListRowContent & { href?: string }) {
  const look = 'flex items-center gap-3 px-4 py-3'
  const row = (
    <>
      {mark}
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2">
          <span className="min-w-0 flex-1 truncate text-base font-medium">{title}</span>
          {href && <span className="tnum shrink-0 text-base font-medium">{end}</span>}
        </span>
        <span className="mt-1 flex h-5 items-center gap-2 text-xs text-muted-foreground">
          <span className="min-w-0 flex-1 truncate">{detail}</span>
          {badge}
        </span>
      </span>
      {!href && end}
    </>
  )
  if (!href) return <div className={look}>{row}</div>
  return (
    <Link to={href} className={`ring-inset-focus ${look} active:bg-pressed`}>
      {row}
    </Link>
  )
}
