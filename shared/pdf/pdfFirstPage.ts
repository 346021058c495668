import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist'

let loading: Promise<typeof import('pdfjs-dist')> | undefined

async function load(): Promise<typeof import('pdfjs-dist')> {
  const [library, worker] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'),
  ])
  library.GlobalWorkerOptions.workerSrc = worker.default
  return library
}

/** The library that reads PDF files, fetched when the first one comes. A failure is asked for again by the next one. */
export function loadPdfRenderer(): Promise<typeof import('pdfjs-dist')> {
  loading ??= load().catch((error: unknown) => {
    loading = undefined
    throw error
  })
  return loading
}

async function withFirstPage<T>(file: File, read: (page: PDFPageProxy) => Promise<T>): Promise<T | undefined> {
  let document: PDFDocumentProxy | undefined
  try {
    const { getDocument } = await loadPdfRenderer()
    document = await getDocument({ data: await file.arrayBuffer() }).promise
    return await read(await document.getPage(1))
  } catch {
    return undefined
  } finally {
    void document?.loadingTask.destroy()
  }
}

/** The first page as a JPEG picture in base64; undefined for what is no PDF. */
export function renderPdfFirstPage(file: File): Promise<string | undefined> {
  return withFirstPage(file, async (page) => {
    const viewport = page.getViewport({ scale: 1.5 })
    const canvas = document.createElement('canvas')
    canvas.width = viewport.width
    canvas.height = viewport.height
    await page.render({ canvas, viewport }).promise
    return canvas.toDataURL('image/jpeg', 0.85).split(',')[1]
  })
}

/** The words of the first page, line by line. */
export async function pdfFirstPageText(file: File): Promise<string> {
  const text = await withFirstPage(file, async (page) => {
    const { items } = await page.getTextContent()
    return items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join('')
  })
  return text ?? ''
}
