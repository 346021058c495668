import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { callFunction } from '~/packages/db/callFunction'
import type { Json } from '~/packages/db/database.types'

/** What the paper of a supplier says. Everything may be missing. */
export type ReadPaper = {
  supplier?: string
  /** Of a supplier whom we know. */
  company_id?: string
  bill_number?: string
  issue_date?: string
  due_date?: string
  currency?: string
  tax_rate?: number
  items?: Json[]
}

/** Reads a file that was dropped on a bill. A photo or a scan has no words, and tells nothing. */
export async function readPaper(workspaceId: string, file: File): Promise<ReadPaper> {
  if (file.type.startsWith('image/')) return {}
  const sent = { url: await dataUrlOf(file), filename: file.name, mimeType: file.type }
  const { text } = await callFunction<{ text?: string }>('extract-document-text', sent)
  if (!text?.trim()) return {}
  return callFunction<ReadPaper>('read-bill', { workspace_id: workspaceId, text })
}
