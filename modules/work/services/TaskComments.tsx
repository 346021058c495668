import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Paperclip, Send, SmilePlus, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { chooseFile } from '~/shared/files/chooseFile'
import { hubAssetLimit, uploadHubAsset } from '~/shared/flow/tasks/uploadHubAsset'
import { CommentRow } from '~/shared/people/CommentRow'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { linkifyText } from './linkifyText'
import type { TaskDetails } from './taskDetailsData'

type Comment = TaskDetails['comments'][number]
type Attachment = { name: string; storageKey: string; mimeType: string; size: number }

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
    mutationFn: async () => {
      await backendClient.from('hub_task_comments').delete().eq('id', comment.id).throwOnError()
    },
    onSettled,
    meta: { failureTitle: t('commentNotDeleted', 'The comment could not be deleted') },
  })
  const attachments = (comment.attachments ?? []) as Attachment[]
  const open = async ({ storageKey }: Attachment) => {
    const { [storageKey]: url } = await resolveStorageKeys([storageKey], 'hub_assets')
    if (url) window.open(url, '_blank', 'noopener')
    else showToast({ title: t('fileFailed', 'The file could not be opened'), kind: 'error' })
  }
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
      <p dir="auto" className="wrap-anywhere whitespace-pre-line">
        {linkifyText(comment.content, comment.id)}
      </p>
      {attachments.map((file) => (
        <Button key={file.storageKey} variant="link" size="sm" icon={Paperclip} onClick={() => void open(file)}>
          {file.name}
        </Button>
      ))}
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

/** Enter sends, Shift and Enter begin a new line. */
export function NewComment({ taskId }: { taskId: string }) {
  const { t, i18n } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const { onSettled } = useCommentWrites()
  const [text, setText] = useState('')
  const [files, setFiles] = useState<Attachment[]>([])
  const [problem, setProblem] = useState<string>()
  const upload = useMutation({
    mutationFn: (file: File) => uploadHubAsset(file, `${workspaceId}/hub_tasks/${taskId}`),
    onSuccess: (stored, { name }) => {
      if (stored) return setFiles((before) => [...before, { name, ...stored }])
      const limit = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'megabyte' }).format(
        hubAssetLimit / 1024 ** 2,
      )
      setProblem(t('tooLarge', '“{{name}}” is too large. Files may have up to {{limit}}', { name, limit }))
    },
    meta: { failureTitle: t('notUploaded', 'The file could not be uploaded') },
  })
  const send = useMutation({
    mutationFn: async () => {
      const attachments = files.length > 0 ? files : null
      const row = { workspace_id: workspaceId, task_id: taskId, content: text.trim(), attachments }
      await backendClient.from('hub_task_comments').insert(row).throwOnError()
    },
    onSuccess: () => {
      setText('')
      setFiles([])
    },
    onSettled,
    meta: { failureTitle: t('notSent', 'The comment could not be sent') },
  })
  const attach = (file: File) => {
    setProblem(undefined)
    upload.mutate(file)
  }
  const canSend = (text.trim() !== '' || files.length > 0) && !send.isPending && !upload.isPending
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        if (canSend) send.mutate()
      }}
      className="grid w-full gap-1"
    >
      {files.map(({ name, storageKey }) => (
        <span key={storageKey} className="flex items-center gap-1 text-sm">
          <Paperclip size={14} aria-hidden />
          <span className="min-w-0 flex-1 truncate">{name}</span>
          <IconButton
            icon={X}
            size="xs"
            label={t('common:remove', 'Remove')}
            onClick={() => setFiles(files.filter((file) => file.storageKey !== storageKey))}
          />
        </span>
      ))}
      <div className="flex items-end gap-1">
        <div className="min-w-0 flex-1">
          <Textarea
            hideLabel
            rows={1}
            label={t('writeComment', 'Write a comment')}
            placeholder={t('writeComment', 'Write a comment')}
            value={text}
            onChange={setText}
            problem={problem}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
              event.preventDefault()
              if (canSend) send.mutate()
            }}
          />
        </div>
        <IconButton
          icon={Paperclip}
          label={t('attach', 'Attach a file')}
          loading={upload.isPending}
          onClick={() => chooseFile('', attach)}
        />
        <IconButton type="submit" icon={Send} label={t('send', 'Send')} loading={send.isPending} disabled={!canSend} />
      </div>
    </form>
  )
}
