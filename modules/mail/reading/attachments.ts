import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { addAsset, storeContent } from '~/modules/files/services/upload/uploadFile'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Attachment } from '~/modules/mail/services/conversation'

type Place = { workspaceId: string; userId: string; folderId: string | null }

/** The content of an attachment, from wherever it lies. */
async function fetchAttachmentBlob({ id }: Pick<Attachment, 'id'>): Promise<Blob> {
  const { storagePath, bucket } = await callFunction('mail-attachment-fetch', { attachmentId: id })
  if (!storagePath) throw new Error('Attachment fetch failed')
  const { data, error } = await backendClient.storage.from(bucket ?? 'mail_assets').download(storagePath)
  if (error) throw error
  return data
}

export async function attachmentFile(attachment: Attachment): Promise<File> {
  const type = attachment.type ?? ''
  return new File([await fetchAttachmentBlob(attachment)], attachment.name, { type })
}

/** Puts an attachment among the files of the workspace. Answers its id there. */
export async function saveToFiles(attachment: Attachment, place: Place): Promise<string> {
  const file = await attachmentFile(attachment)
  const id = crypto.randomUUID()
  const content = await storeContent(file, await computeFileChecksum(file), place, id)
  await addAsset(id, file, content, place)
  return id
}
