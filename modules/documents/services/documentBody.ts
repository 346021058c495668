import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { backendClient } from '~/packages/db/backendClient'

/** The file of a document: its text, and whatever else belongs to all of it. */
export type StoredBody = { content: string; [member: string]: unknown }

const isStoredBody = (stored: unknown): stored is StoredBody =>
  typeof stored === 'object' && stored !== null && 'content' in stored && typeof stored.content === 'string'

/**
 * The file of a document as it was read. One without a text is no empty document: it would open as such, and the next save
 * would write that over the real one.
 */
export function asStoredBody(stored: unknown, key: string): StoredBody {
  if (isStoredBody(stored)) return stored
  throw new Error(`[doc-backend] storage-backed document body is unparseable (key=${key})`)
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

type BodyRow = { content?: string | null; content_storage_key?: string | null }

/** What is written in a document: in its file once it was saved, before that in its row. */
export async function loadDocumentBody({ content, content_storage_key: key }: BodyRow): Promise<string> {
  if (!key) return content ?? ''
  const { data, error } = await backendClient.storage.from(contentBucketOf('document')).download(key)
  if (!data) {
    const reason = error?.message ?? 'no data'
    throw new Error(`[doc-backend] failed to download storage-backed document body (key=${key}): ${reason}`)
  }
  return asStoredBody(parse(await data.text()), key).content
}
