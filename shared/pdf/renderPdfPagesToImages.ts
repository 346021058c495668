import type { PDFDocumentProxy } from 'pdfjs-dist'

const width = 1600

/** The first pages as JPEG pictures that are sharp enough to be read. */
export async function renderPdfPagesToImages(pdf: PDFDocumentProxy, mostPages = 6): Promise<string[]> {
  const pictures: string[] = []
  for (let number = 1; number <= Math.min(pdf.numPages, mostPages); number++) {
    const page = await pdf.getPage(number)
    const scale = Math.min(2, width / page.getViewport({ scale: 1 }).width)
    const viewport = page.getViewport({ scale })
    const canvas = document.createElement('canvas')
    canvas.width = Math.ceil(viewport.width)
    canvas.height = Math.ceil(viewport.height)
    await page.render({ canvas, viewport }).promise
    pictures.push(canvas.toDataURL('image/jpeg', 0.82))
  }
  return pictures
}
