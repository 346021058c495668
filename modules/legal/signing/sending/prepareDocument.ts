import { resolveAgreementFileUrl } from '~/modules/legal/services/signing/resolveAgreementFileUrl'
import { saveEnvelope, type WholeEnvelope } from '~/modules/legal/signing/envelopesData'
import { fieldKinds } from '~/modules/legal/signing/editor/fieldKinds'
import type { EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { openPdf, renderPdfPages } from './renderPdfPages'

const bucket = 'agreement-files'

/** In which all files of an envelope lie. */
export const envelopeFolder = ({ id, workspace_id }: Pick<WholeEnvelope, 'id' | 'workspace_id'>) =>
  `${workspace_id}/inkvalor_envelopes/${id}`

/** Stores a file that is to be signed, each time in a part of its own: nothing that is there is replaced. */
export async function storeFileToSign(
  folder: string,
  name: string,
  file: Blob,
  part: string = crypto.randomUUID(),
): Promise<string> {
  const path = `${folder}/${part}/${name}`
  const { error } = await backendClient.storage.from(bucket).upload(path, file, { contentType: file.type })
  if (error) throw error
  return path
}

export async function readEnvelopeFile(path: string): Promise<ArrayBuffer> {
  const address = await resolveAgreementFileUrl({ file_path: path })
  const answer = address ? await fetch(address) : undefined
  if (!answer?.ok) throw refusal(translations.t('esignature:unread', 'The document could not be read'))
  return answer.arrayBuffer()
}

type Laid = Pick<WholeEnvelope, 'name' | 'content_format' | 'content_html' | 'fields' | 'pdf_url' | 'pdf_pages'>
/** `styling` holds the paper of a text that comes from a document. */
export type DocumentToSign = Laid & { folder: string; styling?: Json }
export type PreparedDocument = { pdf_pages: EnvelopePage[]; pdf_url?: string; fields?: Laid['fields'] }

/**
 * Makes the file and the pictures of its pages that people will sign. A page without a picture would move all fields behind it,
 * so then nothing goes out. Undefined where all of it is ready.
 */
export async function layOutDocument(
  { folder, ...document }: DocumentToSign,
  onProgress: (share: number) => void,
): Promise<PreparedDocument | undefined> {
  const { layOutText } = document.content_format === 'html' ? await import('./layOutText') : { layOutText: undefined }
  const paper = jsonObject(document.styling).page_settings
  const laidOut = await layOutText?.(document.name, document.content_html ?? '', document.fields, paper)
  // Also where it was put into what has no room for it, as a table of contents.
  const lost = laidOut?.fields.find(({ placementMode, page }) => placementMode === 'inline' && page === undefined)
  if (lost) {
    const { label } = fieldKinds[lost.type]
    const name = lost.label || translations.t(label.key, label.english)
    throw refusal(translations.t('esignature:fieldNowhere', 'A field has no place in the text: {{name}}', { name }))
  }
  if (!laidOut && document.pdf_pages && document.pdf_pages.length > 0) return undefined
  if (!laidOut && !document.pdf_url) {
    throw refusal(translations.t('esignature:noDocument', 'The document is missing. Add a PDF file first'))
  }
  const bytes = laidOut?.file ?? (await readEnvelopeFile(document.pdf_url!))
  const { pages, pageCount } = await renderPdfPages(bytes, {
    onPage: (drawn, count) => onProgress((drawn / count) * 0.6),
  })
  if (pages.length !== pageCount) {
    throw refusal(
      translations.t(
        'esignature:pagesMissing',
        'Only {{drawn}} of {{pageCount}} pages could be drawn. Close other tabs and try again',
        { drawn: pages.length, pageCount },
      ),
    )
  }
  const pdf = await openPdf(bytes)
  const part = crypto.randomUUID()
  const stored: EnvelopePage[] = []
  try {
    const store = async (picture: string, index: number): Promise<EnvelopePage> => {
      const { width, height } = (await pdf.getPage(index + 1)).getViewport({ scale: 1 })
      const file = await (await fetch(picture)).blob()
      return { path: await storeFileToSign(folder, `page-${index + 1}.jpg`, file, part), width, height }
    }
    while (stored.length < pageCount) {
      const { length: first } = stored
      const some = pages.slice(first, first + 6)
      // oxlint-disable-next-line no-await-in-loop -- a browser sends no more than six at once
      stored.push(...(await Promise.all(some.map((picture, index) => store(picture, first + index)))))
      onProgress(0.6 + (0.4 * stored.length) / pageCount)
    }
  } finally {
    void pdf.loadingTask.destroy()
  }
  if (!laidOut) return { pdf_pages: stored }
  const file = new Blob([laidOut.file], { type: 'application/pdf' })
  return {
    pdf_pages: stored,
    fields: laidOut.fields,
    pdf_url: await storeFileToSign(folder, 'document.pdf', file, part),
  }
}

/** Has the document of a draft ready to be sent. Answers the time of the last change. */
export async function prepareDocument(envelope: WholeEnvelope, onProgress: (share: number) => void): Promise<string> {
  // What waits to be sent was made ready when that was planned.
  if (envelope.status !== 'draft') return envelope.updated_at
  const ready = await layOutDocument({ ...envelope, folder: envelopeFolder(envelope) }, onProgress)
  return ready ? saveEnvelope(envelope, ready) : envelope.updated_at
}
