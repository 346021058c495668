import { decodeText } from '~/packages/core/files/decodeText'
import type { PdfDocument } from '~/modules/exchange/services/importing/readPdf'
import { translations } from '~/packages/core/translations'
import { layeredKindOf } from './layeredKind'
import { type ImportedLayers, type Importing, mostBytes, mostLayers, mostPixels } from './importedLayers'
import { readPsdHead } from './psd/psdHead'

/** A file of another program that may have layers, open to be looked at. */
export type LayeredFile = {
  name: string
  /** Of the picture, where the file says it at once. */
  size?: { width: number; height: number }
  pdf?: PdfDocument
  /** Why it can only come as one picture. */
  refusal?: string
  /** Pages count from 1. */
  readLayers: (importing: Importing, page: number) => Promise<ImportedLayers>
  readPicture: (signal: AbortSignal, page: number) => Promise<Blob>
}

/** Why a file can't be opened, in one sentence. */
export class ImportRefusal extends Error {}

/** Why the layers of a file would be too much for a browser; nothing where they are not. */
function refusalOf(bytes: number, size: { width: number; height: number }, layerCount: number): string | undefined {
  const { t } = translations
  if (bytes > mostBytes) return t('photos:import.tooLarge', 'The file is larger than 1 GB')
  if (size.width * size.height > mostPixels) return t('photos:import.tooWide', 'It has more than 200 megapixels')
  return layerCount > mostLayers
    ? t('photos:import.tooMany', 'It has more than {{count}} layers', { count: mostLayers })
    : undefined
}

async function openPsd(file: File): Promise<LayeredFile> {
  const { t } = translations
  const head = await readPsdHead(file)
  if (!head) throw new ImportRefusal(t('photos:import.noPsd', 'File must be a PSD file'))
  const { width, height, layerCount } = head
  const size = { width, height }
  const reader = () => import('./psd/openPsd')
  return {
    name: file.name,
    size,
    refusal: refusalOf(file.size, size, layerCount),
    readLayers: async (importing) => (await reader()).importPsdAsLayers(file, importing),
    readPicture: async (signal) => (await reader()).importPsdComposite(file, signal),
  }
}

async function openPdfFile(file: File): Promise<LayeredFile> {
  const { t } = translations
  const isDrawing = /\.ai$/i.test(file.name)
  const unreadable = isDrawing
    ? t(
        'photos:import.noDrawing',
        'This Illustrator file could not be read here. Export it as PDF or PSD and import that file instead.',
      )
    : t('photos:import.noPdf', 'This PDF could not be rendered')
  const [{ openPdf }, data] = await Promise.all([
    import('~/modules/exchange/services/importing/readPdf'),
    file.arrayBuffer(),
  ])
  const pdf = await openPdf(data).catch(() => {
    throw new ImportRefusal(unreadable)
  })
  if (pdf === 'locked')
    throw new ImportRefusal(
      t('projects:import.locked', 'This PDF is password-protected. Save it without a password, then try again.'),
    )
  const reader = () => import('./pdf/pdfLayers')
  return {
    name: file.name,
    pdf,
    refusal: refusalOf(file.size, { width: 0, height: 0 }, 0),
    readLayers: async (importing, page) => (await reader()).importPdfAsLayers(pdf, page, importing),
    readPicture: async (_, page) => (await reader()).importPdfPage(pdf, page),
  }
}

async function openSvg(file: File): Promise<LayeredFile> {
  const isDrawing = async (part: Blob) => /<(\w+:)?svg[\s>]/i.test(decodeText(await part.arrayBuffer(), part !== file))
  const isKnown =
    (await isDrawing(file.slice(0, 4096)).catch(() => false)) || (await isDrawing(file).catch(() => false))
  if (!isKnown)
    throw new ImportRefusal(translations.t('projects:import.broken', 'The file is damaged, or not what its name says.'))
  return {
    name: file.name,
    refusal: refusalOf(file.size, { width: 0, height: 0 }, 0),
    readLayers: async (importing) => (await import('./svg/svgLayers')).importSvgAsLayers(file, importing),
    readPicture: async () => new Blob([file], { type: 'image/svg+xml' }),
  }
}

/** Opens a file far enough to say what can be had of it. Throws an `ImportRefusal` for one that can't be read. */
export async function openLayered(file: File): Promise<LayeredFile> {
  if (file.size === 0) throw new ImportRefusal(translations.t('projects:import.empty', 'The file is empty.'))
  const kind = layeredKindOf(file)
  return kind === 'psd' ? openPsd(file) : kind === 'pdf' ? openPdfFile(file) : openSvg(file)
}

/** Why the work on a file has failed, for people to read. */
export function importFailure(error: unknown): string {
  const { t } = translations
  if (error instanceof ImportRefusal) return error.message
  console.warn('A file could not be imported:', error)
  const why = error instanceof Error ? error.message : ''
  if (why === 'no picture') return t('photos:import.noComposite', 'PSD preview image was not available')
  if (why === 'too much')
    return t('projects:import.tooMuch', 'The file is too large for a browser. Split it, then import its parts.')
  return t('projects:import.broken', 'The file is damaged, or not what its name says.')
}
