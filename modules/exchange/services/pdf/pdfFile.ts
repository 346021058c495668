import {
  concatTransformationMatrix,
  drawObject,
  PDFDocument,
  PDFName,
  type PDFRef,
  popGraphicsState,
  pushGraphicsState,
  setGraphicsState,
} from '@cantoo/pdf-lib'
import type { Surface } from '~/modules/exchange/services/drawn/surface'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import { embedPicture } from './embedPicture'
import { webFontkit } from './fontFiles'
import { linkTarget } from './linkTarget'
import { createPdfDrawing } from './pdfDrawing'
import { createShapePainter, cutTo, turned } from './pdfShapes'
import { createWordPainter } from './pdfWords'
import { createTextFonts } from './textFonts'

/** Readers know no longer sides, but larger units. */
const longestSide = 14_400

/** Styles and files name the same ways to mix colours, each in its own manner. */
const blendName = (name: string) => name.replaceAll(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase())

/** A file whose pages are drawn one after the other. Its text can be chosen and searched, and its links work. */
export async function createPdfFile({ title, language }: { title: string; language: string }) {
  const pdf = await PDFDocument.create()
  pdf.registerFontkit(webFontkit as unknown as Parameters<typeof pdf.registerFontkit>[0])
  pdf.setTitle(title, { showInWindowTitleBar: true })
  pdf.setLanguage(language)
  const { context } = pdf
  const fonts = createTextFonts(pdf, language)
  const pictures = new Map<Blob, Promise<PDFRef>>()
  const shapes = createShapePainter(context)
  const drawWord = createWordPainter(context, fonts, shapes)

  /** A page of that size in pixels, of which so many make an inch. What is drawn on it is there once `end` was called. */
  function addPage(width: number, height: number, pxPerInch = 96): Surface & { end: () => void } {
    const unit = Math.max(1, Math.ceil((Math.max(width, height) * 72) / pxPerInch / longestSide))
    const points = 72 / pxPerInch / unit
    const page = pdf.addPage([width * points, height * points])
    if (unit > 1) page.node.set(PDFName.of('UserUnit'), context.obj(unit))
    const whole = createPdfDrawing(context)
    whole.add(concatTransformationMatrix(points, 0, 0, -points, 0, height * points))
    let drawing = whole

    const group: Surface['group'] = async ({ matrix, clips = [], opacity = 1, blend = 'normal' }, draw) => {
      const isMixed = opacity < 1 || blend !== 'normal'
      if (!matrix && clips.length === 0 && !isMixed) return draw()
      const outer = drawing
      outer.add(pushGraphicsState())
      if (matrix) outer.add(turned(matrix))
      for (const path of clips) outer.add(...cutTo(path))
      if (isMixed) drawing = createPdfDrawing(context)
      const inner = drawing
      await draw()
      drawing = outer
      if (isMixed) {
        const state = shapes.stateOf({ ca: opacity, CA: opacity, ...(blend !== 'normal' && { BM: blendName(blend) }) })
        outer.add(setGraphicsState(outer.nameOf('ExtGState', state)))
        outer.add(drawObject(outer.nameOf('XObject', inner.asPart())))
      }
      outer.add(popGraphicsState())
      return undefined
    }
    return {
      group,
      shape: (shape) => shapes.drawShape(drawing, shape),
      word: (word) => drawWord(drawing, word),
      isFile: true,
      async picture(file, { x, y, width: wide, height: high }, matrix) {
        const embedding = pictures.get(file) ?? embedPicture(pdf, file)
        pictures.set(file, embedding)
        const name = drawing.nameOf('XObject', await embedding)
        drawing.add(pushGraphicsState(), ...(matrix ? [turned(matrix)] : []))
        drawing.add(concatTransformationMatrix(wide, 0, 0, -high, x, y + high), drawObject(name), popGraphicsState())
      },
      link(address, { x, y, width: wide, height: high }) {
        const sides = [x, height - y - high, x + wide, height - y].map((length) => length * points)
        const place = { Type: 'Annot', Subtype: 'Link', Rect: sides, Border: [0, 0, 0] }
        const note = context.obj({ ...place, A: { Type: 'Action', S: 'URI', URI: linkTarget(address) } })
        page.node.addAnnot(context.register(note))
      },
      end() {
        page.node.set(PDFName.of('Resources'), whole.resources)
        page.node.set(PDFName.of('Contents'), context.register(context.contentStream(whole.operators)))
      },
    }
  }

  return {
    addPage,
    async finish(signal?: AbortSignal): Promise<Blob> {
      await fonts.finish(createBreather(signal))
      return new Blob([new Uint8Array(await pdf.save({ objectsPerTick: 3 }))], { type: 'application/pdf' })
    },
  }
}
