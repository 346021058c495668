import { MessageSquare, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { CommentRow } from '~/shared/people/CommentRow'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { QueryView } from '~/shared/ui/QueryView'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { CommentText } from '~/modules/work/services/CommentText'
import { NewComment } from '~/modules/work/services/NewComment'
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
        {canWrite && <NewComment withoutFiles place={`attachment:${shown.file.id}`} onSend={add} />}
      </div>
    </Popover>
  )
}
