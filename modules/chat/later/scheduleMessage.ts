import { currentOrigin, writeRow } from '~/packages/core/offline/writeQueue'
import { attachmentOf, type NewMessage, rowOf, storeFiles, timeValues } from '~/modules/chat/messages/sendMessage'

/** Stores a message, with its files, to be sent at that time. Without a connection it waits in this browser until there is one. */
export async function scheduleMessage(userId: string, draft: NewMessage, at: Date): Promise<'sent' | 'queued'> {
  const own = draft.files.map((file) => attachmentOf(file, userId))
  const row = rowOf(userId, draft, own)
  const attachments = await storeFiles(row.attachments, own, draft.files, userId, currentOrigin().tenantId)
  return writeRow({
    kind: 'insert',
    resource: 'chat_scheduled_messages',
    label: row.content.slice(0, 60),
    row: {
      ...row,
      ...timeValues(row.content, at.getTime()),
      attachments,
      scheduled_at: at.toISOString(),
      remind_at: draft.remindAt?.toISOString(),
    },
  })
}
