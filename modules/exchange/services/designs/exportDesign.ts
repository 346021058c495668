import type { ProjectFile } from '~/shared/nav/feature'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { withoutEmptyPlaces } from '~/shared/drawing/page/emptyPlaces'
import { framedPage } from '~/shared/drawing/page/framedPage'
import type { Writing } from './designAsPdf'

export type DesignForm = 'pdf' | 'png' | 'jpg' | 'svg' | 'pptx'

export type ExportChoice = {
  form: DesignForm
  /** The places of those that are wanted, from 0; all without them. */
  pages?: number[]
  /** Pixels for one of the design, in pictures. */
  scale?: number
  /** Without the colour of the page, which only PNG can do. */
  isClear?: boolean
}

export type Exporting = { signal?: AbortSignal; onPage?: (number: number, count: number) => void }

/** What came of it; pictures that could not be loaded are missing in the files. */
export type Exported = { files: ProjectFile[]; missing: number }

type Design = { name: string; pages: DesignPage[]; metadata?: Writing['metadata'] }

/** No larger than browsers can draw. */
const longestSide = 8192
/** So many pixels has one of the design in a picture: no more than was wanted, or than can be drawn. */
export const drawnScale = ({ width, height }: Pick<DesignPage, 'width' | 'height'>, wanted: number): number =>
  Math.min(wanted, longestSide / Math.max(width, height))
/** Letters and edges keep clean ground around them. */
const quality = 0.95

const clear = { type: 'color', color: 'transparent' } as const

/** One page is called like its design. */
const pageName = (name: string, page: DesignPage, index: number, wanted: number[]) =>
  wanted.length > 1 ? `${index + 1} ${fileNameOf(page.name, 'page')}` : name

async function asPictures(
  { name, pages }: Design,
  choice: ExportChoice,
  wanted: number[],
  { signal, onPage }: Exporting,
) {
  const { drawPage } = await import('~/shared/drawing/page/drawPagePicture')
  const { form, scale = 2, isClear } = choice
  const files: ProjectFile[] = []
  const missing = new Set<string>()
  // One after the other: a page takes much memory while it is drawn.
  for (const [at, index] of wanted.entries()) {
    const page = pages[index]
    if (!page) continue
    signal?.throwIfAborted()
    onPage?.(at + 1, wanted.length)
    const isOpen = isClear && form === 'png'
    const width = Math.round(page.width * drawnScale(page, scale))
    const number = { slideIndex: index, slideCount: pages.length }
    const canvas = await drawPage(isOpen ? { ...page, background: clear } : page, width, number, (address) =>
      missing.add(address),
    )
    const type = form === 'png' ? 'image/png' : 'image/jpeg'
    const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality))
    if (!file) throw new Error('The browser could not draw this page')
    files.push({ name: `${pageName(name, page, index, wanted)}.${form}`, file })
  }
  return { files, missing: missing.size }
}

/** Several files as one, whose content is packed already. */
export async function packed(files: ProjectFile[], name: string): Promise<ProjectFile[]> {
  if (files.length < 2) return files
  const { zipSync } = await import('fflate')
  const contents = await Promise.all(
    files.map(async ({ name: own, file }) => [own, new Uint8Array(await file.arrayBuffer())] as const),
  )
  const archive = zipSync(Object.fromEntries(contents), { level: 0 })
  return [{ name: `${name}.zip`, file: new Blob([archive], { type: 'application/zip' }) }]
}

/** A design as files, which are given back and not saved. Its pictures have addresses that work. */
export async function exportDesign(design: Design, choice: ExportChoice, exporting: Exporting = {}): Promise<Exported> {
  const pages = design.pages.map((page) => withoutEmptyPlaces(framedPage(page)))
  const name = fileNameOf(design.name, 'design')
  const wanted = (choice.pages ?? pages.map((_, index) => index)).filter((index) => pages[index])
  if (choice.form === 'png' || choice.form === 'jpg') {
    const { files, missing } = await asPictures({ name, pages }, choice, wanted, exporting)
    return { files: await packed(files, name), missing }
  }
  const chosen = wanted.flatMap((index) => (pages[index] ? [{ page: pages[index], index }] : []))
  if (choice.form === 'svg') {
    const { designAsSvg } = await import('./designAsSvg')
    const drawn = await designAsSvg({ pages: chosen, count: pages.length, ...exporting })
    const files = chosen.flatMap(({ page, index }, at) => {
      const file = drawn.files[at]
      return file ? [{ name: `${pageName(name, page, index, wanted)}.svg`, file }] : []
    })
    return { files: await packed(files, name), missing: drawn.missing }
  }
  const writing = { name: design.name, pages: chosen, count: pages.length, metadata: design.metadata, ...exporting }
  const { file, missing } =
    choice.form === 'pptx'
      ? await (await import('./designAsSlides')).designAsSlides(writing)
      : await (await import('./designAsPdf')).designAsPdf(writing)
  return { files: [{ name: `${name}.${choice.form}`, file }], missing }
}
