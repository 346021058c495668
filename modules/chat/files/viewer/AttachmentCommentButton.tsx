import { MessageSquare, Send, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { CommentRow } from '~/shared/people/CommentRow'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { QueryView } from '~/shared/ui/QueryView'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { MentionField } from '~/shared/writing/comments/MentionField'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'
import { CommentText } from '~/modules/work/services/CommentText'
import { useAttachmentComments } from './attachmentComments'
import type { ShownFile } from './shownFiles'

type Props = ShownFile & {
  /** Off in an archived channel, where comments are only read. */
  canWrite: boolean
  isOpenFromStart: boolean
}

/** What people say about a file, behind a button. */
export function AttachmentCommentButton({ canWrite, isOpenFromStart, ...shown }: Props) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const isTouch = useMatchMedia('(hover: none) and (pointer: coarse)')
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    // Once the window around it has taken the focus, which would close it again.
    const timer = isOpenFromStart ? setTimeout(() => setOpen(true), 300) : undefined
    return () => clearTimeout(timer)
  }, [isOpenFromStart])
  const { comments, add, remove } = useAttachmentComments(shown)
  const label = t('attachments.comment', 'Comment')
  const count = comments.data?.length ?? 0
  return (
    <Popover
      label={t('attachments.comments', 'Comments')}
      align="start"
      startsInField
      isOpen={isOpen}
      onOpenChange={setOpen}
      trigger={
        <Button size="sm" variant="ghost" icon={MessageSquare}>
          <span className="max-sm:sr-only">{label}</span>
          {count > 0 && <span className="tnum text-subtle-foreground">{count}</span>}
        </Button>
      }
    >
      {/* By touch the keyboard would cover what was said. */}
      <div className="grid gap-4 outline-none" {...(isTouch && { 'data-first-focus': true, tabIndex: -1 })}>
        <QueryView
          query={comments}
          size="panel"
          empty={<p className="text-subtle-foreground">{t('attachments.none', 'No comments yet')}</p>}
        >
          {(all) => (
            <ol className="grid gap-4">
              {all.map(({ id, content, created_at, created_by }) => (
                <CommentRow
                  key={id}
                  authorId={created_by}
                  createdAt={created_at}
                  actions={
                    created_by === userId && (
                      <IconButton
                        icon={Trash2}
                        size="xs"
                        label={t('attachments.delete', 'Delete comment')}
                        onClick={() => remove.mutate(id)}
                      />
                    )
                  }
                >
                  <CommentText id={id} text={content} />
                </CommentRow>
              ))}
            </ol>
          )}
        </QueryView>
        {canWrite && <NewComment place={`attachment:${shown.file.id}`} onSend={add.mutateAsync} />}
      </div>
    </Popover>
  )
}

type NewCommentProps = { place: string; onSend: (comment: { id: string; content: string }) => Promise<unknown> }

/** What could not be sent stays in the field, and is one comment however often it is sent. */
function NewComment({ place, onSend }: NewCommentProps) {
  const { t } = useTranslation('chat')
  const [text, setText, forget] = useCommentDraft(place)
  const [id, setId] = useState(() => crypto.randomUUID())
  const [isSending, setSending] = useState(false)
  const send = async () => {
    if (!text.trim() || isSending) return
    setSending(true)
    try {
      await onSend({ id, content: text.trim() })
      forget()
      setId(crypto.randomUUID())
    } catch {
      // The mutation has told of it.
    } finally {
      setSending(false)
    }
  }
  return (
    <div className="flex items-end gap-1">
      <div
        data-escapes
        className="min-w-0 flex-1 rounded-md border border-input bg-card focus-within:border-primary focus-within:ring-2 focus-within:ring-primary/20"
      >
        <MentionField
          isLine
          label={t('attachments.write', 'Write a comment')}
          value={text}
          onChange={setText}
          onSend={() => void send()}
        />
      </div>
      <IconButton
        icon={Send}
        label={t('attachments.send', 'Send')}
        loading={isSending}
        disabled={!text.trim()}
        onClick={() => void send()}
      />
    </div>
  )
}
