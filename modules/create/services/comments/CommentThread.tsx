import { Check, Pin } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { Moment } from '~/shared/ui/Moment'
import { splitMentions } from '~/shared/writing/comments/mentions'
import type { DesignComment } from './designComment'

/** One comment, or an answer to it. */
export function Said({ comment, actions }: { comment: DesignComment; actions?: ReactNode }) {
  const { author, content, createdAt } = comment
  return (
    <div className="group/said flex gap-2.5">
      <Avatar name={author.name} url={author.avatar} size={24} />
      <div className="min-w-0 flex-1">
        <div className="flex h-6 items-center gap-2 text-sm">
          <b className="truncate font-medium">{author.name}</b>
          <span className="tnum shrink-0 text-xs text-subtle-foreground">
            <Moment value={createdAt.toISOString()} />
          </span>
          {actions && (
            <span className="ms-auto flex opacity-0 group-focus-within/said:opacity-100 group-hover/said:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
              {actions}
            </span>
          )}
        </div>
        <p dir="auto" className="text-sm leading-5 wrap-anywhere whitespace-pre-line">
          {splitMentions(content).map((piece, index) =>
            typeof piece === 'string' ? (
              piece
            ) : (
              <span key={index} className="font-medium text-primary-text">
                @{piece.name}
              </span>
            ),
          )}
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
  /** Something in it is new to the person. */
  isUnread?: boolean
  onSelect?: () => void
  /** What can be done with the comment, or with an answer to it. */
  actionsOf?: (comment: DesignComment) => ReactNode
  /** A field for an answer, or buttons. */
  children?: ReactNode
}

/** A comment with its answers. */
export function CommentThread(props: Props) {
  const { comment, place, isSelected, isUnread, onSelect, actionsOf, children } = props
  const { t } = useTranslation('sharing')
  return (
    <li className={classes('grid grid-cols-1 gap-3 px-4 py-4', isSelected && 'bg-primary-soft')}>
      <div className="flex items-center gap-2 text-xs text-muted-foreground empty:hidden">
        {isUnread && (
          <span className="size-2 rounded-full bg-primary">
            <span className="sr-only">{t('comments.unread', 'Unread')}</span>
          </span>
        )}
        {place && (
          <button
            type="button"
            onClick={onSelect}
            className="touch-target relative rounded-xs hover:text-foreground hover:underline"
          >
            {place}
          </button>
        )}
        {comment.pinned && (
          <span className="flex items-center gap-1">
            <Pin size={12} aria-hidden />
            {t('comments.pinned', 'Pinned')}
          </span>
        )}
        {comment.resolved && (
          <span className="flex items-center gap-1 text-green-text">
            <Check size={14} aria-hidden />
            {t('comments.resolved', 'Resolved')}
          </span>
        )}
      </div>
      <Said comment={comment} actions={actionsOf?.(comment)} />
      {comment.replies.length > 0 && (
        <div className="ms-3 grid grid-cols-1 gap-3 border-s ps-5">
          {comment.replies.map((reply) => (
            <Said key={reply.id} comment={reply} actions={actionsOf?.(reply)} />
          ))}
        </div>
      )}
      {children}
    </li>
  )
}
