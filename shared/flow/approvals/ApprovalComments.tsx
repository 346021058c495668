import { Send } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CommentRow } from '~/shared/people/CommentRow'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'
import type { Approval } from './approvals'
import { useApprovalDetail } from './useApprovalDetail'

/** Questions and answers before somebody decides. Enter sends, with Shift it begins a new line. */
export function ApprovalComments({ approval }: { approval: Approval }) {
  const { t } = useTranslation('common')
  const { comments, addComment } = useApprovalDetail(approval)
  const [text, setText, reset] = useCommentDraft(`approval ${approval.id}`)
  /** Stays until the comment has arrived, so that a second try is the same one. */
  const [id, setId] = useState(() => crypto.randomUUID())
  const send = () => {
    const content = text.trim()
    if (!content || addComment.isPending) return
    const sent = () => {
      reset(content)
      setId(crypto.randomUUID())
    }
    // Also where somebody has closed it before the answer came. The mutation tells of a failure.
    addComment.mutateAsync({ id, content }).then(sent, () => undefined)
  }
  return (
    <section aria-label={t('approval.comments', 'Comments')} className="mt-5 border-t pt-4">
      <h2 className="text-sm font-semibold">{t('approval.comments', 'Comments')}</h2>
      {comments.isError && (
        <p role="alert" className="mt-2 text-sm text-red-text">
          {t('approval.commentsFailed', 'The comments could not be loaded')}
        </p>
      )}
      <ul className="mt-3 grid gap-3 empty:hidden">
        {comments.data?.map((comment) => (
          <CommentRow key={comment.id} authorId={comment.created_by} createdAt={comment.created_at}>
            <p dir="auto" className="wrap-anywhere whitespace-pre-line">
              {comment.content}
            </p>
          </CommentRow>
        ))}
      </ul>
      <div className="mt-3 flex items-end gap-1">
        <div className="min-w-0 flex-1">
          <Textarea
            hideLabel
            label={t('approval.comment', 'Write a comment')}
            placeholder={t('approval.comment', 'Write a comment')}
            rows={1}
            maxLength={4000}
            value={text}
            onChange={setText}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
              event.preventDefault()
              send()
            }}
          />
        </div>
        <IconButton
          icon={Send}
          label={t('approval.sendComment', 'Send')}
          loading={addComment.isPending}
          disabled={!text.trim()}
          onClick={send}
        />
      </div>
    </section>
  )
}
