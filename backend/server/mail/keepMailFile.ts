import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { saveObject } from '~/backend/server/storage/storedObject'
import { storedDetails } from '~/backend/server/storage/upload'

/** Keeps a file that a mail of the product takes along, and answers it as the mail names it. */
export async function keepMailFile(
  sql: Sql,
  { files }: Backend,
  workspaceId: string,
  { name, content }: { name: string; content: Blob },
): Promise<NonNullable<Message['attachments']>[number]> {
  const { version, size } = await files.store(content.stream(), content.size)
  const { type } = content
  const path = `${workspaceId}/${crypto.randomUUID()}`
  const metadata = storedDetails(type, size, 'max-age=3600', version)
  await saveObject(
    sql,
    { bucket: 'mail_assets', name: path },
    { owner_id: null, version, metadata, user_metadata: {} },
    false,
  )
  // Mail programs would keep of "FV 1/2026.pdf" what stands after the stroke.
  return { name: name.replaceAll(/[\\/:*?"<>|\r\n]/g, '-'), type, path }
}
