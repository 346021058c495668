/*
 * Renders the notes it is given, one row each, in the order in which the caller passes them. It
 * takes nothing but the delete mutation from the notes hook; the list itself comes in as a prop.
 * The delete button appears only on rows whose author is the signed-in user.
 */
import { Trash2 } from 'lucide-react'
import type { InternalNote } from '~/modules/mail/services/conversation'
import { CommentText } from '~/modules/work/services/CommentText'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CommentRow } from '~/shared/people/CommentRow'
import { IconButton } from '~/shared/ui/IconButton'
import { useInternalNotes } from './useInternalNotes'

/** Notes among the messages of a conversation, on a ground that no mail has. */
export function InternalNotes({ messageId, notes }: { messageId: string; notes: InternalNote[] }) {
  const { t } = useTranslation('comms')
  const userId = useUserId()
  // A row is not taken out here when it is deleted. The mutation deletes by note id, and the
  // message id only tells it which conversation to refetch afterwards.
  const { removeNote } = useInternalNotes(messageId)
  return (
    <section aria-label={t('together.internal', 'Internal')} className="border-t bg-amber-soft px-4 py-3 md:px-6">
      <h3 className="text-xs font-semibold text-amber-text">{t('together.internal', 'Internal')}</h3>
      <ul className="mt-2 grid gap-3">
        {notes.map(({ id, author_user_id, body, created_at }) => (
          <CommentRow
            key={id}
            authorId={author_user_id}
            createdAt={created_at}
            actions={
              author_user_id === userId && (
                <IconButton
                  icon={Trash2}
                  size="sm"
                  label={t('together.deleteNote', 'Delete note')}
                  onClick={() => removeNote.mutate(id)}
                />
              )
            }
          >
            <CommentText id={id} text={body} />
          </CommentRow>
        ))}
      </ul>
    </section>
  )
}
