import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

/** What the paper of a supplier says. Everything may be missing. */
export type ReadPaper = Partial<FunctionAnswer<'read-bill'>>

/** Reads a file that was dropped on a bill. A photo or a scan has no words, and tells nothing. */
export async function readPaper(workspaceId: string, file: File, currency: string): Promise<ReadPaper> {
  if (file.type.startsWith('image/')) return {}
  const sent = { url: await dataUrlOf(file), filename: file.name, mimeType: file.type }
  const { text } = await callFunction('extract-document-text', sent)
  if (!text?.trim()) return {}
  return callFunction('read-bill', { workspace_id: workspaceId, text, currency })
}
