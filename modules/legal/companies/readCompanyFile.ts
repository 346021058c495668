import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import {
  nothingFound,
  parseBusinessDocumentImages,
  parseBusinessDocumentText,
  type BusinessDocumentResult,
} from '~/modules/legal/services/businessDocument'
import { renderPdfPagesToImages } from '~/modules/legal/services/renderPdfPagesToImages'
import { loadPdfRenderer } from '~/shared/pdf/pdfFirstPage'

/** Fewer letters than this are a stamp on a scanned page. */
const leastLetters = 50

/** Reads a registry extract, typed or scanned, or a picture of one. */
export async function readCompanyFile(file: File): Promise<BusinessDocumentResult> {
  if (file.type.startsWith('image/')) return parseBusinessDocumentImages([await dataUrlOf(file)], file.name)
  if (file.type.startsWith('text/')) return parseBusinessDocumentText(await file.text(), file.name)
  const { getDocument } = await loadPdfRenderer()
  const loading = getDocument({ data: await file.arrayBuffer() })
  try {
    const pdf = await loading.promise
    const pages: string[] = []
    for (let number = 1; number <= Math.min(pdf.numPages, 12); number++) {
      const { items } = await (await pdf.getPage(number)).getTextContent()
      pages.push(items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join(''))
    }
    const text = pages.join('\n')
    if (text.trim().length >= leastLetters) return await parseBusinessDocumentText(text, file.name)
    return await parseBusinessDocumentImages(await renderPdfPagesToImages(pdf), file.name)
  } catch {
    return { success: false, entity: {}, shareCapital: {}, shareholders: [], officers: [], error: nothingFound }
  } finally {
    void loading.destroy()
  }
}
