import { decodeText } from '~/packages/core/files/decodeText'
import { compressImageForUpload } from '~/packages/core/files/compressImageForUpload'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { unpack } from '~/packages/core/files/unpack'
import { loadPdfRenderer } from '~/shared/pdf/pdfFirstPage'
import { renderPdfPagesToImages } from '~/shared/pdf/renderPdfPagesToImages'
import { paragraphsOf } from './paragraphsOf'

/** Fewer letters than this are a stamp on a scanned page. */
const leastLetters = 50
const mostBytes = 60 * 1024 * 1024

/** What a file says; where it holds no text, pictures of it. */
export type DocumentContent = { text: string } | { pictures: string[] }

async function readPdf(file: File): Promise<DocumentContent> {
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
    return text.trim().length >= leastLetters ? { text } : { pictures: await renderPdfPagesToImages(pdf) }
  } finally {
    void loading.destroy()
  }
}

async function readWord(file: File): Promise<DocumentContent> {
  const part = 'word/document.xml'
  const { [part]: markup } = await unpack(file, { isWanted: (name) => name === part, most: mostBytes })
  return { text: markup ? paragraphsOf(new TextDecoder().decode(markup), Infinity).join('\n') : '' }
}

/** Reads a PDF, a Word document, a text or a picture in the page. A damaged file is an error. */
export async function readDocument(file: File): Promise<DocumentContent> {
  if (file.type.startsWith('image/')) {
    const smaller = await compressImageForUpload(file, { maxDimension: 2000 })
    return { pictures: [await dataUrlOf(smaller?.file ?? file)] }
  }
  if (file.type.startsWith('text/')) return { text: decodeText(await file.arrayBuffer()) }
  return /\.docx$/i.test(file.name) ? readWord(file) : readPdf(file)
}
