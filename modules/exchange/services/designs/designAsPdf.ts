import { createPictures } from '~/modules/exchange/services/drawn/pictures'
import { paintPage } from '~/modules/exchange/services/drawn/paintPage'
import { createPdfFile } from '~/modules/exchange/services/pdf/pdfFile'
import { pageUnits } from '~/packages/core/documents/pageUnits'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { withShownPage } from './showPage'

export type PageOfDesign = { page: DesignPage; /** From 0. */ index: number }

export type Writing = {
  name: string
  /** Those that are wanted, and how many there are in all. */
  pages: PageOfDesign[]
  count: number
  /** How large its pixels are on paper, where it says that. */
  metadata?: { source_px_per_inch?: number }
  signal?: AbortSignal
  onPage?: (number: number, count: number) => void
}

/** A design with its words as words and its shapes as shapes, each page in its true size. */
export async function designAsPdf({
  name,
  pages,
  count,
  metadata = {},
  signal,
  onPage,
}: Writing): Promise<{ file: Blob; missing: number }> {
  const pdf = await createPdfFile({ title: name, language: document.documentElement.lang || 'en' })
  const pictures = createPictures()
  for (const [at, { page, index }] of pages.entries()) {
    signal?.throwIfAborted()
    onPage?.(at + 1, pages.length)
    await withShownPage(page, { slideIndex: index, slideCount: count }, async (root) => {
      const { left, top } = root.getBoundingClientRect()
      const surface = pdf.addPage(page.width, page.height, pageUnits(page, metadata).pxPerInch)
      const placeOf = ({ x, y, width, height }: DOMRect) => ({ x: x - left, y: y - top, width, height })
      await paintPage({ root, surface, pictures, placeOf }, signal)
      surface.end()
    })
  }
  return { file: await pdf.finish(signal), missing: pictures.missing() }
}
