import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { readWordFile, type WordText } from '~/modules/exchange/services/word/readWord'
import { wordAsHtml } from '~/modules/exchange/services/word/wordAsPdf'
import { wordProblemText } from '~/modules/exchange/services/word/wordProblems'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'

/** What a Word file holds that was kept for a document. */
export async function openWaitingFile(key: string): Promise<WordText> {
  const { data, error } = await backendClient.storage.from(contentBucketOf('document')).download(key)
  if (!data) throw error ?? new Error('The file of this document is gone')
  const text = await readWordFile(data)
  if (typeof text === 'string') throw refusal(wordProblemText(text))
  return text
}

/** Its text alone, with its pictures in it. */
export async function readWaitingText(key: string) {
  const text = await openWaitingFile(key)
  return { html: await wordAsHtml(text), settings: normalizePageSettings(text.settings) }
}
