/*
 * Turns a presentation file into design pages, one for each slide and in the order in which the
 * presentation lists them. The slides are read one after another, each together with its layout
 * and master, and each twice: first to learn its typefaces, then to measure its texts in them.
 * Reading yields pictures as paths inside the package; one store, shared by all slides, exchanges
 * these for addresses before a page is added. An error anywhere ends the whole run and comes out
 * as a word, so callers get either all pages or none.
 */
import type { OwnTypefaces } from '~/modules/exchange/services/importing/ownTypefaces'
import { loadTypeface, type Typeface } from '~/modules/exchange/services/importing/pdf/pdfTypeface'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { TooMuch } from '~/packages/core/files/unpack'
import { childAt, childrenOf, numberOf, type OfficePackage, openOfficePackage } from './officePackage'
import { readSlide, type Sheet } from './readSlide'
import { readTheme } from './slideColors'
import { slideFonts } from './slideFonts'

type StoredPicture = { url: string; storageKey: string }

type Surroundings = {
  /** Keeps a picture for the design; null when that failed. */
  store: (picture: File) => Promise<StoredPicture | null>
  /** Counts from 1. */
  onPage?: (number: number, count: number) => void
  /** How high the lines of a text are. */
  heightOf?: (text: CanvasElement) => number
  typefaces?: OwnTypefaces
}

/** Pictures that browsers can show. */
const pictureTypes: Record<string, string | undefined> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  svg: 'image/svg+xml',
  bmp: 'image/bmp',
}

type Picture = { imageSrc?: string; imageStorageKey?: string }

/** Stores each picture of the file once, however many slides show it. */
function createPictureStore(source: OfficePackage, { store }: Surroundings) {
  // Holds the promises, not their results: the elements of a slide are handled at the same time,
  // so a second one with the same path must find the storing that is still under way.
  const stored = new Map<string, Promise<StoredPicture | undefined>>()
  // Gives undefined for an ending that is not listed or a path that the package does not hold.
  // "image1.PNG" ends in "PNG", which is looked up as "png".
  async function keep(path: string): Promise<StoredPicture | undefined> {
    const type = pictureTypes[path.split('.').at(-1)?.toLowerCase() ?? '']
    const bytes = type && source.file(path)
    if (!bytes) return undefined
    const kept = await store(new File([bytes], path.split('/').at(-1) ?? 'picture', { type }))
    // Ends the reading of the whole file, while an undefined result only costs this one picture.
    if (!kept) throw new NotStored()
    return kept
  }
  // A record without a picture comes back as it is, one with an unusable picture becomes
  // undefined, and any other is copied with the stored address and key.
  return async <T extends Picture>(record: T): Promise<T | undefined> => {
    if (!record.imageSrc) return record
    const keeping = stored.get(record.imageSrc) ?? keep(record.imageSrc)
    stored.set(record.imageSrc, keeping)
    const kept = await keeping
    return kept && { ...record, imageSrc: kept.url, imageStorageKey: kept.storageKey }
  }
}

class NotStored extends Error {}

const start = 'ppt/presentation.xml'
/**
 * 9525 units make one pixel, so the sizes used where the file names none give 1280 by 720.
 */
const pixels = (length: number | undefined, otherwise: number) => Math.round((length ?? otherwise) / 9525)

/** The slide with what it follows. */
function sheetsOf(source: OfficePackage, path: string): Sheet[] {
  // The master is found only through the layout, so a slide without a layout has neither.
  const layout = source.related(path, 'slideLayout')
  const master = layout && source.related(layout, 'slideMaster')
  return [path, layout, master].flatMap((part) => {
    const root = part && source.xml(part)
    return root ? [{ path: part, root, targets: source.targets(part) }] : []
  })
}

async function readPages(source: OfficePackage, surroundings: Surroundings): Promise<DesignPage[]> {
  const root = source.xml(start)
  const slides = childrenOf(childAt(root, 'sldIdLst'), 'sldId')
  // Without this a file that lacks the main part would count as "empty" instead of "broken".
  if (!root) throw new Error('This is no presentation')
  const size = childAt(root, 'sldSz')
  const [width, height] = [pixels(numberOf(size, 'cx'), 12_192_000), pixels(numberOf(size, 'cy'), 6_858_000)]
  const targets = source.targets(start)
  const withPicture = createPictureStore(source, surroundings)
  const { heightOf, typefaces } = surroundings
  const ownFonts = typefaces && (await slideFonts(source, start, typefaces))
  const pages: DesignPage[] = []
  for (const [index, slide] of slides.entries()) {
    surroundings.onPage?.(index + 1, slides.length)
    // The page draws and answers between two slides.
    await new Promise((resolve) => setTimeout(resolve))
    // An entry also has a plain "id"; only the one with a prefix is a key of the targets.
    const reference = Array.from(slide.attributes).find(({ name }) => name.endsWith(':id'))?.value ?? ''
    const sheets = sheetsOf(source, targets.get(reference) ?? '')
    const master = sheets[2]
    const theme = master && source.related(master.path, 'theme')
    const context = {
      sheets,
      theme: { ...readTheme(theme ? source.xml(theme) : undefined, master?.root), ownFonts },
      textStyles: childAt(master?.root, 'txStyles'),
      part: source.xml,
    }
    // Read once to know the typefaces, and again when its texts can be measured in them.
    const wanted = new Map<string, Typeface>()
    // The elements of this first reading are thrown away. The keys are JSON because equal
    // typefaces come as separate objects, which a Map would not recognise as the same.
    readSlide({ ...context, onTypeface: (typeface) => void wanted.set(JSON.stringify(typeface), typeface) })
    await Promise.all(Array.from(wanted.values(), loadTypeface))
    const { name, elements, background } = readSlide({ ...context, heightOf })
    // Promise.all keeps the order of the elements, and with it which of them lies on top.
    const shown = await Promise.all(
      elements.map(async (element) => {
        const kept = await withPicture(element)
        // A shape is there without the picture that fills it.
        return kept || element.type === 'image' ? kept : { ...element, imageSrc: undefined }
      }),
    )
    // A slide whose part cannot be found still becomes a page, blank and named by its number.
    pages.push({
      id: crypto.randomUUID(),
      name: name ?? String(index + 1),
      width,
      height,
      background: (await withPicture(background)) ?? { ...background, type: 'color', imageSrc: undefined },
      elements: shown.filter((element) => element !== undefined),
    })
  }
  return pages
}

/** Makes pages with texts, shapes, pictures and tables from the slides of a presentation, or says why that is not possible. */
export async function presentationPages(
  file: Blob,
  surroundings: Surroundings,
): Promise<DesignPage[] | 'empty' | 'broken' | 'not stored' | 'too much'> {
  try {
    const pages = await readPages(await openOfficePackage(file), surroundings)
    return pages.length > 0 ? pages : 'empty'
  } catch (error) {
    // Comes before the warning, as the presentation itself could be read.
    if (error instanceof NotStored) return 'not stored'
    console.warn('The presentation could not be read:', error)
    return error instanceof TooMuch ? 'too much' : 'broken'
  }
}
