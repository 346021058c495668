/*
 * Lists and stores the files attached to a bank transaction. Both directions share one folder path
 * per transaction and one naming scheme, a UUID, a hyphen and the file's own name, so the reader
 * and the writer must change together.
 */
import { queryOptions } from '@tanstack/react-query'
import { nameInPath, pathPart } from '~/modules/finance/services/pathPart'
import { paperBucket } from '~/modules/finance/services/storedFiles'
import { backendClient } from '~/packages/db/backendClient'

const folderOf = (workspaceId: string, transactionId: string) => `${workspaceId}/transactions/${transactionId}`

export type TransactionFile = { name: string; path: string; size: number; uploaded_at: string | null }

/** The files of a line of the bank. */
export const transactionFilesQuery = (workspaceId: string, transactionId: string) =>
  queryOptions({
    queryKey: ['transaction-files', workspaceId, transactionId],
    queryFn: async (): Promise<TransactionFile[]> => {
      const folder = folderOf(workspaceId, transactionId)
      // At most 50 files are listed for a transaction.
      const { data, error } = await backendClient.storage.from(paperBucket).list(folder, { limit: 50 })
      if (error) throw error
      // The 37 characters cut off below are the 36 of the UUID and its hyphen. If nothing is left
      // after that, the full stored name is shown.
      return data
        .filter(({ name }) => name !== '.emptyFolderPlaceholder')
        .map(({ name, metadata, created_at }) => ({
          // Its own name begins after the id that keeps two of them apart.
          name: nameInPath(name.slice(37)) || name,
          path: `${folder}/${name}`,
          size: Number(metadata?.size ?? 0),
          uploaded_at: created_at,
        }))
    },
    enabled: workspaceId !== '',
  })

export async function storeTransactionFile(workspaceId: string, transactionId: string, files: File[]): Promise<void> {
  // Files go up one at a time. When one fails, those before it stay stored and those after it are
  // not tried.
  for (const file of files) {
    // The random id lets two files with the same name lie in one folder.
    const path = `${folderOf(workspaceId, transactionId)}/${crypto.randomUUID()}-${pathPart(file.name)}`
    // oxlint-disable-next-line no-await-in-loop -- the first failure ends it
    const { error } = await backendClient.storage.from(paperBucket).upload(path, file, { contentType: file.type })
    if (error) throw error
  }
}
