import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { Moment } from '~/shared/ui/Moment'
import type { DesignComment } from './designComment'

function Said({ comment }: { comment: DesignComment }) {
  const { author, content, createdAt } = comment
  return (
    <div className="flex gap-2.5">
      <Avatar name={author.name} url={author.avatar} size={24} />
      <div className="min-w-0 flex-1">
        <p className="flex h-6 items-center gap-2 text-sm">
          <b className="truncate font-medium">{author.name}</b>
          <span className="tnum shrink-0 text-xs text-subtle-foreground">
            <Moment value={createdAt.toISOString()} />
          </span>
        </p>
        <p dir="auto" className="text-sm leading-5 wrap-anywhere whitespace-pre-line">
          {content}
        </p>
      </div>
    </div>
  )
}

type Props = {
  comment: DesignComment
  /** Where it was said: "Screen 2". */
  place?: string
  isSelected?: boolean
  onSelect?: () => void
  /** A field for an answer, or buttons. */
  children?: ReactNode
}

/** A comment with its answers. */
export function CommentThread({ comment, place, isSelected, onSelect, children }: Props) {
  const { t } = useTranslation('sharing')
  return (
    <li className={classes('grid gap-3 px-4 py-4', isSelected && 'bg-primary-soft')}>
      <div className="flex items-center gap-2 text-xs text-muted-foreground empty:hidden">
        {place && (
          <button type="button" onClick={onSelect} className="rounded-xs hover:text-foreground hover:underline">
            {place}
          </button>
        )}
        {comment.resolved && (
          <span className="flex items-center gap-1 text-green-text">
            <Check size={14} aria-hidden />
            {t('comments.resolved', 'Resolved')}
          </span>
        )}
      </div>
      <Said comment={comment} />
      {comment.replies.length > 0 && (
        <div className="ms-3 grid gap-3 border-s ps-5">
          {comment.replies.map((reply) => (
            <Said key={reply.id} comment={reply} />
          ))}
        </div>
      )}
      {children}
    </li>
  )
}
