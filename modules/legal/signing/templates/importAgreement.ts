import { acceptsLosses } from '~/modules/exchange/services/word/wordProblems'
import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'
import { documentTypes, isDocumentType } from '~/shared/documents/documentTypes'
import { documentValues } from '~/shared/documents/documentValues'
import { renderBrandedTemplate } from '~/shared/documents/renderBrandedTemplate'
import { createAgreementTemplate } from './agreementTemplates'
import { readAgreement, type AgreementFormat } from './readAgreement'

export type AgreementImport = { name: string; description: string; file: File; format: AgreementFormat }

/** Makes an agreement template of a file, unless the person does not want it without what is lost. The same id makes the same one, so a second try leaves no half of it behind. */
export async function importAgreement(
  { workspaceId, id }: { workspaceId: string; id: string },
  { file, format, ...names }: AgreementImport,
): Promise<string | undefined> {
  const { html, pdf, fields, signers, missing } = await readAgreement(file, format)
  if (missing?.size && !(await acceptsLosses(missing))) return undefined
  const pdfPath = pdf && (await storeTemplateFile({ workspace_id: workspaceId, id }, pdf))
  const content = { contentFormat: pdf ? ('pdf' as const) : ('html' as const), contentHtml: html ?? null, pdfPath }
  return createAgreementTemplate({ workspaceId, id, ...names, content: { ...content, fields, signers } })
}

/** Stores the file of a template, each time in a folder of its own: envelopes are made from what is there. */
export async function storeTemplateFile(template: { id: string; workspace_id: string }, pdf: Blob): Promise<string> {
  const folder = `${template.workspace_id}/inkvalor_agreement_templates/${template.id}/${crypto.randomUUID()}`
  const path = `${folder}/document.pdf`
  const stored = await backendClient.storage
    .from('agreement-files')
    .upload(path, pdf, { contentType: 'application/pdf' })
  if (stored.error) throw stored.error
  return path
}

export type PlatformTemplate = {
  id: string
  name: string
  description: string | null
  html_content: string
  template_type: string | null
}

/** The templates of business documents that a workspace has, without drafts. */
export async function platformTemplates(workspaceId: string, signal?: AbortSignal): Promise<PlatformTemplate[]> {
  if (!workspaceId) return []
  let found = backendClient
    .from('hub_proposal_templates')
    .select('id, name, description, html_content, template_type, document_type, status:json_content->>status')
    .eq('workspace_id', workspaceId)
    .order('name')
  if (signal) found = found.abortSignal(signal)
  const { data } = await found.throwOnError()
  return data
    .filter(({ status }) => status !== 'draft')
    .map(({ id, name, description, html_content, template_type, document_type }) => ({
      id,
      name,
      description,
      html_content: html_content ?? '',
      template_type: template_type ?? document_type,
    }))
}

type Company = { branding: JsonObject; company: JsonObject; today: string }

/** A paper of the company with open places for whoever signs it. */
export function platformFile(
  { name, html_content, template_type }: PlatformTemplate,
  { branding, company, today }: Company,
): File {
  const type = isDocumentType(template_type) ? template_type : 'agreement'
  const values = documentValues({
    type,
    branding,
    company,
    customer: { name: '⟦company⟧', email: '⟦email⟧' },
    contact: { full_name: '⟦name⟧' },
    document: { title: documentTypes[type].label.english === name ? undefined : name },
    today,
  })
  const html = renderBrandedTemplate(html_content, values, { injectBrandStyle: false })
  return new File([html], `${name.replaceAll('/', '-')}.html`, { type: 'text/html' })
}
