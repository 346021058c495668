import { resolveAgreementFileUrl } from '~/modules/legal/services/signing/resolveAgreementFileUrl'
import { saveEnvelope, type WholeEnvelope } from '~/modules/legal/signing/envelopesData'
import type { EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { openPdf, renderPdfPages } from './renderPdfPages'

const bucket = 'agreement-files'

/** Stores a file for an envelope, each time in a folder of its own: nothing that is there is replaced. */
export async function storeEnvelopeFile(
  envelope: Pick<WholeEnvelope, 'id' | 'workspace_id'>,
  name: string,
  file: Blob,
  folder: string = crypto.randomUUID(),
): Promise<string> {
  const path = `${envelope.workspace_id}/inkvalor_envelopes/${envelope.id}/${folder}/${name}`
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

/**
 * Makes the file and the pictures of its pages that people will sign. A page without a picture would move all fields behind it,
 * so then nothing goes out. Answers the time of the last change.
 */
export async function prepareDocument(envelope: WholeEnvelope, onProgress: (share: number) => void): Promise<string> {
  // What waits to be sent was made ready when that was planned.
  if (envelope.status !== 'draft') return envelope.updated_at
  const { layOutText } = envelope.content_format === 'html' ? await import('./layOutText') : { layOutText: undefined }
  const laidOut = await layOutText?.(envelope.name, envelope.content_html ?? '', envelope.fields)
  if (!laidOut && envelope.pdf_pages && envelope.pdf_pages.length > 0) return envelope.updated_at
  if (!laidOut && !envelope.pdf_url) {
    throw refusal(translations.t('esignature:noDocument', 'The document is missing. Add a PDF file first'))
  }
  const bytes = laidOut?.file ?? (await readEnvelopeFile(envelope.pdf_url!))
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
  const folder = crypto.randomUUID()
  const stored: EnvelopePage[] = []
  try {
    const store = async (picture: string, index: number): Promise<EnvelopePage> => {
      const { width, height } = (await pdf.getPage(index + 1)).getViewport({ scale: 1 })
      const file = await (await fetch(picture)).blob()
      return { path: await storeEnvelopeFile(envelope, `page-${index + 1}.jpg`, file, folder), width, height }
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
  const values = laidOut && {
    fields: laidOut.fields,
    pdf_url: await storeEnvelopeFile(
      envelope,
      'document.pdf',
      new Blob([laidOut.file], { type: 'application/pdf' }),
      folder,
    ),
  }
  return saveEnvelope(envelope, { ...values, pdf_pages: stored })
}
