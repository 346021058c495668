import type { DesignPage } from '~/shared/drawing/page/designPage'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import type { PageNumber } from '~/shared/drawing/page/WholePage'
import { loadDesign } from '~/modules/create/services/store/useCanvasDesign'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { blobOfDataUrl } from '~/shared/files/dataUrl'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { pdfOfPictures } from './pdfOfPictures'

/** Pixels for one of the design: twice as many for screens, 300 an inch for paper. */
const sharpnesses = { screen: 2, paper: 300 / 96 }
/** No larger than browsers can draw. */
const longestSide = 4096
/** Letters and edges keep clean ground around them. */
const quality = 0.95

type Purpose = keyof typeof sharpnesses

async function drawPage(page: DesignPage, number: PageNumber, purpose: Purpose) {
  const sharpness = sharpnesses[purpose]
  const scale = Math.min(sharpness, longestSide / Math.max(page.width, page.height))
  const pixels = { width: Math.round(page.width * scale), height: Math.round(page.height * scale) }
  const drawn = blobOfDataUrl(await drawPagePicture(page, pixels.width, number, quality))
  const picture = new Uint8Array(await drawn.arrayBuffer())
  return { name: page.name, picture, pixels, width: page.width, height: page.height }
}

/** All pages of a design as pictures, as it is stored now; undefined where it is no longer there. */
export async function drawDesign(id: string, purpose: Purpose) {
  const stored = await loadDesign(id)
  if (!stored) return undefined
  const pages = await withFreshMedia(stored.pages, id)
  const drawn: Awaited<ReturnType<typeof drawPage>>[] = []
  // One after the other: a page takes much memory while it is drawn.
  for (const [slideIndex, page] of pages.entries())
    drawn.push(await drawPage(page, { slideIndex, slideCount: pages.length }, purpose))
  return { name: fileNameOf(stored.design.name, 'design'), drawn }
}

/** A design as files; none where it is no longer there. */
export async function downloadDesign({ id }: Pick<StoredProject, 'id'>, form: string): Promise<ProjectFile[]> {
  const design = await drawDesign(id, form === 'pdf' ? 'paper' : 'screen')
  if (!design) return []
  const { name, drawn } = design
  if (form === 'pdf') return [{ name: `${name}.pdf`, file: pdfOfPictures(drawn) }]
  const [first] = drawn
  if (drawn.length === 1 && first)
    return [{ name: `${name}.jpg`, file: new Blob([first.picture], { type: 'image/jpeg' }) }]
  const { zipSync } = await import('fflate')
  const files = drawn.map(
    (page, index) => [`${index + 1} ${fileNameOf(page.name, 'design')}.jpg`, page.picture] as const,
  )
  const packed = zipSync(Object.fromEntries(files), { level: 0 })
  return [{ name: `${name}.zip`, file: new Blob([packed], { type: 'application/zip' }) }]
}
