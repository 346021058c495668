/*
 * Paints each chosen page onto an SVG surface of its own and returns the drawings in the order of
 * the pages. Fonts, opened pictures and their portable forms are made once and shared by all
 * pages, so a long design does not repeat that work. The PDF document exists only because the font
 * reader needs one; it is never saved.
 */
import { PDFDocument } from '@cantoo/pdf-lib'
import { createPictures } from '~/modules/exchange/services/drawn/pictures'
import { paintPage } from '~/modules/exchange/services/drawn/paintPage'
import { createSvgSurface } from '~/modules/exchange/services/drawn/svgSurface'
import { portablePicture } from '~/modules/exchange/services/pdf/embedPicture'
import { webFontkit } from '~/modules/exchange/services/pdf/fontFiles'
import { createTextFonts } from '~/modules/exchange/services/pdf/textFonts'
import { emojiFamily } from '~/shared/fonts/emojiFamily'
import type { Writing } from './designAsPdf'
import { withShownPage } from './showPage'

const emojiSide = 240

/**
 * Draws the emoji as a PNG with the emoji typeface, centred on a square canvas. Gives undefined
 * where the browser offers no context or cannot encode the canvas.
 */
async function emojiPicture(text: string): Promise<Blob | undefined> {
  const canvas = Object.assign(document.createElement('canvas'), { width: emojiSide, height: emojiSide })
  const context = canvas.getContext('2d')
  if (!context) return undefined
  // The letters are 240 / 1.25 = 192 pixels high, which leaves a margin for glyphs larger than
  // their font size.
  Object.assign(context, {
    font: `${emojiSide / 1.25}px "${emojiFamily}"`,
    textAlign: 'center',
    textBaseline: 'middle',
  })
  context.fillText(text, emojiSide / 2, emojiSide / 2)
  return (await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))) ?? undefined
}

/** Each page as a drawing that looks the same everywhere: its words are outlines, and nothing has to be fetched. */
export async function designAsSvg({ pages, count, signal, onPage }: Omit<Writing, 'name'>) {
  // The typefaces of files are also read here, though none is written.
  const pdf = await PDFDocument.create()
  // pdf-lib can embed typefaces of its own choosing only once a fontkit is registered, so this
  // comes before the fonts are used.
  pdf.registerFontkit(webFontkit as unknown as Parameters<typeof pdf.registerFontkit>[0])
  const fonts = createTextFonts(pdf)
  const pictures = createPictures()
  const files: Blob[] = []
  // The same photo may stand on many pages.
  const held = new Map<Blob, Promise<Blob>>()
  // Keeps the promise and not the result, so a second request shares the work even while the first
  // is still running. Blobs are told apart by identity, not by content.
  const portable = (picture: Blob) => {
    const made = held.get(picture) ?? portablePicture(picture)
    held.set(picture, made)
    return made
  }
  for (const [at, { page, index }] of pages.entries()) {
    signal?.throwIfAborted()
    onPage?.(at + 1, pages.length)
    await withShownPage(page, { slideIndex: index, slideCount: count }, async (root) => {
      const { left, top } = root.getBoundingClientRect()
      const { surface, write } = createSvgSurface(page.width, page.height, { ...fonts, emojiPicture }, portable)
      const placeOf = ({ x, y, width, height }: DOMRect) => ({ x: x - left, y: y - top, width, height })
      await paintPage({ root, surface, pictures, placeOf }, signal)
      files.push(new Blob([write()], { type: 'image/svg+xml' }))
    })
  }
  return { files, missing: pictures.missing() }
}
