import { MessageCircle } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ReplyForm } from './ReplyForm'
import { CommentThread } from './CommentThread'
import type { DesignComment } from './designComment'

type Props = {
  comments: DesignComment[]
  /** "Screen 2", for a comment that belongs to one. */
  placeOf: (comment: DesignComment) => string | undefined
  selectedId?: string
  onSelect: (comment: DesignComment) => void
  /** Absent where visitors may only look. */
  onReply?: (comment: DesignComment, content: string, name: string) => Promise<unknown>
  asksName: boolean
}

/** All comments on a design. The chosen one comes into view and takes an answer. */
export function CommentList({ comments, placeOf, selectedId, onSelect, onReply, asksName }: Props) {
  const { t } = useTranslation('sharing')
  const list = useRef<HTMLUListElement>(null)
  useEffect(() => {
    const index = comments.findIndex(({ id }) => id === selectedId)
    list.current?.children[index]?.scrollIntoView({ block: 'nearest' })
    // Only when another one is chosen, not with each new comment.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [selectedId])
  if (comments.length === 0) {
    return (
      <EmptyState
        icon={MessageCircle}
        title={t('comments.none', 'No comments yet')}
        text={
          onReply
            ? t('comments.use', 'Say what you think, or pin a comment to a spot on the screen.')
            : t('comments.closed', 'You can look at this design, but not comment on it.')
        }
      />
    )
  }
  return (
    <ul ref={list} className="divide-y">
      {comments.map((comment) => (
        <CommentThread
          key={comment.id}
          comment={comment}
          place={placeOf(comment)}
          isSelected={comment.id === selectedId}
          onSelect={() => onSelect(comment)}
        >
          {onReply &&
            (comment.id === selectedId ? (
              <ReplyForm
                label={t('comments.reply', 'Reply')}
                draftOf={comment.id}
                asksName={asksName}
                onSend={(content, name) => onReply(comment, content, name)}
              />
            ) : (
              <span className="-my-1 ms-8">
                <Button size="xs" variant="ghost" onClick={() => onSelect(comment)}>
                  {t('comments.reply', 'Reply')}
                </Button>
              </span>
            ))}
        </CommentThread>
      ))}
    </ul>
  )
}
