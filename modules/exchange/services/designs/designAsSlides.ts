/*
 * Paints each page onto a slide surface and turns the collected pieces into one slide of a shared
 * deck. The first page sets the size of all slides, and the layout is in place before the first
 * slide is added. Other pages are scaled and centred by a group around everything they paint. The
 * pictures are shared by all pages, so the count of missing ones covers the whole design.
 */
import PptxGenJS from 'pptxgenjs'
import { addPieces } from '~/modules/exchange/services/deck/addPieces'
import { deckFile } from '~/modules/exchange/services/deck/deckFile'
import { createSlideSurface } from '~/modules/exchange/services/deck/slideSurface'
import { paintPage } from '~/modules/exchange/services/drawn/paintPage'
import { createPictures } from '~/modules/exchange/services/drawn/pictures'
import { pageUnits } from '~/packages/core/documents/pageUnits'
import type { Matrix } from '~/shared/drawing/vectors/geometry'
import type { Writing } from './designAsPdf'
import { withShownPage } from './showPage'

type Size = { width: number; height: number }

/**
 * In pixels at 96 to the inch, so this is 50 inches and the shortest side is 1 inch.
 */
const longestSide = 50 * 96
const shortestSide = 96

/** As large as its paper, as far as that can be. */
function slideSizeOf({ width, height }: Size, metadata: NonNullable<Writing['metadata']>): Size {
  const wanted = 96 / pageUnits({ width, height }, metadata).pxPerInch
  // The upper limit wins over the lower one: a page of 10000 by 100 gets at most 4800 / 10000 =
  // 0.48, which leaves it 48 high although the shortest side is 96.
  const scale = Math.min(
    longestSide / Math.max(width, height),
    Math.max(wanted, shortestSide / Math.min(width, height)),
  )
  return { width: width * scale, height: height * scale }
}

/** The whole page in the middle of a slide that has another size. */
function within(page: Size, slide: Size): Matrix {
  // The smaller ratio lets both sides fit: a page of 1000 by 1000 on a slide of 1920 by 1080 is
  // scaled by 1.08 and starts at x 420, y 0.
  const scale = Math.min(slide.width / page.width, slide.height / page.height)
  const [x, y] = [(slide.width - page.width * scale) / 2, (slide.height - page.height * scale) / 2]
  return { a: scale, b: 0, c: 0, d: scale, e: x, f: y }
}

/** A design as a presentation: its texts can be written in, and its shapes and pictures moved. */
export async function designAsSlides({ name, pages, count, metadata = {}, signal, onPage }: Writing) {
  const deck = new PptxGenJS()
  // Presentations have slides of one size, which has its limits.
  const { width, height } = slideSizeOf(pages[0]?.page ?? { width: 1920, height: 1080 }, metadata)
  const slide = { x: 0, y: 0, width, height }
  Object.assign(deck, { title: name, subject: '', author: '', company: '' })
  // The layout counts in inches, while everything painted counts in pixels.
  deck.defineLayout({ name: 'design', width: width / 96, height: height / 96 })
  deck.layout = 'design'
  const pictures = createPictures()
  for (const [at, { page, index }] of pages.entries()) {
    signal?.throwIfAborted()
    onPage?.(at + 1, pages.length)
    const { surface, pieces } = createSlideSurface()
    await withShownPage(page, { slideIndex: index, slideCount: count }, async (root) => {
      const { left, top } = root.getBoundingClientRect()
      const placeOf = ({ x, y, width: wide, height: high }: DOMRect) => ({
        x: x - left,
        y: y - top,
        width: wide,
        height: high,
      })
      await surface.group({ matrix: within(page, slide) }, () =>
        paintPage({ root, surface, pictures, placeOf }, signal),
      )
    })
    await addPieces({ slide: deck.addSlide(), page: slide }, pieces)
  }
  return { file: await deckFile(deck, document.documentElement.lang || 'en'), missing: pictures.missing() }
}
