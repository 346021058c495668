import { type OfficePackage, openOfficePackage } from '~/modules/exchange/services/slides/officePackage'
import { TooMuch, unpack } from '~/packages/core/files/unpack'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { decodeText } from '~/packages/core/files/decodeText'
import { PictureNotStored, storePictures } from '~/shared/drawing/svg/storePictures'
import { type IdmlProgress, readIdmlPages } from './idmlPages'
import { embeddedPicture, pictureFrame, linkedPicture } from './idmlPictures'
import type { WantedPicture } from './idmlItems'
import { shapesInFrame } from './shapesInFrame'

export type IdmlSurroundings = {
  /** Stores a picture for the design; null when that failed. */
  store: (picture: File) => Promise<UploadedMedia | null>
  onCount?: (progress: IdmlProgress) => void
  /** Each page as soon as it can be seen. */
  onRead?: (page: DesignPage) => void
  /** Asks for the pictures that the layout only names. What is not found stays an empty frame. */
  findPictures?: (names: string[]) => Promise<Map<string, File>>
  onLoss?: (loss: { missing: string[] }) => void
  /** How high the lines of a text are, which tells where they stand in the middle of their frame. */
  heightOf?: (text: CanvasElement) => number
  signal?: AbortSignal
  mostPages: number
}

type Archive = { source: OfficePackage; beside: Map<string, Uint8Array> }

const baseName = (path: string) => path.split('/').at(-1)?.toLowerCase() ?? ''

/** The layout itself, or one that lies in an archive together with its pictures. */
async function openArchive(data: ArrayBuffer): Promise<Archive> {
  const source = await openOfficePackage(new Blob([data]))
  if (source.xml('designmap.xml')) return { source, beside: new Map() }
  const files = Object.entries(await unpack(new Blob([data])))
  const layout = files.find(([path]) => path.toLowerCase().endsWith('.idml') && !path.startsWith('__MACOSX'))
  if (!layout) throw new Error('There is no layout in this archive')
  return {
    source: await openOfficePackage(new Blob([new Uint8Array(layout[1])])),
    beside: new Map(files.map(([path, content]) => [baseName(path), content])),
  }
}

class NotStored extends Error {}

/** Makes pages with texts, shapes and pictures of a layout, or says why that is not possible. */
export async function readIdml(
  data: ArrayBuffer,
  surroundings: IdmlSurroundings,
): Promise<DesignPage[] | 'broken' | 'not stored' | 'too much' | 'too long'> {
  const { store, onCount, onRead, findPictures, onLoss, heightOf, signal, mostPages } = surroundings
  const count: IdmlProgress = { stories: 0, allStories: 0, pictures: 0, allPictures: 0 }
  const tell = (next: Partial<IdmlProgress>) => onCount?.({ ...Object.assign(count, next) })
  const stored = new Map<string, Promise<UploadedMedia>>()

  async function keep(file: File): Promise<UploadedMedia> {
    const kept = await store(file)
    if (!kept) throw new NotStored()
    return kept
  }
  /** The same picture is stored once, however many frames show it. */
  const once = (name: string, file: File) => {
    const keeping = stored.get(name) ?? keep(file)
    stored.set(name, keeping)
    return keeping
  }

  /** A drawing as shapes, to be worked on; nothing for what is better kept as a picture. */
  async function shapesOf(frame: CanvasElement, file: File): Promise<CanvasElement[]> {
    if (file.type !== 'image/svg+xml') return []
    const shapes = await file
      .arrayBuffer()
      .then((content) => shapesInFrame(frame, decodeText(content)))
      .catch(() => [])
    return (await storePictures(shapes, store)).elements
  }
  async function fill(page: DesignPage, { element, name }: WantedPicture, file: File): Promise<void> {
    const shapes = await shapesOf(element, file)
    if (shapes.length > 0) return void page.elements.splice(page.elements.indexOf(element), 1, ...shapes)
    const media = await once(name || crypto.randomUUID(), file)
    Object.assign(element, { imageSrc: media.url, imageStorageKey: media.storageKey })
  }

  try {
    const { source, beside } = await openArchive(data)
    const pages: DesignPage[] = []
    const missing: (WantedPicture & { page: DesignPage })[] = []
    for await (const { page, wanted } of readIdmlPages(source, { signal, onCount: tell, heightOf, mostPages })) {
      for (const one of wanted) {
        signal?.throwIfAborted()
        const { name, picture, element } = one
        const known = stored.get(name)
        const found = known ? undefined : (embeddedPicture(picture) ?? beside.get(name.toLowerCase()))
        const file = found && (await linkedPicture(new Uint8Array(found), name || 'Picture').catch(() => undefined))
        if (known) {
          const media = await known
          Object.assign(element, { imageSrc: media.url, imageStorageKey: media.storageKey })
        } else if (file) await fill(page, one, file)
        else missing.push({ ...one, page })
        tell({ pictures: count.pictures + 1 })
      }
      pages.push(page)
      onRead?.(page)
    }
    const names = [...new Set(missing.flatMap(({ name }) => name || []))]
    const found = names.length && findPictures ? await findPictures(names) : new Map<string, File>()
    signal?.throwIfAborted()
    const left = new Set(names)
    for (const one of missing) {
      const file = found.get(one.name)
      const content = await file?.arrayBuffer().catch(() => undefined)
      const shown = file && content && (await linkedPicture(new Uint8Array(content), file.name).catch(() => undefined))
      if (shown) {
        await fill(one.page, one, shown)
        left.delete(one.name)
      } else Object.assign(one.element, pictureFrame(one.element))
    }
    if (left.size > 0) onLoss?.({ missing: [...left] })
    return pages
  } catch (error) {
    if (signal?.aborted) throw error
    if (error instanceof NotStored || error instanceof PictureNotStored) return 'not stored'
    console.warn('The layout could not be read:', error)
    if (error instanceof Error && error.name === 'TooManyPages') return 'too long'
    return error instanceof TooMuch ? 'too much' : 'broken'
  }
}
