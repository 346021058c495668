import { backendClient } from '~/packages/db/backendClient'

/** Where the papers behind bills, payments and expenses lie. */
export const paperBucket = 'transaction-attachments'

/** Stores a paper, and answers where it lies. */
export async function storePaper(
  workspaceId: string,
  folder: 'bills' | 'inbox' | 'expenses' | 'certificates',
  file: File,
) {
  const name = file.name.normalize('NFKD').replace(/[^\w.-]+/g, '_')
  const path = `${workspaceId}/${folder}/${crypto.randomUUID()}-${name}`
  const { error } = await backendClient.storage.from(paperBucket).upload(path, file, { contentType: file.type })
  if (error) throw error
  return path
}
