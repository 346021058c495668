import { useMutation, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { notifyEntityMentions } from '~/shared/flow/mentions/notifyEntityMentions'
import { deleteRow } from '~/shared/records/changeRow'
import { mentionedIn } from '~/shared/writing/comments/mentions'
import { addressOf, placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import type { ShownFile } from './shownFiles'

const commentsQuery = (messageId: string, attachmentId: string) =>
  backendQuery(['attachment-comments', messageId, attachmentId], () =>
    backendClient
      .from('attachment_comments')
      .select('id, content, created_at, created_by')
      .eq('message_id', messageId)
      .eq('attachment_id', attachmentId)
      .order('created_at')
      .limit(500),
  )

/** What people say about a file of a message, the oldest first. */
export function useAttachmentComments({ file, message }: ShownFile) {
  const { t } = useTranslation('chat')
  const workspaceId = useWorkspaceId()
  const comments = useQuery(commentsQuery(message.id, file.id))
  const onSettled = () => comments.refetch()
  const add = async ({ id, content }: { id: string; content: string }) => {
    const row = { id, workspace_id: workspaceId, message_id: message.id, attachment_id: file.id, content }
    const table = backendClient.from('attachment_comments')
    await table.upsert(row, { ignoreDuplicates: true }).throwOnError()
    // Nobody waits for that.
    void notifyEntityMentions({
      workspaceId,
      entityType: 'channel',
      entityId: message.channel_id,
      entityLabel: t('attachments.aFile', 'file'),
      entityName: file.name,
      commentId: id,
      commentHtml: content,
      mentions: mentionedIn(content),
      targetUrl: addressOf({ ...placeOfMessage(message), attachment: file.id }),
    })
    await comments.refetch()
  }
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('attachment_comments', id),
    onSettled,
    meta: { failureTitle: t('attachments.notDeleted', 'The comment could not be deleted') },
  })
  return { comments, add, remove }
}
