import type { DesignPage } from '~/shared/drawing/page/designPage'
import { offerPageFonts } from '~/shared/drawing/page/pageFonts'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import type { Finishing } from './finishingProgress'

/** Keeps a file for the design, and says where it is; null when that failed. */
export type StoreMedia = (file: File) => Promise<UploadedMedia | null>

/** Pictures of a file while it is read: they are stored together when all pages are there. */
export function createPictureTray() {
  const pictures = new Map<string, File>()
  return {
    pictures,
    async hold(picture: File): Promise<UploadedMedia> {
      const url = URL.createObjectURL(picture)
      pictures.set(url, picture)
      return { url, storageKey: url, mimeType: picture.type, size: picture.size }
    },
    empty() {
      for (const url of pictures.keys()) URL.revokeObjectURL(url)
    },
  }
}

type Picture = { imageSrc?: string; imageStorageKey?: string }

function withStored<T extends Picture>(record: T, stored: Map<string, UploadedMedia>): T {
  const found = stored.get(record.imageStorageKey ?? '')
  return found ? { ...record, imageSrc: found.url, imageStorageKey: found.storageKey } : record
}

const sideBySide = 4

/** Without its typeface a text is shown in the nearest one. */
const isFont = ({ type }: File) => type.startsWith('font/')

/** Stores the pictures of new pages and fetches their fonts; nothing when a picture could not be stored. */
export async function finishPages(
  pages: DesignPage[],
  pictures: Map<string, File>,
  storeMedia: StoreMedia,
  onProgress: (progress: Finishing) => void,
): Promise<DesignPage[] | undefined> {
  const progress: Finishing = { areFontsReady: false, uploaded: 0, total: pictures.size }
  const stored = new Map<string, UploadedMedia>()
  const waiting = Array.from(pictures)
  const tell = () => onProgress({ ...progress })
  tell()

  async function upload(): Promise<void> {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [address, picture] = next
      const kept = await storeMedia(picture)
      if (kept) stored.set(address, kept)
      // The others need not be tried any more.
      else if (!isFont(picture)) waiting.length = 0
      progress.uploaded = stored.size
      tell()
    }
  }
  async function fetchFonts(): Promise<void> {
    const families = new Set(pages.flatMap(({ elements }) => elements.flatMap(({ fontFamily }) => fontFamily ?? [])))
    await Promise.allSettled(Array.from(families, (family) => document.fonts.load(`16px ${JSON.stringify(family)}`)))
    progress.areFontsReady = true
    tell()
  }
  await Promise.all([fetchFonts(), ...Array.from({ length: sideBySide }, upload)])
  if (Array.from(pictures).some(([address, picture]) => !stored.has(address) && !isFont(picture))) return undefined
  const finished = pages.map((page) => ({
    ...page,
    ...(page.fonts && {
      fonts: page.fonts.flatMap((font) => {
        const kept = stored.get(font.storageKey)
        return kept ? { ...font, storageKey: kept.storageKey } : []
      }),
    }),
    background: page.background && withStored(page.background, stored),
    elements: page.elements.map((element) => {
      const { tableConfig: table } = element
      const cells = table?.cells.map((row) => row.map((cell) => withStored(cell, stored)))
      return { ...withStored(element, stored), ...(table && cells && { tableConfig: { ...table, cells } }) }
    }),
  }))
  const addresses = new Map(Array.from(stored.values(), ({ storageKey, url }) => [storageKey, url]))
  offerPageFonts(finished, (key) => addresses.get(key))
  return finished
}
