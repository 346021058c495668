import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist'
import { loadPdfRenderer } from '~/shared/pdf/pdfFirstPage'

export type PdfSource = string | ArrayBuffer | Uint8Array

/** Opens a PDF by its address or its bytes, which stay with the caller. */
export async function openPdf(source: PdfSource): Promise<PDFDocumentProxy> {
  const { getDocument } = await loadPdfRenderer()
  return getDocument(typeof source === 'string' ? { url: source } : { data: source.slice(0) }).promise
}

/** A page as it is shown; undefined where the browser has no room for it. */
export async function drawPdfPage(page: PDFPageProxy, scale: number): Promise<HTMLCanvasElement | undefined> {
  const viewport = page.getViewport({ scale })
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(viewport.width)
  canvas.height = Math.ceil(viewport.height)
  // It is read back at once, which is slow where the graphics card has drawn it.
  if (!canvas.getContext('2d', { alpha: false, willReadFrequently: true })) return undefined
  // For a screen each page would wait for the next frame, and for ever in a window that is hidden.
  await page.render({ canvas, viewport, intent: 'print' }).promise
  return canvas
}

type Options = {
  scale?: number
  format?: string
  quality?: number
  /** Hears how many pages are drawn. */
  onPage?: (drawn: number, pageCount: number) => void
}

/** Pictures of all pages, and how many pages there are: fewer pictures mean that one could not be drawn. */
export async function renderPdfPages(
  source: PdfSource,
  { scale = 2, format = 'image/jpeg', quality = 0.85, onPage }: Options = {},
): Promise<{ pages: string[]; pageCount: number }> {
  const pdf = await openPdf(source)
  try {
    const pages: string[] = []
    for (let number = 1; number <= pdf.numPages; number++) {
      // oxlint-disable-next-line no-await-in-loop -- one page in memory at a time
      const canvas = await drawPdfPage(await pdf.getPage(number), scale)
      if (canvas) pages.push(canvas.toDataURL(format, format === 'image/jpeg' ? quality : undefined))
      else console.warn(`[PDFRenderService] Failed to get canvas context for page ${number}`)
      onPage?.(number, pdf.numPages)
    }
    return { pages, pageCount: pdf.numPages }
  } finally {
    void pdf.loadingTask.destroy()
  }
}
