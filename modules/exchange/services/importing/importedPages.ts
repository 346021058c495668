import { decodeText } from '~/packages/core/files/decodeText'
import type { WordText } from '~/modules/exchange/services/word/readWord'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import { blankPage } from '~/shared/drawing/page/blankPage'
import { acceptSuggestions } from '~/shared/writing/document/acceptSuggestions'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { TooMuch } from '~/packages/core/files/unpack'
import type { IdmlProgress } from '~/modules/exchange/services/idml/idmlPages'
import { shownPicture } from '~/packages/core/files/shownPicture'
import type { PendingImport } from '~/packages/core/files/pendingImport'

import { cleanHtml } from '~/shared/markup/cleanMarkup'
import type { OwnTypefaces, StoreFont } from './ownTypefaces'

/** Why a file cannot become a design. */
export type ImportProblem =
  | 'empty'
  | 'too much'
  | 'locked'
  | 'broken'
  | 'too long'
  | 'not stored'
  | 'old'
  | 'locked file'
  | 'indd'
  | 'fig'
  | 'psd'

type FileToRead = Pick<PendingImport, 'name' | 'type' | 'data' | 'importType'>

export type ImportLoss = {
  /** What could only come as pictures. */
  patterns?: number
  /** Pictures of other sites that could not be had. */
  pictures?: number
  /** Files that are only named in it, and were not found. */
  missing?: string[]
  /** What did not come along of a Word file. */
  leftOut?: WordText['missing']
}

type Surroundings = {
  /** Stores a picture for the design; null when that failed. */
  store: (picture: File) => Promise<UploadedMedia | null>
  /** The same for a typeface that the file brings along; without it the nearest one stands for each that nobody here has. */
  storeFont?: StoreFont
  typefaces?: OwnTypefaces
  /** How far a file of several pages is. */
  onPage?: (number: number, count: number) => void
  /** How many texts and pictures of a layout are there. */
  onCount?: (progress: IdmlProgress) => void
  /** Each page of a layout as soon as it can be seen. */
  onRead?: (page: DesignPage) => void
  /** Asks for pictures that a layout only names. */
  findPictures?: (names: string[]) => Promise<Map<string, File>>
  /** How high the lines of a text are. */
  heightOf?: (text: CanvasElement) => number
  /** Told once, where something did not come as it was. */
  onLoss?: (loss: ImportLoss) => void
  signal?: AbortSignal
}

/** More than a design could hold. */
export const mostPages = 200

/** A page that takes longer holds more than it seems: some files unpack to many times their size. */
const patience = 60_000

async function within<Result>(work: Promise<Result>): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new TooMuch('A page takes too long')), patience)
  })
  return Promise.race([work, end]).finally(() => clearTimeout(timer))
}

type Size = { width: number; height: number }

function picturePage(name: string, size: Size, { url, storageKey }: UploadedMedia): DesignPage {
  const picture = { id: crypto.randomUUID(), type: 'image' as const, name, x: 0, y: 0, ...size }
  return { ...blankPage(size, name), elements: [{ ...picture, imageSrc: url, imageStorageKey: storageKey }] }
}

async function pdfPages({ name, data }: FileToRead, surroundings: Surroundings) {
  const { store, onPage, onLoss, signal, typefaces } = surroundings
  const { openPdf } = await import('./readPdf')
  const pdf = await openPdf(data).catch((): ImportProblem => 'broken')
  if (typeof pdf === 'string') return pdf
  const { pageCount: count } = pdf
  const pages: DesignPage[] = []
  let simplified = 0
  try {
    if (count > mostPages) return 'too long'
    for (let number = 1; number <= count; number++) {
      signal?.throwIfAborted()
      onPage?.(number, count)
      const title = count > 1 ? `${name} ${number}` : name
      const read = await within(pdf.readElements(number, title, signal, typefaces))
      if (!read) {
        const { width, height, picture } = await within(pdf.readPage(number))
        const stored = await store(new File([picture], `${title}.png`, { type: picture.type }))
        if (!stored) return 'not stored'
        pages.push(picturePage(title, { width, height }, stored))
        continue
      }
      simplified += read.simplified
      for (const element of read.elements) {
        const file = read.files.get(element.id)
        const stored = file && (await store(file))
        if (file && !stored) return 'not stored'
        if (stored) Object.assign(element, { imageSrc: stored.url, imageStorageKey: stored.storageKey })
      }
      const blank = blankPage(await pdf.sizeOf(number), title)
      pages.push({ ...blank, background: read.background ?? blank.background, elements: read.elements })
    }
    if (simplified > 0) onLoss?.({ patterns: simplified })
    return pages
  } catch (error) {
    if (signal?.aborted) throw error
    console.warn('Failed to import file:', error)
    return error instanceof TooMuch ? 'too much' : 'broken'
  } finally {
    pdf.close()
  }
}

