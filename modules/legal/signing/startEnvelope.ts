import { loadDocumentBody } from '~/modules/documents/services/documentBody'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { readWaitingFile, waitingFileOf } from '~/modules/documents/services/waitingFile'
import { createEnvelope, type ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { isChunkLoadError } from '~/packages/core/boot/isChunkLoadError'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import type { JsonObject } from '~/packages/db/jsonObject'
import { literal } from '~/shared/records/filters'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import type { Option } from '~/shared/ui/options'
import { clientSigners, fetchEnvelope, saveEnvelope, type WholeEnvelope } from './envelopesData'
import type { Recipient } from './recipients/parseRecipientsCsv'
import { agreementContentOf } from './templates/agreementTemplates'
import { openPdf } from './sending/renderPdfPages'
import { envelopeFolder, readEnvelopeFile, storeFileToSign } from './sending/prepareDocument'

const common = { templateId: null, fields: [], signingOrder: 'sequential', importMode: 'vector', signers: [] }

/** Refuses what is no PDF, and one with a password, before anything is stored. */
async function mustBePdf(file: Blob): Promise<void> {
  try {
    const pdf = await openPdf(await file.arrayBuffer())
    void pdf.loadingTask.destroy()
  } catch (error) {
    // The file may be whole, and the reader gone.
    if (isChunkLoadError(error)) throw error
    throw refusal(translations.t('esignature:unreadable', 'This PDF file is damaged, or needs a password'))
  }
}

/** Puts a PDF file into a draft. */
export async function setPdf(envelope: Pick<WholeEnvelope, 'id' | 'workspace_id' | 'updated_at'>, file: Blob) {
  await mustBePdf(file)
  const pdf_url = await storeFileToSign(
    envelopeFolder(envelope),
    'document.pdf',
    new Blob([file], { type: 'application/pdf' }),
  )
  return { pdf_url, updated_at: await saveEnvelope(envelope, { pdf_url, pdf_pages: null, content_format: 'pdf' }) }
}

type Start = { workspaceId: string; id: string; metadata?: JsonObject }

/** A file of people as the PDF that is signed: as it is, or a text of Word on its pages. Nothing where they don't want it without what is lost. */
export async function fileToSign(file: File): Promise<File | undefined> {
  if (!/\.docx?$/i.test(file.name)) {
    await mustBePdf(file)
    return file
  }
  const [{ readWordFile }, { acceptsLosses, wordProblemText }, { wordAsPdf }] = await Promise.all([
    import('~/modules/exchange/services/word/readWord'),
    import('~/modules/exchange/services/word/wordProblems'),
    import('~/modules/exchange/services/word/wordAsPdf'),
  ])
  const text = await readWordFile(file)
  if (typeof text === 'string') throw refusal(wordProblemText(text))
  mustBeSettled(text.html)
  if (!(await acceptsLosses(text.missing))) return undefined
  const name = file.name.replace(/\.docx?$/i, '')
  return new File([await wordAsPdf(text, name)], `${name}.pdf`, { type: 'application/pdf' })
}

/** A draft with a file of people. The same id makes the same one again, so a second try leaves no half of it behind. */
export async function startFromFile({ workspaceId, ...start }: Start, chosen: File): Promise<string | undefined> {
  const file = await fileToSign(chosen)
  if (!file) return undefined
  const name = file.name.replace(/\.pdf$/i, '')
  const { id } = await createEnvelope(workspaceId, { ...common, ...start, name, contentFormat: 'pdf' })
  await setPdf(await fetchEnvelope(id), file)
  return id
}

/** Written documents by name, the last changed first. */
export async function findDocuments(workspaceId: string, text: string, signal: AbortSignal): Promise<Option[]> {
  let found = backendClient.from('workspace_document_projects').select('id, name').eq('workspace_id', workspaceId)
  if (text.trim()) found = found.ilike('name', `%${literal(text.trim())}%`)
  const { data } = await found.order('updated_at', { ascending: false }).limit(8).abortSignal(signal).throwOnError()
  return data.map(({ id, name }) => ({ value: id, label: name ?? '' }))
}

/** Refuses a text with open suggestions, in which struck words would stand beside those that replace them. */
export function mustBeSettled(html: string): void {
  const open = new Set(html.match(/data-suggestion-(?:insert|delete)[^>]*/g))
  if (open.size > 0) {
    throw refusal(
      translations.t('esignature:openSuggestions', {
        defaultValue_one: '{{count}} suggestion is still open in this document. Accept or reject it first',
        defaultValue_other: '{{count}} suggestions are still open in this document. Accept or reject them first',
        count: open.size,
      }),
    )
  }
}

/** The text of a document, as it is written now, and the paper that it is written for. */
export async function readWrittenDocument(documentId: string) {
  const { data } = await backendClient
    .from('workspace_document_projects')
    .select('name, content, content_storage_key, import_storage_key, page_settings')
    .eq('id', documentId)
    .single()
    .throwOnError()
  const waiting = waitingFileOf(data)
  const { html, settings } = waiting
    ? await readWaitingFile(waiting)
    : { ...documentContentToHtml(await loadDocumentBody(data)), settings: normalizePageSettings(data.page_settings) }
  mustBeSettled(html)
  return { name: data.name ?? '', contentHtml: html, styling: { page_settings: settings } }
}

export async function startFromDocument({ workspaceId, ...start }: Start, documentId: string): Promise<string> {
  const { styling, ...text } = await readWrittenDocument(documentId)
  const envelope = { ...common, ...start, ...text, contentFormat: 'html' as const, columns: { styling } }
  return (await createEnvelope(workspaceId, envelope)).id
}

/** New people and fields with the same places: an id belongs to one envelope. */
export function withNewIds(signers: ClientSigner[], fields: EnvelopeField[], html: string | null) {
  const ids = new Map([...signers, ...fields].map(({ id }) => [id, crypto.randomUUID()]))
  return {
    signers: signers.map((signer) => ({ ...signer, id: ids.get(signer.id)! })),
    fields: fields.map((field) => ({
      ...field,
      id: ids.get(field.id)!,
      signerId: ids.get(field.signerId) ?? field.signerId,
    })),
    contentHtml: html?.replaceAll(/data-field="([^"]+)"/g, (mark, id) => `data-field="${ids.get(id) ?? id}"`) ?? null,
  }
}

