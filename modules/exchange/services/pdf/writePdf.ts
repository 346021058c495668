/*
 * Writes painted pages into a PDF, turning pixels measured from the top left into points measured
 * from the bottom left. Pages are taken one at a time, and their items are drawn in order, since
 * later ones cover earlier ones. Fonts and pictures are shared across the document through maps,
 * while font names are kept for each page. Links to other pages wait until all pages exist, and
 * fonts are packed only after the last text has been written. Pauses between items and between
 * packed files let other work run.
 */
import {
  beginText,
  endText,
  type PDFDict,
  PDFDocument,
  type PDFFont,
  type PDFImage,
  type PDFName,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
  clip,
  concatTransformationMatrix,
  endPath,
  rectangle,
  rgb,
  setCharacterSqueeze,
  setFillingRgbColor,
  setFontAndSize,
  setLineWidth,
  setStrokingRgbColor,
  setTextMatrix,
  setTextRenderingMode,
  TextRenderingMode,
} from '@cantoo/pdf-lib'
import { roundedBox } from '~/packages/core/pdf/roundedBox'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import type { FilePicture } from '~/modules/exchange/services/writing/snapshot'
import { drawnAgain } from './embedPicture'
import { webFontkit } from './fontFiles'
import { linkTarget } from './linkTarget'
import type { Painted, PaintedPage, PaintedText } from './painted'
import type { PdfColor } from './pdfColors'
import { createTextFonts } from './textFonts'

/** Pixels to points. */
const points = 0.75

/**
 * `pages` may still be in the making while the file is written, as they are read one by one.
 * `pictures` is keyed by the address that picture items carry.
 */
type Options = {
  title: string
  language: string
  pages: AsyncIterable<PaintedPage> | PaintedPage[]
  pictures: Map<string, FilePicture>
}