/** Each artboard is a page. */
async function svgPages({ name, data }: FileToRead, { store, onPage, onLoss }: Surroundings) {
  const { convertSvgToPages } = await import('~/shared/drawing/svg/convertSvg')
  const { storePictures } = await import('~/shared/drawing/svg/storePictures')
  try {
    const { pages: found } = await convertSvgToPages(decodeText(data))
    if (found.length > mostPages) return 'too long'
    const pages: DesignPage[] = []
    const known = new Map<string, UploadedMedia>()
    let pictures = 0
    for (const [index, { width, height, background, ...page }] of found.entries()) {
      onPage?.(index + 1, found.length)
      if (!(width > 0 && height > 0)) return 'broken'
      const { elements, leftOut } = await storePictures(page.elements, store, known)
      pictures += leftOut
      const blank = blankPage({ width, height }, found.length > 1 && page.name ? page.name : name)
      pages.push({ ...blank, background: background ?? blank.background, elements })
    }
    if (pictures > 0) onLoss?.({ pictures })
    return pages
  } catch (error) {
    console.warn('Failed to import file:', error)
    return error instanceof Error && error.name === 'PictureNotStored' ? 'not stored' : 'broken'
  }
}

/** A document, laid out on its paper. */
async function wordPages({ data }: FileToRead, { store, onPage, onLoss }: Surroundings) {
  const { readWordFile } = await import('~/modules/exchange/services/word/readWord')
  const { documentAsDesign } = await import('~/modules/documents/services/documentAsDesign')
  const text = await readWordFile(new Blob([data]))
  if (typeof text === 'string')
    return text === 'old' || text === 'too much' ? text : text === 'locked' ? 'locked file' : 'broken'
  try {
    const html = cleanHtml(acceptSuggestions(text.html))
    const pages = await documentAsDesign(html, normalizePageSettings(text.settings), onPage)
    if (pages.length > mostPages) return 'too long'
    const stored = new Map<string, UploadedMedia>()
    for (const page of pages) {
      for (const element of page.elements) {
        const picture = text.pictures.get(element.imageSrc ?? '')
        if (!picture || !element.imageSrc) continue
        const kept = stored.get(element.imageSrc) ?? (await store(picture))
        if (!kept) return 'not stored'
        stored.set(element.imageSrc, kept)
        Object.assign(element, { imageSrc: kept.url, imageStorageKey: kept.storageKey })
      }
    }
    if (text.missing.size > 0) onLoss?.({ leftOut: text.missing })
    return pages
  } catch (error) {
    console.warn('Failed to import file:', error)
    return 'broken'
  }
}

/** The pages of a design as data: alone, as its content, or within a project. */
async function jsonPages({ data }: FileToRead) {
  const { readDesignData } = await import('./readDesignData')
  const pages = readDesignData(new TextDecoder().decode(data))
  return pages && pages.length > mostPages ? 'too long' : (pages ?? 'broken')
}

async function photoPages({ name, type, data }: FileToRead, { store }: Surroundings) {
  const file = await shownPicture(new File([data], name, { type }))
  const bitmap = file && (await createImageBitmap(file).catch(() => undefined))
  if (!bitmap) return 'broken'
  const { width, height } = bitmap
  bitmap.close()
  const stored = await store(file)
  return stored ? [picturePage(name, { width, height }, stored)] : 'not stored'
}

async function readPages(pending: FileToRead, surroundings: Surroundings): Promise<DesignPage[] | ImportProblem> {
  if (pending.data.byteLength === 0) return 'empty'
  const { importType: kind } = pending
  if (kind === 'indd' || kind === 'fig' || kind === 'psd') return kind
  if (kind === 'docx') return wordPages(pending, surroundings)
  if (kind === 'pdf') return pdfPages(pending, surroundings)
  if (kind === 'json') return jsonPages(pending)
  if (kind === 'figma') return (await import('./figmaPages')).figmaPages(pending.data, surroundings)
  if (kind === 'idml') {
    const { readIdml } = await import('~/modules/exchange/services/idml/readIdml')
    return readIdml(pending.data, { ...surroundings, mostPages })
  }
  if (kind === 'pptx') {
    const { presentationPages } = await import('~/modules/exchange/services/slides/presentationPages')
    return presentationPages(new Blob([pending.data]), surroundings)
  }
  return kind === 'svg' ? svgPages(pending, surroundings) : photoPages(pending, surroundings)
}

/** Makes the pages of a design from a file of another program. */
export async function importedPages(
  pending: FileToRead,
  surroundings: Surroundings,
): Promise<DesignPage[] | ImportProblem> {
  const { storeFont } = surroundings
  if (!storeFont || !['pdf', 'pptx'].includes(pending.importType)) return readPages(pending, surroundings)
  const typefaces = await (await import('./ownTypefaces')).createOwnTypefaces()
  try {
    const pages = await readPages(pending, { ...surroundings, typefaces })
    return typeof pages === 'string' ? pages : await typefaces.keptWith(pages, storeFont)
  } finally {
    typefaces.release()
  }
}