/** The document of an agreement template, with people and fields of its own. */
export async function readAgreementTemplate(id: string) {
  const { data } = await backendClient
    .from('inkvalor_agreement_templates')
    .select('content')
    .eq('id', id)
    .single()
    .throwOnError()
  const { contentFormat, contentHtml, pdfPath, ...content } = agreementContentOf(data.content)
  const own = withNewIds(content.signers, content.fields, contentHtml)
  // Read before anything is made: an envelope without its document would be of no use.
  const file = contentFormat === 'pdf' && pdfPath ? new Blob([await readEnvelopeFile(pdfPath)]) : undefined
  return { ...own, contentFormat, file }
}

/** What an agreement template begins an envelope with. Each of the recipients gets a copy, in which they are its first signer. */
export async function startFromTemplate(
  { workspaceId, ...start }: Start,
  template: { id: string; name: string },
  recipients?: Recipient[],
): Promise<string> {
  const { file, ...own } = await readAgreementTemplate(template.id)
  const [first, ...others] = own.signers
  const name = first?.name || translations.t('esignature:eachRecipient', 'Each recipient')
  const each = { id: crypto.randomUUID(), order: 1, ...first, name, email: '' }
  const bulk = recipients && {
    signers: [each, ...others],
    columns: { is_bulk_send: true, bulk_recipients: recipients },
  }
  const envelope = { ...common, ...start, ...own, ...bulk, templateId: template.id, name: template.name }
  const { id } = await createEnvelope(workspaceId, envelope)
  if (file) await setPdf(await fetchEnvelope(id), file)
  return id
}

/** A new draft with all of an envelope that was sent, also of its mail: the way to correct it. */
export async function copyEnvelope(envelope: WholeEnvelope, id: string): Promise<string> {
  const { workspace_id, name, content_format: contentFormat, template_id: templateId } = envelope
  // One of many copies becomes an envelope of its own.
  const { bulk_envelope_id: _, ...metadata } = envelope.metadata
  const own = withNewIds(clientSigners(envelope.signers), envelope.fields, envelope.content_html)
  const { email_subject, email_message, signer_instructions, language, expires_after_days, is_bulk_send } = envelope
  const bulk_recipients = is_bulk_send ? envelope.bulk_recipients.map(({ error: __, ...person }) => person) : null
  const mail = { email_subject, email_message, signer_instructions, language, expires_after_days }
  const columns = { ...mail, is_bulk_send, bulk_recipients, styling: envelope.styling }
  await createEnvelope(workspace_id, { ...common, ...own, id, name, contentFormat, metadata, templateId, columns })
  if (contentFormat === 'pdf' && envelope.pdf_url) {
    await setPdf(await fetchEnvelope(id), new Blob([await readEnvelopeFile(envelope.pdf_url)]))
  }
  return id
}