/** A file with pages as they were painted. Its text can be chosen and searched, and its links work. */
export async function writePdf({ title, language, pages, pictures }: Options): Promise<Blob> {
  const pdf = await PDFDocument.create()
  pdf.registerFontkit(webFontkit as unknown as Parameters<typeof pdf.registerFontkit>[0])
  pdf.setTitle(title, { showInWindowTitleBar: true })
  pdf.setLanguage(language)
  const fonts = createTextFonts(pdf, language)
  const inner: (() => void)[] = []
  const embedded = new Map<string, Promise<PDFImage>>()
  const keys = new WeakMap<PDFPage, Map<PDFFont, PDFName>>()

  // `newFontDictionary` adds an entry to the page each time it is called, so the name is kept and
  // a font is listed once per page however many words use it.
  function keyOf(page: PDFPage, font: PDFFont): PDFName {
    const known = keys.get(page) ?? new Map<PDFFont, PDFName>()
    keys.set(page, known)
    const key = known.get(font) ?? page.node.newFontDictionary(font.name, font.ref)
    known.set(font, key)
    return key
  }

  function embed(address: string): Promise<PDFImage> | undefined {
    const picture = pictures.get(address)
    if (!picture) return undefined
    const { data, type } = picture
    // Whatever is not `jpg` is read as PNG. If the data cannot be embedded, the picture is drawn
    // again and embedded as PNG; a failure of that second try reaches the caller. The promise is
    // stored, so an address used twice is embedded once.
    const image =
      embedded.get(address) ??
      (type === 'jpg' ? pdf.embedJpg(data) : pdf.embedPng(data)).catch(async () => pdf.embedPng(await drawnAgain(data)))
    embedded.set(address, image)
    return image
  }

  const colorOf = ({ r, g, b }: PdfColor) => rgb(r, g, b)

  function addLink(page: PDFPage, link: string, [x, y, width, height]: [number, number, number, number]): void {
    const place = { Type: 'Annot', Subtype: 'Link', Rect: [x, y, x + width, y + height], Border: [0, 0, 0] }
    const add = (note: PDFDict) => page.node.addAnnot(pdf.context.register(note))
    if (!link.startsWith('#')) {
      const address = linkTarget(link)
      return add(pdf.context.obj({ ...place, A: { Type: 'Action', S: 'URI', URI: address } }))
    }
    // The page may follow later.
    inner.push(() => {
      // Links count pages from 1, so `#3` looks up index 2. A number without a page, or text that
      // is no number, finds nothing and adds no link.
      const target = pdf.getPages()[Number(link.slice(1)) - 1]
      if (target) add(pdf.context.obj({ ...place, Dest: [target.ref, 'Fit'] }))
    })
    return undefined
  }

  /** A word at its place, as wide as it is on the screen. */
  async function drawText(page: PDFPage, item: PaintedText, height: number): Promise<void> {
    const { text, look, color, isUnderlined, isStruck, link } = item
    const size = look.size * points
    // The y axis is turned over here: on a page 600 points high, a baseline at 100 pixels lies at
    // 600 - 75 = 525.
    const [x, y, width] = [item.x * points, height - item.baseline * points, item.width * points]
    // A text of blanks alone still yields a run, so that it is written as a blank and not dropped.
    const runs = await fonts.runsOf(text.trimEnd() || ' ', look)
    const trimmed = text.trimEnd()
    const widths = runs.map((run) => fonts.widthOf(run, size))
    const natural = widths.reduce((sum, one) => sum + one, 0)
    const blank = text.length - trimmed.length
    const space =
      item.blank === undefined ? blank * (runs[0]?.font?.widthOfTextAtSize(' ', size) ?? size / 4) : item.blank * points
    // Where a digit has more room than it fills, it stands in the middle of that.
    const isRoomy = (width - space) / natural > 1.12 && text.length < 3
    // Letters of 40 in a room of 30 are squeezed to 0.75. The bounds of 0.7 and 1.2 keep them
    // legible when the measured width is far off, at the price of not filling it exactly.
    const squeeze = width > 0 && natural > 0 && !isRoomy ? Math.min(1.2, Math.max(0.7, (width - space) / natural)) : 1
    let at = isRoomy && width > 0 ? x + (width - space - natural) / 2 : x
    for (const [index, run] of runs.entries()) {
      if (run.emoji) {
        run.emoji.draw(page, { x: at, y, size })
        at += (widths[index] ?? 0) * squeeze
        continue
      }
      const isLast = index === runs.length - 1
      // No graphics state is pushed around the run, so it sets its colours, font, squeeze and mode
      // anew instead of relying on what was written before.
      page.pushOperators(
        beginText(),
        setFillingRgbColor(color.r, color.g, color.b),
        setFontAndSize(keyOf(page, run.font), size),
        setCharacterSqueeze(squeeze * 100),
        setTextRenderingMode(run.isThick ? TextRenderingMode.FillAndOutline : TextRenderingMode.Fill),
        setStrokingRgbColor(color.r, color.g, color.b),
        setLineWidth(size / 32),
        setTextMatrix(1, 0, fonts.slantOf(run.font, look), 1, at, y),
        // With its blank, so that words stay apart where somebody copies them.
        ...fonts.written(run.font, isLast && blank > 0 && trimmed ? `${run.text} ` : run.text, size),
        endText(),
      )
      at += (widths[index] ?? 0) * squeeze
    }
    const line = (offset: number) =>
      page.drawLine({
        start: { x, y: y + offset },
        end: { x: x + width, y: y + offset },
        thickness: 0.6,
        color: colorOf(color),
      })
    if (isUnderlined) line(-1.5)
    if (isStruck) line(size * 0.3)
    // The lines above are drawn from `x` over the full width, trailing blank included, so
    // neighbouring underlined words join up.
    if (!link) return
    try {
      // The area reaches below the baseline for descenders: at a size of 12 it runs from 3 below
      // to 9.6 above. An error while adding the link is logged, and the word stays as plain text.
      addLink(page, link, [x, y - size * 0.25, width, size * 1.05])
    } catch (error) {
      console.warn('[pdf]', error)
    }
  }

  async function draw(page: PDFPage, item: Painted, height: number): Promise<void> {
    const [x, y, wide, high] = [item.x, item.y, item.width, item.height].map((length) => length * points) as [
      number,
      number,
      number,
      number,
    ]
    const { turn } = item
    if (turn) {
      // A turn that runs clockwise where y points down needs the opposite sign where y points up.
      // The last two numbers of the matrix keep the middle in place: for 90 degrees around (100,
      // 200) they are -100 and 300, and a point 10 to the right lands 10 below.
      const angle = (-turn.degrees * Math.PI) / 180
      const [middleX, middleY] = [turn.x * points, height - turn.y * points]
      const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
      page.pushOperators(
        pushGraphicsState(),
        concatTransformationMatrix(
          cos,
          sin,
          -sin,
          cos,
          middleX - cos * middleX + sin * middleY,
          middleY - sin * middleX - cos * middleY,
        ),
      )
    }
    if (item.kind === 'text') await drawText(page, item, height)
    else if (item.kind === 'fill' && item.radius) {
      const outline = roundedBox(wide, high, item.radius * points)
      page.drawSvgPath(outline, { x, y: height - y, color: colorOf(item.color), borderWidth: 0 })
    } else if (item.kind === 'fill')
      page.drawRectangle({ x, y: height - y - high, width: wide, height: high, color: colorOf(item.color) })
    else if (item.kind === 'line') {
      page.drawLine({
        start: { x, y: height - y },
        end: { x: x + wide, y: height - y - high },
        thickness: item.thickness * points,
        color: colorOf(item.color),
        dashArray: item.dash?.map((length) => length * points),
      })
    } else if (item.kind === 'path') {
      // Roots are drawn longer than any of them is.
      page.pushOperators(pushGraphicsState(), rectangle(x, height - y - high, wide, high), clip(), endPath())
      const look = { scale: item.scale * points, color: colorOf(item.color), borderWidth: 0 }
      page.drawSvgPath(item.data, { x, y: height - y, ...look })
      page.pushOperators(popGraphicsState())
    } else {
      // An address without a picture is passed over, and the rest of the page is still drawn.
      const image = await embed(item.address)
      if (image) page.drawImage(image, { x, y: height - y - high, width: wide, height: high })
    }
    if (turn) page.pushOperators(popGraphicsState())
  }

  const breathe = createBreather()
  for await (const { width, height, scale, ground, text } of pages) {
    const page = pdf.addPage([width * points, height * points])
    // Pictures that lie behind the text come first.
    const isBehind = (item: Painted) => item.kind === 'picture' && item.isBehind
    // The two filters are each other's opposite, so every item of `text` is drawn once and keeps
    // its order within its group.
    const ordered = [...ground, ...text.filter(isBehind), ...text.filter((item) => !isBehind(item))]
    for (const item of ordered) {
      await draw(page, item, height * points)
      await breathe()
    }
    // Comes after the drawing because scaling works on the content that the page already has.
    // Without a scale, or at 1 and above, the page keeps its size.
    if (scale && scale < 1) page.scale(scale, scale)
  }
  // Now `getPages` knows every page, so links that point forward find their target.
  for (const add of inner) add()
  // The subsets hold the signs used so far, which is why no text may be written after this.
  await fonts.finish(breathe)
  for (const image of embedded.values()) {
    // oxlint-disable-next-line no-await-in-loop -- packing a picture takes a while
    await (await image).embed()
    // oxlint-disable-next-line no-await-in-loop
    await breathe()
  }
  // Few objects per tick make saving yield often, so a long file does not block the page in one
  // stretch.
  return new Blob([new Uint8Array(await pdf.save({ objectsPerTick: 3 }))], { type: 'application/pdf' })
}
