import type { WordText } from '~/modules/exchange/services/word/readWord'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { normalizePageSettings } from './pageSettings'

type Row = { content_storage_key?: string | null; import_storage_key?: string | null }

/** Where the Word file of a document lies that nobody has opened who may write: its text is stored only then. */
export const waitingFileOf = ({ content_storage_key, import_storage_key }: Row): string | undefined =>
  (!content_storage_key && import_storage_key) || undefined

/** What such a file holds. */
export async function openWaitingFile(key: string): Promise<WordText> {
  const { data, error } = await backendClient.storage.from(contentBucketOf('document')).download(key)
  if (!data) throw error ?? new Error('The file of this document is gone')
  const [{ readWordFile }, { wordProblemText }] = await Promise.all([
    import('~/modules/exchange/services/word/readWord'),
    import('~/modules/exchange/services/word/wordProblems'),
  ])
  const text = await readWordFile(data)
  if (typeof text === 'string') throw refusal(wordProblemText(text))
  return text
}

/** Its text alone, with its pictures in it. */
export async function readWaitingFile(key: string) {
  const [text, { wordAsHtml }] = await Promise.all([
    openWaitingFile(key),
    import('~/modules/exchange/services/word/wordAsPdf'),
  ])
  return { html: await wordAsHtml(text), settings: normalizePageSettings(text.settings) }
}
