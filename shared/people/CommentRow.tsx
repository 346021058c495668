import type { ReactNode } from 'react'
import { Moment } from '~/shared/ui/Moment'
import { Person } from './Person'

type Props = {
  authorId: string | null
  createdAt: string
  /** Shown while the comment is pointed at. */
  actions?: ReactNode
  children: ReactNode
}

/** What somebody said about a record, with who and when. */
export function CommentRow({ authorId, createdAt, actions, children }: Props) {
  return (
    <li className="group/comment text-sm">
      <div className="flex h-6 items-center gap-2">
        <span className="min-w-0 font-medium">
          <Person id={authorId} size={24} />
        </span>
        <span className="shrink-0 text-xs text-subtle-foreground">
          <Moment value={createdAt} />
        </span>
        <span className="flex-1" />
        <span className="flex opacity-0 group-focus-within/comment:opacity-100 group-hover/comment:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
          {actions}
        </span>
      </div>
      <div className="mt-1 ps-8">{children}</div>
    </li>
  )
}
