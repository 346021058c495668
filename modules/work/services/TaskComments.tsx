import { useMutation, useQueryClient } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { SmilePlus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { notifyEntityMentions } from '~/shared/flow/mentions/notifyEntityMentions'
import { CommentRow } from '~/shared/people/CommentRow'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { mentionedIn } from '~/shared/writing/comments/mentions'
import { Attachments } from '~/shared/flow/tasks/Attachments'
import { CommentText } from './CommentText'
import { NewComment } from './NewComment'
import type { TaskDetails } from './taskDetailsData'
import type { Attachment } from '~/shared/flow/tasks/useAttachments'

type Comment = TaskDetails['comments'][number]

const emojis = ['👍', '❤️', '🎉', '👀', '✅', '😄']

/** Reactions by their sign, in the order in which the first of each was given. */
export function sumReactions(reactions: { emoji: string; user_id: string }[], userId: string) {
  return [...new Set(reactions.map(({ emoji }) => emoji))].map((emoji) => {
    const all = reactions.filter((one) => one.emoji === emoji)
    return { emoji, count: all.length, userReacted: all.some(({ user_id }) => user_id === userId) }
  })
}

function useCommentWrites() {
  const queryClient = useQueryClient()
  return {
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['task-details'] }),
  }
}

export function TaskComments({ task, canEdit }: { task: TaskDetails; canEdit: boolean }) {
  const { t } = useTranslation('work')
  return (
    <section>
      <h3 className="flex items-baseline gap-2 border-t pt-4 text-sm font-semibold">
        {t('comments', 'Comments')}
        <CountBadge count={task.comments.length} />
      </h3>
      <ul className="mt-4 grid gap-4">
        {task.comments.map((comment) => (
          <TaskComment key={comment.id} comment={comment} canEdit={canEdit} />
        ))}
      </ul>
    </section>
  )
}

function TaskComment({ comment, canEdit }: { comment: Comment; canEdit: boolean }) {
  const { t } = useTranslation('work')
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const { onSettled } = useCommentWrites()
  const toggle = useMutation({
    mutationFn: async (emoji: string) => {
      const own = comment.reactions.find((one) => one.emoji === emoji && one.user_id === userId)
      const table = backendClient.from('hub_task_comment_reactions')
      await (own
        ? table.delete().eq('id', own.id).throwOnError()
        : table.insert({ workspace_id: workspaceId, comment_id: comment.id, user_id: userId, emoji }).throwOnError())
    },
    onSettled,
    meta: { failureTitle: t('notReacted', 'The reaction could not be saved') },
  })
  const remove = useMutation({
    mutationFn: () => deleteRow('hub_task_comments', comment.id),
    onSettled,
    meta: { failureTitle: t('commentNotDeleted', 'The comment could not be deleted') },
  })
  const attachments = (comment.attachments ?? []) as Attachment[]
  return (
    <CommentRow
      authorId={comment.created_by}
      createdAt={comment.created_at}
      actions={
        canEdit && (
          <>
            <DropdownMenu
              align="end"
              trigger={<IconButton icon={SmilePlus} size="sm" label={t('react', 'React')} />}
              entries={emojis.map((emoji) => ({ label: emoji, onSelect: () => toggle.mutate(emoji) }))}
            />
            {comment.created_by === userId && (
              <IconButton
                icon={Trash2}
                size="sm"
                label={t('deleteComment', 'Delete comment')}
                onClick={() => remove.mutate()}
              />
            )}
          </>
        )
      }
    >
      <CommentText id={comment.id} text={comment.content} />
      <Attachments files={attachments} />
      <div className="mt-1 flex flex-wrap gap-1">
        {sumReactions(comment.reactions, userId).map(({ emoji, count, userReacted }) => (
          <button
            key={emoji}
            type="button"
            disabled={!canEdit}
            aria-pressed={userReacted}
            onClick={() => toggle.mutate(emoji)}
            className={classes(
              'tnum flex h-6 items-center gap-1 rounded-full border px-2 text-xs',
              userReacted && 'border-primary bg-primary-soft',
            )}
          >
            {emoji} {count}
          </button>
        ))}
      </div>
    </CommentRow>
  )
}

/** The field for the next comment, under the task. */
export function NewTaskComment({ task }: { task: TaskDetails }) {
  const { t } = useTranslation('work')
  const { onSettled } = useCommentWrites()
  const { id, workspace_id } = task
  return (
    <NewComment
      key={id}
      place={`${workspace_id}/hub_tasks/${id}`}
      onSend={async (comment) => {
        const commentId = comment.id
        const row = { workspace_id, task_id: id, ...comment }
        await backendClient.from('hub_task_comments').upsert(row).throwOnError()
        // Nobody waits for that.
        void notifyEntityMentions({
          workspaceId: workspace_id,
          entityType: 'task',
          entityId: id,
          entityLabel: t('aTask', 'task'),
          entityName: task.title,
          commentId,
          commentHtml: comment.content,
          mentions: mentionedIn(comment.content),
          targetUrl: `/essentials/flow/projects/${task.project_id ?? 'all'}?task=${id}&comment=${commentId}`,
        })
        await onSettled()
      }}
    />
  )
}
