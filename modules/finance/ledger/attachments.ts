import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const bucket = 'journal-attachments'

export const attachmentsQuery = (entryId: string) =>
  queryOptions({
    queryKey: ['journal-entry-attachments', entryId],
    queryFn: async ({ signal }) => {
      const files = backendClient
        .from('journal_entry_attachments')
        .select('id, bucket, storage_path, file_name, file_size, mime_type')
      const ours = files.eq('journal_entry_id', entryId).order('uploaded_at').order('id')
      return (await ours.abortSignal(signal).throwOnError()).data
    },
  })

/** A name that every storage takes. */
const safeName = (name: string) => name.normalize('NFKD').replace(/[^\w.-]+/g, '_')

type Place = { entryId: string; workspaceId: string; userId: string }

/** Stores one file after the other. The first failure ends it; what is stored by then stays. */
export async function uploadJournalAttachments(files: File[], { entryId, workspaceId, userId }: Place): Promise<void> {
  for (const file of files) {
    const storage_path = `${workspaceId}/${entryId}/${crypto.randomUUID()}-${safeName(file.name)}`
    const { error } = await backendClient.storage.from(bucket).upload(storage_path, file, { contentType: file.type })
    if (error) throw error
    const row = {
      workspace_id: workspaceId,
      journal_entry_id: entryId,
      storage_path,
      file_name: file.name,
      file_size: file.size,
      mime_type: file.type || null,
      uploaded_by: userId,
    }
    await backendClient.from('journal_entry_attachments').insert(row).throwOnError()
  }
}

/** Another entry gets the same files, which are stored once. */
export async function copyJournalAttachments(
  fromEntryId: string,
  { entryId, workspaceId, userId }: Place,
): Promise<void> {
  const { data } = await backendClient
    .from('journal_entry_attachments')
    .select('bucket, storage_path, file_name, file_size, mime_type')
    .eq('journal_entry_id', fromEntryId)
    .throwOnError()
  if (data.length === 0) return
  const own = { workspace_id: workspaceId, journal_entry_id: entryId, uploaded_by: userId }
  await backendClient
    .from('journal_entry_attachments')
    .insert(data.map((file) => ({ ...file, ...own })))
    .throwOnError()
}
