/*
 * Reads one page of a PDF into photo layers, or renders it as one picture. The marks of the page
 * are walked in order: paths and pictures become layers at once, and what cannot be rebuilt is
 * collected and drawn by the reader as images. Texts follow last, since they are joined into
 * blocks and placed after their typefaces are resolved. Each placed layer carries the index of its
 * operator, by which the separately made layers are sorted back into painting order, above a white
 * paper layer.
 */
import type { PDFPageProxy } from 'pdfjs-dist'
import { OPS } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { drawForeign } from '~/modules/exchange/services/importing/pdf/drawForeign'
import type { Operators, PdfMark } from '~/modules/exchange/services/importing/pdf/pdfMarks'
import {
  drawUpright,
  emptyCanvas,
  openPicture,
  placeOfPicture,
} from '~/modules/exchange/services/importing/pdf/pdfPictures'
import { paintOf } from '~/modules/exchange/services/importing/pdf/pdfShapes'
import { readMarks } from '~/modules/exchange/services/importing/pdf/readMarks'
import type { PdfDocument } from '~/modules/exchange/services/importing/readPdf'
import { commonPixels } from '~/modules/photos/compositor/layerPaintBounds'
import { clipped } from '~/modules/photos/importing/clipFrames'
import {
  type ImportedLayers,
  type Importing,
  mostLayers,
  TooManyLayers,
} from '~/modules/photos/importing/importedLayers'
import { paintedPath } from '~/modules/photos/importing/paintedPath'
import { placeTexts, type TextPlace } from '~/modules/photos/importing/placeTexts'
import { createTypefaces } from '~/modules/photos/importing/typefaces'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import { translations } from '~/packages/core/translations'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { drawnBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { pageScale, pdfBlendModeToPhoto } from './pdfScale'
import { type PlacedLayer, pdfTextLayers } from './pdfTextLayers'

type Foreign = Extract<PdfMark, { kind: 'foreign' }>
type PathMark = Extract<PdfMark, { kind: 'path' }>
type PictureMark = Extract<PdfMark, { kind: 'picture' }>

/**
 * The position in these lists is the number that a PDF uses for the style, so their order must
 * stay. Other numbers fall back to butt and miter.
 */
const caps = ['butt', 'round', 'square'] as const
const joins = ['miter', 'round', 'bevel'] as const

/** A painted path as a layer; nothing for one that shows nothing. */
function pathLayer({ path, fill, line, cover, blend }: PathMark, name: string, id: string): PhotoLayer | undefined {
  // A gradient needs the box to be turned into a paint, so a path without bounds ends here.
  const box = drawnBounds(path.commands)
  const paint = box && paintOf(fill, box)
  if (!box || cover <= 0) return undefined
  // The fill has alpha 1 because the cover of the mark becomes the opacity of the whole layer; the
  // line has a cover of its own besides. A dash list of nothing but zeros is left out, which keeps
  // the line solid.
  const look = {
    fillRule: path.fillRule,
    ...(paint !== undefined && paint !== 'transparent' && { fill: { paint, alpha: 1 } }),
    ...(line && {
      stroke: { paint: line.ink, alpha: line.ink === 'transparent' ? 0 : line.cover },
      strokeWidth: line.width,
      line: {
        cap: caps[line.cap] ?? 'butt',
        join: joins[line.join] ?? 'miter',
        ...(line.dash.some((length) => length > 0) && { dash: line.dash }),
      },
    }),
  }
  return paintedPath(name, path.commands, look, { id, opacity: cover, blendMode: pdfBlendModeToPhoto(blend) })
}

/** A picture of the file; "unseen" for one without a size, nothing for a kind that only the reader can draw. */
async function pictureLayer(
  { picture, matrix, cover, blend }: PictureMark,
  page: PDFPageProxy,
  name: string,
  workspaceId: string,
): Promise<PhotoLayer | 'unseen' | undefined> {
  // Without a place or an opened source the result is undefined, and readPage hands the mark to
  // the reader. "unseen" is different: that mark is dropped and not drawn at all.
  const place = placeOfPicture(matrix)
  const source = place && (await openPicture(picture, page))
  if (!source) return undefined
  const { box, angle } = place
  if (box.width < 0.1 || box.height < 0.1) return 'unseen'
  const { canvas, context } = emptyCanvas(source.width, source.height)
  drawUpright(context, source, place)
  const size = { width: canvas.width, height: canvas.height }
  // Photos stay small; what has few pixels keeps each as it is.
  const isPhoto = size.width * size.height > 250_000
  // The limit itself still counts as few: 500 by 500 is 250,000 pixels and becomes PNG, 501 by 500
  // becomes WebP.
  const packed = await packPixels(canvas, isPhoto ? 'image/webp' : 'image/png', 0.95)
  const src = await keepPixels(packed, workspaceId, size)
  // Tiny angles count as upright; others keep one decimal, so 12.34 becomes 12.3.
  const rotation = Math.abs(angle) < 0.05 ? undefined : Math.round(angle * 10) / 10
  return newLayer(name, box, { src, opacity: cover, blendMode: pdfBlendModeToPhoto(blend), rotation })
}

const strokes = new Set([OPS.stroke, OPS.closeStroke])

/**
 * Name and warning follow from the operator at the mark's index. For a constructed path the first
 * argument tells how it is painted, which separates strokes from fills; what is neither a path nor
 * a shading counts as masked.
 */
function fallbackOf({ index }: PdfMark, { fnArray, argsArray }: Operators, page: number) {
  const { t } = translations
  const act = fnArray[index]
  if (act === OPS.constructPath && strokes.has(Number(argsArray[index]?.[0])))
    return {
      name: 'Fallback Stroke',
      warning: t(
        'photos:import.patternStroke',
        'Used localized raster fallback for a patterned stroke on page {{page}}.',
        { page },
      ),
    }
  const isPattern = act === OPS.constructPath || act === OPS.shadingFill
  return {
    name: 'Fallback Fill',
    warning: isPattern
      ? t('photos:import.patternFill', 'Used localized raster fallback for a patterned fill on page {{page}}.', {
          page,
        })
      : t('photos:import.masked', 'A masked part of page {{page}} was imported as an image', { page }),
  }
}

/** Neighbours that only the reader can draw are one picture. Each costs a drawing of the page, so that many are put together. */
function groupsOf(marks: PdfMark[]): Foreign[][] {
  // A mark of another kind closes the open group, since something painted in between must be able
  // to lie between the two pictures.
  const groups: Foreign[][] = []
  let isOpen = false
  for (const mark of marks) {
    if (mark.kind === 'foreign' && isOpen) groups.at(-1)?.push(mark)
    else if (mark.kind === 'foreign') groups.push([mark])
    isOpen = mark.kind === 'foreign'
  }
  const most = 12
  const size = Math.ceil(groups.length / most)
  // With 30 groups size is 3 and 10 groups remain; with 13 it is 2 and 7 remain. Joined groups may
  // have other marks between them.
  return size <= 1
    ? groups
    : Array.from({ length: Math.ceil(groups.length / size) }, (_, at) =>
        groups.slice(at * size, (at + 1) * size).flat(),
      )
}

type Reading = Importing & { page: PDFPageProxy; number: number; isShown: (layer: unknown) => boolean }

async function readPage({ page, number, isShown, workspaceId, signal, onProgress }: Reading): Promise<ImportedLayers> {
  const scale = pageScale(page.getViewport({ scale: 1 }))
  const viewport = page.getViewport({ scale })
  // Rounded up so that a fraction of a pixel at the edge still has room.
  const [width, height] = [Math.ceil(viewport.width), Math.ceil(viewport.height)]
  const pageBox: Box = { x: 0, y: 0, width, height }
  const breathe = createBreather(signal)
  const operators = await page.getOperatorList()
  const marks = await readMarks({ page, scale, isShown, operators, breathe })
  // Part of the layer ids, together with page number and count, so that imports at different times
  // don't share ids.
  const key = Date.now().toString(36)
  // A set, so that a warning which several groups cause is told once.
  const warnings = new Set<string>()
  const placed: PlacedLayer[] = []
  const foreign = new Set<PdfMark>()
  const { t } = translations
  let count = 0
  for (const [at, mark] of marks.entries()) {
    await breathe()
    onProgress?.((0.8 * at) / marks.length)
    // Counts what has been placed so far, before the work on the next mark begins.
    if (placed.length > mostLayers) throw new TooManyLayers()
    const { index, clips } = mark
    if (mark.kind === 'path') {
      // The number is used up even if the path shows nothing, so names may skip some. Fallback
      // images continue the same count.
      const place = ++count
      const layer = pathLayer(mark, `Vector ${place}`, `pdf_vec_${key}_p${number}_${place}`)
      if (layer) placed.push({ layer, index, clips })
    } else if (mark.kind === 'picture') {
      // Numbered by its position among all marks: a picture that is the third mark is "Image 3".
      const name = t('photos:import.picture', 'Image {{number}}', { number: at + 1 })
      const layer = await pictureLayer(mark, page, name, workspaceId)
      if (!layer) foreign.add(mark)
      else if (layer !== 'unseen') placed.push({ layer, index, clips })
    }
  }
  // Pictures that could not be opened turn foreign here and keep their position, so that they join
  // foreign neighbours. This has to wait for the loop above, which finds them.
  const groups = groupsOf(marks.map((mark) => (foreign.has(mark) ? { ...mark, kind: 'foreign', parts: [] } : mark)))
  for (const group of groups) {
    const [first] = group
    const indexes = group.map(({ index }) => index)
    const drawn = await drawForeign(page, scale, operators, [...indexes, ...group.flatMap(({ parts }) => parts)])
    // This loop doesn't call breathe, so the signal is looked at after each drawing, before
    // anything of it is stored.
    signal?.throwIfAborted()
    if (!first) continue
    const { name, warning } = fallbackOf(first, operators, number)
    warnings.add(warning)
    if (!drawn) continue
    const place = ++count
    const src = await keepPixels(await packPixels(drawn.canvas), workspaceId)
    const id = `pdf_fallback_${key}_p${number}_${place}`
    // The image takes the index of its last mark and so lies above what was painted before that
    // one. It gets no clips of its own.
    placed.push({ layer: newLayer(`${name} ${place}`, drawn.box, { id, src }), index: Math.max(...indexes), clips: [] })
  }
  // Filled by pdfTextLayers under the ids of its layers, then read by placeTexts. The call below
  // must therefore be finished before the texts are placed.
  const texts: Record<string, TextPlace> = {}
  placed.push(
    ...(await pdfTextLayers(
      marks.filter((mark) => mark.kind === 'text'),
      texts,
    )),
  )
  const typefaces = createTypefaces()
  // The results are matched with index and clips by position below, so both steps have to return
  // one layer for each given layer, in the same order.
  const found = await placeTexts(typefaces.resolveAll(placed.map(({ layer }) => layer)), texts)
  // The highest index comes first, because the list runs from the top layer down; paper is added
  // at its end.
  const layers = placed
    .map(({ index, clips }, at) => ({ index, clips, layer: found[at] }))
    .toSorted((one, other) => other.index - one.index)
    .flatMap(({ layer, clips }) => {
      // The bounds of a rotated layer are those before its rotation and can't tell whether it
      // reaches the page, so it is kept untested. Others need pixels in common with the page.
      const isSeen = layer && (layer.rotation || commonPixels(layer.bounds, pageBox))
      return isSeen ? [clipped(layer, clips, t('photos:import.clip', 'Clip'))] : []
    })
  const white: [number, number, number] = [255, 255, 255]
  const shapeData = { kind: 'rectangle', fillColor: white, strokeColor: null, strokeWidth: 0 }
  const paper = newLayer(t('photos:import.paper', 'Paper'), pageBox, { type: 'shape', shapeData })
  return {
    layers: [...layers, paper],
    width,
    height,
    dpi: Math.round(72 * scale),
    warnings: [...typefaces.warnings(), ...warnings],
  }
}

/** Opens a page as layers: words stay words, and lines lines. */
export const importPdfAsLayers = (pdf: PdfDocument, number: number, importing: Importing): Promise<ImportedLayers> =>
  pdf.openPage(number, (page, isShown) => readPage({ ...importing, page, isShown, number }))

/** One page as a picture, as large as its layers would be. */
export const importPdfPage = (pdf: PdfDocument, number: number): Promise<Blob> =>
  pdf.openPage(number, async (page) => {
    // Scale and rounding are the same as in readPage, which makes the sizes agree.
    const viewport = page.getViewport({ scale: pageScale(page.getViewport({ scale: 1 })) })
    const { canvas } = emptyCanvas(Math.ceil(viewport.width), Math.ceil(viewport.height))
    await page.render({ canvas, viewport }).promise
    return packPixels(canvas)
  })
