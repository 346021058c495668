import { documentAsPdf } from '~/modules/documents/services/documentAsPdf'
import { loadDocumentBody } from '~/modules/documents/services/documentBody'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { normalizePageSettings } from '~/modules/documents/services/pageSettings'
import { documentFile, type TextForm } from '~/modules/exchange/services/writing/documentFile'
import { tellMissing } from '~/modules/exchange/services/writing/tellMissing'
import { backendClient } from '~/packages/db/backendClient'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'

async function readDocument({ id }: StoredProject) {
  const { data } = await backendClient
    .from('workspace_document_projects')
    .select('content, content_storage_key, page_settings')
    .eq('id', id)
    .maybeSingle()
    .throwOnError()
  if (!data) return undefined
  const { html } = documentContentToHtml(await loadDocumentBody(data))
  return { html, settings: normalizePageSettings(Object(data.page_settings)) }
}

const isTextForm = (form: string): form is TextForm => ['html', 'markdown', 'text'].includes(form)

export async function downloadDocument(project: StoredProject, form: string): Promise<ProjectFile[]> {
  const stored = await readDocument(project)
  if (!stored) return []
  if (!isTextForm(form)) {
    const { name, file, missing } = await documentAsPdf(project.name, stored.html, stored.settings)
    tellMissing(missing)
    return [{ name, file }]
  }
  const language = document.documentElement.lang
  const { name, type, content, missing } = await documentFile({ title: project.name, language, ...stored }, form)
  tellMissing(missing)
  return [{ name, file: new Blob([content], { type: `${type};charset=utf-8` }) }]
}

export async function printDocument(project: StoredProject): Promise<boolean> {
  const stored = await readDocument(project)
  if (!stored) return false
  const [{ file }, { printFile }] = await Promise.all([
    documentAsPdf(project.name, stored.html, stored.settings),
    import('./PrintPreview'),
  ])
  await printFile(file, project.name)
  return true
}
