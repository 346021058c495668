import { loadDocumentBody } from '~/modules/documents/services/documentBody'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { readWaitingFile, waitingFileOf } from '~/modules/documents/services/waitingFile'
import { backendClient } from '~/packages/db/backendClient'

/** A document as it is stored now; nothing where it is no longer there. */
export async function readDocument(id: string) {
  const { data } = await backendClient
    .from('workspace_document_projects')
    .select('name, content, content_storage_key, import_storage_key, page_settings')
    .eq('id', id)
    .maybeSingle()
    .throwOnError()
  if (!data) return undefined
  const waiting = waitingFileOf(data)
  if (waiting) return { name: data.name, ...(await readWaitingFile(waiting)) }
  const { html } = documentContentToHtml(await loadDocumentBody(data))
  return { name: data.name, html, settings: normalizePageSettings(Object(data.page_settings)) }
}
