import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { saveObject } from '~/backend/server/storage/storedObject'
import { storedDetails } from '~/backend/server/storage/upload'
import type { MailFile } from './arrivingMail'
import { isBlockedFile, type SpamRules } from './judgeMail'
import type { ArrivedFile } from './readMail'

export const mostBytes = 40 * 1024 * 1024

/** Stores the files of a mail for a workspace, but for those that it does not want. Nobody owns them, so they go with their mails. */
export function storeFiles(
  { files }: Backend,
  workspaceId: string,
  attachments: ArrivedFile[],
  rules: Pick<SpamRules, 'block_attachment_types'>,
) {
  const wanted = attachments.filter(({ name }) => !isBlockedFile(name, rules))
  return Promise.all(
    wanted.map(async ({ name, type, content, contentId }) => {
      const { version, size } = await files.store(new Blob([content]).stream(), mostBytes)
      const file: MailFile = {
        name,
        type,
        size_bytes: size,
        storage_path: `${workspaceId}/${crypto.randomUUID()}`,
        content_id: contentId,
        created_by: null,
      }
      return { file, version, details: storedDetails(type, size, 'max-age=3600', version) }
    }),
  )
}

/** Enters them in the bucket of mail, together with the mail that has them. */
export async function saveFiles(sql: Sql, stored: Awaited<ReturnType<typeof storeFiles>>): Promise<MailFile[]> {
  for (const { file, version, details } of stored) {
    const object = { owner_id: null, version, metadata: details, user_metadata: {} }
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    await saveObject(sql, { bucket: 'mail_assets', name: file.storage_path }, object, false)
  }
  return stored.map(({ file }) => file)
}
