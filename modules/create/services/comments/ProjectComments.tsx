import { Check, Ellipsis, MessageCircle, Pin, PinOff, RotateCcw, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { CommentAvatarStack } from './CommentAvatarStack'
import { CommentThread } from './CommentThread'
import type { DesignComment } from './designComment'
import { MentionForm } from './MentionForm'
import type { CommentPlace, Comments } from './useComments'

type Props = {
  comments: Comments
  /** "Page 3", for a comment that belongs to one. */
  placeOf?: (comment: DesignComment) => string | undefined
  selectedId?: string
  onSelect: (comment: DesignComment) => void
  /** Where a comment belongs that is written below the list. */
  newPlace?: CommentPlace
}

/** All that is said about a project among colleagues, beside it or in a sheet. */
export function ProjectComments({ comments, placeOf, selectedId, onSelect, newPlace }: Props) {
  const { t } = useTranslation('sharing')
  const [showsResolved, setShowsResolved] = useState(false)
  const { threads, canComment } = comments
  const resolved = threads.filter((thread) => thread.resolved).length
  const shown = threads.filter((thread) => !thread.resolved || showsResolved || thread.id === selectedId)
  return (
    <div className="flex h-full min-h-0 flex-col">
      {resolved > 0 && (
        <div className="px-3 pb-1">
          <Button
            size="xs"
            variant="ghost"
            aria-pressed={showsResolved}
            onClick={() => setShowsResolved(!showsResolved)}
          >
            {showsResolved
              ? t('comments.hideResolved', 'Hide resolved')
              : t('comments.showResolved', 'Show resolved ({{count}})', { count: resolved })}
          </Button>
        </div>
      )}
      <div className="min-h-0 flex-1 overflow-y-auto">
        <QueryView
          query={comments.query}
          size="panel"
          errorTitle={t('comments.notRead', 'The comments could not be loaded')}
        >
          {() =>
            shown.length > 0 ? (
              <ul className="divide-y">
                {shown.map((thread) => (
                  <Thread
                    key={thread.id}
                    thread={thread}
                    comments={comments}
                    place={placeOf?.(thread)}
                    isSelected={thread.id === selectedId}
                    onSelect={() => onSelect(thread)}
                  />
                ))}
              </ul>
            ) : (
              <EmptyState
                size="panel"
                icon={MessageCircle}
                title={
                  resolved > 0
                    ? t('comments.allResolved', 'Everything is resolved')
                    : t('comments.none', 'No comments yet')
                }
                text={
                  canComment ? t('comments.start', 'Write what you think below. “@” mentions a colleague.') : undefined
                }
              />
            )
          }
        </QueryView>
      </div>
      {canComment && (
        <div className="border-t p-3">
          <MentionForm
            label={t('comments.write', 'Write a comment')}
            draftOf={comments.projectId}
            onSend={(content) => comments.add(content, newPlace)}
          />
        </div>
      )}
    </div>
  )
}

type ThreadProps = {
  thread: DesignComment
  comments: Comments
  place?: string
  isSelected: boolean
  onSelect: () => void
}

/** One thread, with all that can be done with it. */
export function Thread({ thread, comments, place, isSelected, onSelect }: ThreadProps) {
  const { t } = useTranslation('sharing')
  const { canComment, canSettle, userId, unread, read, remove, setPinned, setResolved } = comments
  const row = useRef<HTMLDivElement>(null)
  const isUnread = unread.has(thread.id)
  // Whoever has a thread open reads what arrives in it.
  useEffect(() => {
    if (isSelected && isUnread) read(thread)
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- the same thread, whatever object stands for it
  }, [isSelected, isUnread])
  useEffect(() => {
    if (!isSelected) return undefined
    // Beside a text its card finds its place first.
    const frame = requestAnimationFrame(() => row.current?.closest('li')?.scrollIntoView({ block: 'nearest' }))
    return () => cancelAnimationFrame(frame)
  }, [isSelected])

  /** The answers of others go with it, so nobody takes them away unasked. */
  const askToRemove = async (comment: DesignComment) => {
    const isSure =
      comment.replies.length === 0 ||
      (await askToConfirm({
        title: t('comments.deleteTitle', 'Delete this comment?'),
        text: t('comments.withReplies', 'The replies to it are deleted, too.'),
        action: t('common:delete', 'Delete'),
      }))
    if (isSure) remove(comment)
  }
  const menuOf = (comment: DesignComment) => {
    const isThread = comment === thread
    const entries = [
      isThread &&
        canSettle && {
          label: comment.pinned ? t('comments.unpin', 'Unpin') : t('comments.toTop', 'Pin to the top'),
          icon: comment.pinned ? PinOff : Pin,
          onSelect: () => setPinned(comment, !comment.pinned),
        },
      comment.author.id === userId && {
        label: t('common:delete', 'Delete'),
        icon: Trash2,
        danger: true,
        onSelect: () => void askToRemove(comment),
      },
    ]
    if (!entries.some(Boolean)) return undefined
    return (
      <DropdownMenu
        align="end"
        entries={entries}
        trigger={<IconButton icon={Ellipsis} size="xs" label={t('common:more', 'More')} />}
      />
    )
  }
  return (
    <CommentThread
      comment={thread}
      place={place}
      isSelected={isSelected}
      isUnread={isUnread}
      onSelect={onSelect}
      actionsOf={menuOf}
    >
      <div ref={row} className="ms-8">
        {isSelected && canComment && <Answer to={thread.id} onSend={(content) => comments.reply(thread, content)} />}
        <span className="-ms-2 flex items-center gap-1">
          {!isSelected && (
            <Button size="xs" variant="ghost" onClick={onSelect}>
              {canComment ? t('comments.reply', 'Reply') : t('comments.show', 'Show')}
            </Button>
          )}
          {canSettle && (
            <Button
              size="xs"
              variant="ghost"
              icon={thread.resolved ? RotateCcw : Check}
              onClick={() => setResolved(thread, !thread.resolved)}
            >
              {thread.resolved ? t('comments.reopen', 'Reopen') : t('comments.resolve', 'Resolve')}
            </Button>
          )}
          <span className="ms-auto flex">
            <CommentAvatarStack comments={[thread]} />
          </span>
        </span>
      </div>
    </CommentThread>
  )
}

function Answer({ to, onSend }: { to: string; onSend: (content: string) => Promise<unknown> }) {
  const { t } = useTranslation('sharing')
  return (
    <div ref={useFocusInPlace()} className="pb-1">
      <MentionForm key={to} label={t('comments.reply', 'Reply')} draftOf={to} onSend={onSend} />
    </div>
  )
}
