type Row = { content_storage_key?: string | null; import_storage_key?: string | null }

/** Where the Word file of a document lies that nobody has opened who may write: its text is stored only then. */
export const waitingFileOf = ({ content_storage_key, import_storage_key }: Row): string | undefined =>
  (!content_storage_key && import_storage_key) || undefined

/** The text of such a file, with its pictures in it. */
export async function readWaitingFile(key: string) {
  const { readWaitingText } = await import('~/modules/documents/import/readWaitingText')
  return readWaitingText(key)
}
