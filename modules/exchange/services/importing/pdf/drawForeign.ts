/*
 * Draws chosen instructions of a PDF page by themselves and gives back a cropped picture with a
 * clear ground, along with its box on the page. The wanted indices belong to the operators read
 * earlier, while pdf.js hands the filter its own list when it draws, so both are turned into keys
 * by content and compared. Instructions that paint nothing still run, since they set the place,
 * colour and clip of what is wanted.
 */
import type { PDFPageProxy } from 'pdfjs-dist'
import { OPS } from 'pdfjs-dist/legacy/build/pdf.mjs'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { Operators } from './pdfMarks'
import { emptyCanvas } from './pdfPictures'

const masks = new Set([
  OPS.paintImageMaskXObject,
  OPS.paintImageMaskXObjectGroup,
  OPS.paintImageMaskXObjectRepeat,
  OPS.paintSolidColorImageMask,
  OPS.rawFillPath,
])
const painting = new Set([
  ...masks,
  OPS.constructPath,
  OPS.showText,
  OPS.shadingFill,
  OPS.paintImageXObject,
  OPS.paintImageXObjectRepeat,
  OPS.paintInlineImageXObject,
  OPS.paintInlineImageXObjectGroup,
])

/**
 * Rounds to tenths, so that 12.34 and 12.31 both give 123 and tiny differences between two
 * readings do not matter. Null gives an empty text.
 */
const short = (values: unknown) =>
  Array.from((values ?? []) as ArrayLike<number>, (value) => Math.round(value * 10)).join()

/** By what an instruction is known again: the reader puts some together when it draws, so that their places differ. */
function keyOf({ fnArray, argsArray }: Operators, index: number): string {
  const act = fnArray[index] ?? 0
  const [first, second, bounds] = argsArray[index] ?? []
  if (act === OPS.constructPath) return `${act} ${String(first)} ${short(bounds)}`
  if (act === OPS.showText) {
    // Letters without a name still have a number in their font.
    const letters = (first as (number | { unicode: string; originalCharCode?: number })[]).map((glyph) =>
      typeof glyph === 'number' ? '' : `${glyph.unicode}${glyph.originalCharCode ?? ''}`,
    )
    return `${act} ${letters.join('')}`
  }
  // Masks can be merged when they are drawn, so they share one key: a single wanted mask lets all
  // masks of the page through.
  if (masks.has(act)) return 'mask'
  // Their own names change from one reading to the next.
  if (act === OPS.shadingFill) return `${act} ${fnArray.slice(0, index).filter((one) => one === act).length}`
  // The first argument is left out; two pictures that agree in the other two share a key and are
  // drawn together.
  return `${act} ${String(second)} ${String(bounds)}`
}

/** The smallest box around all that is not clear. */
function drawnBox({ width, height, data }: ImageData): Box | undefined {
  // The box starts inside out, and right stays -1 unless a pixel is met that is not fully clear.
  let [left, top, right, bottom] = [width, height, -1, -1]
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // Four bytes make a pixel and the last is its alpha: at a width of 10, x 3 and y 2 lead to
      // byte (2 * 10 + 3) * 4 + 3 = 95.
      if (!data[(y * width + x) * 4 + 3]) continue
      if (x < left) left = x
      if (x > right) right = x
      if (y < top) top = y
      bottom = y
    }
  }
  return right < 0 ? undefined : { x: left, y: top, width: right - left + 1, height: bottom - top + 1 }
}

const sharpness = 2
const longestSide = 4096

/** Those instructions of a page alone, as a picture without a ground. Nothing where they draw nothing. */
export async function drawForeign(
  page: PDFPageProxy,
  pageScale: number,
  operators: Operators,
  wanted: number[],
): Promise<{ canvas: HTMLCanvasElement; box: Box } | undefined> {
  const size = page.getViewport({ scale: pageScale })
  // A page 1000 long is drawn at twice its size; one 3000 long at 4096 / 3000, about 1.37, which
  // bounds the memory of the canvas.
  const scale = Math.min(sharpness, longestSide / Math.max(size.width, size.height))
  const viewport = page.getViewport({ scale: pageScale * scale })
  const keys = new Set(wanted.map((index) => keyOf(operators, index)))
  const { canvas, context } = emptyCanvas(Math.ceil(viewport.width), Math.ceil(viewport.height))
  const operationsFilter = (index: number, drawn: Operators) => {
    const act = drawn.fnArray[index] ?? 0
    // A path that ends in endPath paints nothing but may set a clip, so it has to run even when it
    // is not wanted.
    const isClip = act === OPS.constructPath && drawn.argsArray[index]?.[0] === OPS.endPath
    return !painting.has(act) || isClip || keys.has(keyOf(drawn, index))
  }
  // On the white ground that pdf.js lays by default, drawnBox would find the whole page.
  const drawing = { canvas, viewport, background: 'rgba(0,0,0,0)', operationsFilter }
  await page.render(drawing as Parameters<PDFPageProxy['render']>[0]).promise
  const found = drawnBox(context.getImageData(0, 0, canvas.width, canvas.height))
  if (!found) return undefined
  const part = emptyCanvas(found.width, found.height)
  part.context.drawImage(canvas, -found.x, -found.y)
  // Goes back to the units of pageScale: 300 pixels at a scale of 2 become 150. The canvas itself
  // keeps its finer pixels.
  const box = { x: found.x / scale, y: found.y / scale, width: found.width / scale, height: found.height / scale }
  return { canvas: part.canvas, box }
}
