/*
 * Lists the comments on a file and, for those who may write, puts one field below them for new
 * comments and changes alike. The field holds the text of the comment being changed if there is
 * one, otherwise the draft for this file. Sending creates or updates depending on whether an id
 * goes along, and after that, as after a deletion, the list is marked stale and read again.
 * Comment draws a single entry and offers its menu only to its author.
 */
import { useMutation, useQueryClient, type UseQueryResult } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { CommentRow } from '~/shared/people/CommentRow'
import { PersonCard } from '~/shared/people/PersonCard'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { CommentField } from './CommentField'
import { invokeCommentOperation, type AssetComment } from './fileData'
import { mentionsAsLinks } from '~/shared/writing/comments/mentions'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'

type Props = { assetId: string; query: UseQueryResult<AssetComment[]>; canWrite: boolean }

/** What people say about the file, old to new. */
export function FileComments({ assetId, query, canWrite }: Props) {
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  // The draft goes by the file's id, so each file has its own. Typing in a comment under change
  // leaves it alone, and it is back in the field once the change is sent or cancelled.
  const [written, setWritten, forget] = useCommentDraft(`file:${assetId}`)
  // A copy of the words, so typing doesn't touch the comments in the cache and cancelling only has
  // to drop it.
  const [edited, setEdited] = useState<Pick<AssetComment, 'id' | 'content'>>()
  // With || a comment emptied down to '' would jump back to the draft; ?? lets it stay empty.
  const text = edited?.content ?? written
  // Gives back the promise, and both mutations wait for it: they stay pending until the list has
  // been read again, so the send button keeps its loading state until then.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['asset-comments', assetId] })
  // Text and id travel as variables, so onSuccess works with what was sent, even if the person has
  // gone on to something else meanwhile.
  const send = useMutation({
    mutationFn: ({ content, editedId }: { content: string; editedId?: string }) =>
      invokeCommentOperation(
        editedId
          ? { operation: 'update', comment_id: editedId, content }
          : { operation: 'create', id: crypto.randomUUID(), asset_id: assetId, content },
      ),
    onSuccess: async (_, { content, editedId }) => {
      // Only a new comment uses up the draft. After a change it stays, as it was never sent.
      if (!editedId) forget(content)
      // Ends the change only if it is still the one that was sent. If a person goes from comment A
      // to B while A is on its way, B stays open. After a new comment editedId is undefined, so a
      // change begun in the meantime is kept as well.
      setEdited((now) => (now?.id === editedId ? undefined : now))
      await refresh()
    },
    meta: { failureTitle: t('commentNotSent', 'The comment could not be sent') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => invokeCommentOperation({ operation: 'delete', comment_id: id }),
    onSuccess: refresh,
    meta: { failureTitle: t('commentNotDeleted', 'The comment could not be deleted') },
  })
  // onSend turns away blank text and a second send while one is under way, because the field can
  // call it without the button. Spaces and line breaks at the ends are cut off, so " hi " goes out
  // as "hi".
  return (
    <>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 md:px-6">
        <QueryView
          query={query}
          size="panel"
          empty={<p className="py-4 text-sm text-subtle-foreground">{t('noComments', 'No comments yet')}</p>}
        >
          {(comments) => (
            <ol className="grid gap-5 py-4">
              {comments.map((comment) => (
                <Comment
                  key={comment.id}
                  comment={comment}
                  onEdit={() => setEdited({ id: comment.id, content: comment.content })}
                  onDelete={() => remove.mutate(comment.id)}
                />
              ))}
            </ol>
          )}
        </QueryView>
      </div>
      {canWrite && (
        <div className="shrink-0 p-4">
          {edited && (
            <p className="flex items-center gap-2 pb-1 text-xs text-muted-foreground">
              {t('editsComment', 'You are changing a comment')}
              <Button variant="link" size="xs" onClick={() => setEdited(undefined)}>
                {t('common:cancel', 'Cancel')}
              </Button>
            </p>
          )}
          <CommentField
            // The field holds the words of one comment at a time.
            key={edited?.id}
            value={text}
            onChange={(content) => (edited ? setEdited({ ...edited, content }) : setWritten(content))}
            onSend={() => text.trim() && !send.isPending && send.mutate({ content: text.trim(), editedId: edited?.id })}
            isSending={send.isPending}
          />
        </div>
      )}
    </>
  )
}

type CommentProps = { comment: AssetComment; onEdit: () => void; onDelete: () => void }

function Comment({ comment, onEdit, onDelete }: CommentProps) {
  const { t } = useTranslation('common')
  // Compares ids; for others this is false, and the row gets no menu.
  const isMine = useUserId() === comment.created_by
  // Links that begin with 'person:' are drawn as a button with that person's card. slice(7) cuts
  // off these seven characters, so 'person:42' gives '42'. For other links undefined goes back,
  // which leaves the drawing to MarkdownText.
  return (
    <CommentRow
      authorId={comment.created_by}
      createdAt={comment.created_at}
      actions={
        isMine && (
          <MoreMenu
            size="xs"
            entries={[
              { label: t('files:editComment', 'Edit'), icon: Pencil, onSelect: onEdit },
              { label: t('delete', 'Delete'), icon: Trash2, danger: true, onSelect: onDelete },
            ]}
          />
        )
      }
    >
      <MarkdownText
        text={mentionsAsLinks(comment.content)}
        drawLink={(href, words) =>
          href.startsWith('person:') ? (
            <PersonCard userId={href.slice(7)} side="top">
              <button type="button" className="font-medium text-primary-text hover:underline">
                {words}
              </button>
            </PersonCard>
          ) : undefined
        }
      />
    </CommentRow>
  )
}
