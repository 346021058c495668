import { Reply, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lookOfAnnouncement } from '~/shared/announcements/announcementLook'
import { AnnouncementLink } from '~/shared/announcements/AnnouncementLink'
import { CommentRow } from '~/shared/people/CommentRow'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { toneClasses } from '~/shared/ui/tones'
import { reactions, type BoardAnnouncement } from './announcementsBoardData'
import type { useAnnouncementsBoard } from './useAnnouncementsBoard'

type Board = ReturnType<typeof useAnnouncementsBoard>
type Props = { announcement: BoardAnnouncement; board: Board }

export function AnnouncementOnBoard({ announcement, board }: Props) {
  const { title, content, type, starts_at, created_at, cta_text, cta_url } = announcement
  const [Icon, tone] = lookOfAnnouncement(type)
  return (
    <li>
      <article className="rounded-lg border bg-card p-4 [--ground:hsl(var(--card))] md:p-5">
        <header className="flex items-center gap-3">
          <span
            className={classes('flex size-9 shrink-0 items-center justify-center rounded-md', toneClasses[tone].soft)}
          >
            <Icon size={18} aria-hidden />
          </span>
          <h2 className="heading min-w-0 flex-1 text-lg">{title}</h2>
          <span className="shrink-0 text-xs text-subtle-foreground">
            <Day value={starts_at ?? created_at} />
          </span>
        </header>
        {content && <p className="mt-3 text-base wrap-anywhere whitespace-pre-line">{content}</p>}
        {cta_text && cta_url && (
          <p className="mt-2 text-sm text-primary-text">
            <AnnouncementLink href={cta_url} label={cta_text} />
          </p>
        )}
        <Reactions announcement={announcement} board={board} />
        <Comments announcement={announcement} board={board} />
      </article>
    </li>
  )
}

function Reactions({ announcement, board: { react, userId } }: Props) {
  const { t } = useTranslation('crm')
  const { isPending, variables } = react
  return (
    <fieldset aria-label={t('board.reactions', 'Reactions')} className="mt-4 flex flex-wrap gap-1.5">
      {reactions.map((reaction) => {
        const given = announcement.reactions.filter((one) => one.reaction === reaction)
        const others = given.filter((one) => one.user_id !== userId).length
        // Shown as pressed before the answer is there, and taken back from what is shown.
        const isChanging = isPending && variables.announcementId === announcement.id && variables.reaction === reaction
        const hasNow = isChanging ? variables.isGiven : others < given.length
        const count = others + (hasNow ? 1 : 0)
        return (
          <button
            key={reaction}
            type="button"
            aria-pressed={hasNow}
            aria-label={t('board.reaction', '{{reaction}}, {{count}}', { reaction, count })}
            onClick={() => react.mutate({ announcementId: announcement.id, reaction, isGiven: !hasNow })}
            className={classes(
              'touch-target tnum relative flex h-7 items-center gap-1.5 rounded-full border px-2.5 text-xs hover:bg-hover',
              hasNow && 'border-primary bg-primary-soft text-primary-text',
            )}
          >
            <span className="text-sm">{reaction}</span> {count > 0 && count}
          </button>
        )
      })}
    </fieldset>
  )
}

function Comments({ announcement, board }: Props) {
  const { t } = useTranslation('crm')
  const { comments } = announcement
  const [answeredId, setAnsweredId] = useState<string>()
  const answersTo = (id: string) => comments.filter((comment) => comment.parent_id === id)
  // Answers to answers stand with the comment that began it.
  const first = comments.filter(({ parent_id }) => !comments.some(({ id }) => id === parent_id))
  const row = (comment: (typeof comments)[number], threadId: string) => (
    <CommentRow
      key={comment.id}
      authorId={comment.user_id}
      createdAt={comment.created_at}
      actions={
        <>
          <IconButton
            icon={Reply}
            size="sm"
            label={t('board.answer', 'Reply')}
            onClick={() => setAnsweredId(threadId)}
          />
          {comment.user_id === board.userId && (
            <IconButton
              icon={Trash2}
              size="sm"
              label={t('board.delete', 'Delete comment')}
              onClick={() => board.remove.mutate(comment.id)}
            />
          )}
        </>
      }
    >
      <p dir="auto" className="wrap-anywhere whitespace-pre-line">
        {comment.content}
      </p>
    </CommentRow>
  )
  return (
    <div className="mt-4 border-t pt-4">
      {first.length > 0 && (
        <ul aria-label={t('board.comments', 'Comments')} className="mb-4 grid gap-4">
          {first.map((comment) => {
            const answers = answersTo(comment.id)
            return (
              <li key={comment.id}>
                <ul className="grid gap-3">{row(comment, comment.id)}</ul>
                {(answers.length > 0 || answeredId === comment.id) && (
                  <ul className="mt-3 ms-8 grid gap-3">
                    {answers.map((answer) => row(answer, comment.id))}
                    {answeredId === comment.id && (
                      <li>
                        <NewComment
                          label={t('board.writeAnswer', 'Write a reply')}
                          isFocused
                          onSend={async (content) => {
                            const sent = { announcement_id: announcement.id, parent_id: comment.id, content }
                            await board.comment.mutateAsync(sent)
                            setAnsweredId(undefined)
                          }}
                        />
                      </li>
                    )}
                  </ul>
                )}
              </li>
            )
          })}
        </ul>
      )}
      <NewComment
        label={t('board.write', 'Write a comment')}
        onSend={(content) => board.comment.mutateAsync({ announcement_id: announcement.id, parent_id: null, content })}
      />
    </div>
  )
}

type NewCommentProps = { label: string; isFocused?: boolean; onSend: (content: string) => Promise<unknown> }

/** What could not be sent stays in the field. */
function NewComment({ label, isFocused, onSend }: NewCommentProps) {
  const { t } = useTranslation('crm')
  const [text, setText] = useState('')
  const [isSending, setSending] = useState(false)
  const send = async () => {
    if (!text.trim() || isSending) return
    setSending(true)
    try {
      await onSend(text.trim())
      setText('')
    } catch {
      // The mutation has told of it.
    } finally {
      setSending(false)
    }
  }
  return (
    <form
      className="flex items-center gap-1"
      onSubmit={(event) => {
        event.preventDefault()
        void send()
      }}
    >
      <div className="min-w-0 flex-1">
        <Input
          aria-label={label}
          placeholder={label}
          value={text}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- it opens because somebody wants to answer
          autoFocus={isFocused}
          onChange={setText}
        />
      </div>
      <IconButton
        icon={Send}
        type="submit"
        label={t('board.send', 'Send')}
        loading={isSending}
        disabled={!text.trim()}
      />
    </form>
  )
}
