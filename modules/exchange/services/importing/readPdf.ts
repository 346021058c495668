import type { PDFPageProxy } from 'pdfjs-dist'
import { getDocument, PasswordException, PDFWorker } from 'pdfjs-dist/legacy/build/pdf.mjs'
import type { OwnTypefaces } from './ownTypefaces'
import { type EditablePage, readPdfPage } from './pdf/readPdfPage'

/** What the reader fetches when a document asks for it: character maps, fonts that it lacks, and decoders. */
const files = import.meta.glob<string>(
  '../../../../node_modules/pdfjs-dist/{cmaps,standard_fonts,wasm}/*.{bcmap,pfb,ttf,wasm}',
  { query: '?url', import: 'default', eager: true },
)
const addresses = new Map(Object.entries(files).map(([path, address]) => [path.split('/').at(-1), address]))

class PackedFiles {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const address = addresses.get(filename)
    if (!address) throw new Error(`There is no ${filename}`)
    return new Uint8Array(await (await fetch(address)).arrayBuffer())
  }
}

/** Pages count 72 units an inch, designs 96. */
const toPixels = 96 / 72
/** Pixels for one of the design, and no more than these along the longer side. */
const sharpnesses = { screen: [2, 2560], paper: [300 / 96, 4096], preview: [1, 320] } as const

export type PdfPage = { width: number; height: number; picture: Blob }

/** Whether a layer of the file is seen. */
type IsShown = (layer: unknown) => boolean

export type PdfDocument = {
  pageCount: number
  /** Counts from 1. */
  readPage: (number: number, purpose?: keyof typeof sharpnesses) => Promise<PdfPage>
  /** Its words and shapes, to be worked on; undefined for a page that is better kept as a picture. */
  readElements: (
    number: number,
    name: string,
    signal?: AbortSignal,
    typefaces?: OwnTypefaces,
  ) => Promise<EditablePage | undefined>
  /** Lets somebody else make something of a page. */
  openPage: <Result>(number: number, work: (page: PDFPageProxy, isShown: IsShown) => Promise<Result>) => Promise<Result>
  /** In pixels of a design. */
  sizeOf: (number: number) => Promise<{ width: number; height: number }>
  close: () => void
}

/** Nothing of the document is run or loaded from elsewhere; its pages are only drawn. */
export async function openPdf(data: ArrayBuffer): Promise<PdfDocument | 'locked'> {
  const port = new Worker(new URL('./pdfWorker.ts', import.meta.url), { type: 'module' })
  // The reader itself would wait for ever for a worker that can't start. Without a message its file is gone.
  const stopped = new Promise<never>((_, reject) => {
    const gone = 'Failed to fetch dynamically imported module: pdfWorker'
    port.addEventListener('error', ({ message }) => reject(new Error(message || gone)))
  })
  const loading = getDocument({
    data,
    worker: PDFWorker.create({ port }),
    BinaryDataFactory: PackedFiles,
    cMapPacked: true,
    useWorkerFetch: false,
    enableXfa: false,
    // The names of its typefaces.
    fontExtraProperties: true,
  })
  const close = () => void loading.destroy().finally(() => port.terminate())
  try {
    const pdf = await Promise.race([loading.promise, stopped])
    const openPage: PdfDocument['openPage'] = async (number, work) => {
      const [page, layers] = await Promise.all([pdf.getPage(number), pdf.getOptionalContentConfig()])
      try {
        return await work(page, (layer) => layers.isVisible(layer))
      } finally {
        page.cleanup()
      }
    }
    return {
      openPage,
      pageCount: pdf.numPages,
      close,
      async sizeOf(number) {
        const { width, height } = (await pdf.getPage(number)).getViewport({ scale: toPixels })
        return { width: Math.round(width), height: Math.round(height) }
      },
      readElements: (number, name, signal, typefaces) =>
        openPage(number, (page, isShown) => readPdfPage({ page, scale: toPixels, name, isShown, signal, typefaces })),
      async readPage(number, purpose = 'screen') {
        const page = await pdf.getPage(number)
        const { width, height } = page.getViewport({ scale: toPixels })
        const [sharpness, longestSide] = sharpnesses[purpose]
        const scale = Math.min(sharpness, longestSide / Math.max(width, height))
        const viewport = page.getViewport({ scale: toPixels * scale })
        const canvas = document.createElement('canvas')
        canvas.width = Math.ceil(viewport.width)
        canvas.height = Math.ceil(viewport.height)
        await page.render({ canvas, viewport }).promise
        const picture = await new Promise<Blob | null>((resolve) =>
          canvas.toBlob(resolve, purpose === 'paper' ? 'image/jpeg' : 'image/png', 0.95),
        )
        page.cleanup()
        if (!picture) throw new Error('The browser could not draw this page')
        return { width: Math.round(width), height: Math.round(height), picture }
      },
    }
  } catch (error) {
    close()
    if (error instanceof PasswordException) return 'locked'
    throw error
  }
}
