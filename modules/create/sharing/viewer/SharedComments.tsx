import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CommentForm } from '~/modules/create/services/comments/CommentForm'
import { CommentList } from '~/modules/create/services/comments/CommentList'
import type { DesignComment } from '~/modules/create/services/comments/designComment'

type Props = {
  /** Of the design. */
  draftOf: string
  comments: DesignComment[]
  /** Counts from 1. */
  screenOf: (comment: DesignComment) => number | undefined
  selectedId?: string
  onSelect: (comment: DesignComment) => void
  asksName: boolean
  /** About the screen in view, or in answer to a comment. Absent where visitors may only look. */
  onSend?: (content: string, name: string, parentId?: string) => Promise<unknown>
}

/** The comments beside a shared design, with a field for another one. */
export function SharedComments({ draftOf, comments, screenOf, selectedId, onSelect, asksName, onSend }: Props) {
  const { t } = useTranslation('sharing')
  return (
    <div className="flex h-full flex-col">
      <div className="min-h-0 flex-1 overflow-y-auto">
        <CommentList
          comments={comments}
          selectedId={selectedId}
          asksName={asksName}
          placeOf={(comment) => {
            const n = screenOf(comment)
            return n === undefined ? undefined : t('shareLinks.screenN', 'Screen {{n}}', { n })
          }}
          onSelect={onSelect}
          onReply={onSend && ((comment, content, name) => onSend(content, name, comment.id))}
        />
      </div>
      {onSend && (
        <div className="sticky bottom-0 border-t bg-popover p-3 lg:bg-background">
          <CommentForm
            label={t('comments.onScreen', 'Comment on this screen')}
            draftOf={draftOf}
            asksName={asksName}
            onSend={(content, name) => onSend(content, name)}
          />
        </div>
      )}
    </div>
  )
}
