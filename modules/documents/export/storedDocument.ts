import { documentAsPdf } from '~/modules/documents/services/documentAsPdf'
import { documentFile, type TextForm } from '~/modules/exchange/services/writing/documentFile'
import { tellMissing } from '~/modules/exchange/services/writing/tellMissing'
import { translations } from '~/packages/core/translations'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { readDocument } from './readDocument'

const isTextForm = (form: string): form is TextForm => ['html', 'markdown', 'text'].includes(form)

export async function downloadDocument(project: StoredProject, form: string): Promise<ProjectFile[]> {
  const stored = await readDocument(project.id)
  if (!stored) return []
  if (!isTextForm(form)) {
    const { name, file, missing } = await documentAsPdf(project.name, stored.html, stored.settings)
    tellMissing(missing)
    return [{ name, file }]
  }
  const { language } = translations
  const { name, type, content, missing } = await documentFile({ title: project.name, language, ...stored }, form)
  tellMissing(missing)
  return [{ name, file: new Blob([content], { type: `${type};charset=utf-8` }) }]
}

export async function printDocument(project: StoredProject): Promise<boolean> {
  const stored = await readDocument(project.id)
  if (!stored) return false
  const [{ file }, { printFile }] = await Promise.all([
    documentAsPdf(project.name, stored.html, stored.settings),
    import('./PrintPreview'),
  ])
  await printFile(file, project.name)
  return true
}
