import { loadDocumentBody } from '~/modules/documents/services/documentBody'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { normalizePageSettings } from '~/modules/documents/services/pageSettings'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'

/** The Word file of a document that nobody has opened yet: its text is stored only then. */
async function readWaitingFile(name: string, key: string) {
  const { data, error } = await backendClient.storage.from(contentBucketOf('document')).download(key)
  if (!data) throw error ?? new Error('The file of this document is gone')
  const [{ readWordFile }, { wordAsHtml }, { wordProblemText }] = await Promise.all([
    import('~/modules/exchange/services/word/readWord'),
    import('~/modules/exchange/services/word/wordAsPdf'),
    import('~/modules/exchange/services/word/wordProblems'),
  ])
  const text = await readWordFile(data)
  if (typeof text === 'string') throw refusal(wordProblemText(text))
  return { name, html: await wordAsHtml(text), settings: normalizePageSettings(text.settings) }
}

/** A document as it is stored now; nothing where it is no longer there. */
export async function readDocument(id: string) {
  const { data } = await backendClient
    .from('workspace_document_projects')
    .select('name, content, content_storage_key, import_storage_key, page_settings')
    .eq('id', id)
    .maybeSingle()
    .throwOnError()
  if (!data) return undefined
  if (!data.content_storage_key && data.import_storage_key) return readWaitingFile(data.name, data.import_storage_key)
  const { html } = documentContentToHtml(await loadDocumentBody(data))
  return { name: data.name, html, settings: normalizePageSettings(Object(data.page_settings)) }
}
