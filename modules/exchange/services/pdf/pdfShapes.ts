/*
 * Turns shapes, their fills and their lines into PDF operators that are appended to a drawing.
 * `drawShape` paints the fill first and the line over it, both from the same commands. Plain
 * colours are filled or stroked directly, while gradients first cut the open area to a path and
 * then pour shading into it. Clips, matrices and opacity last until the graphics state is popped,
 * so `setColor` and `pour` count on their caller to push before and pop after.
 */
import {
  appendBezierCurve,
  clip,
  clipEvenOdd,
  closePath,
  concatTransformationMatrix,
  endPath,
  fill,
  fillEvenOdd,
  LineCapStyle,
  LineJoinStyle,
  lineTo,
  moveTo,
  type PDFContext,
  PDFNumber,
  PDFOperator,
  PDFOperatorNames,
  type PDFRef,
  popGraphicsState,
  pushGraphicsState,
  setDashPattern,
  setFillingRgbColor,
  setGraphicsState,
  setLineCap,
  setLineJoin,
  setLineWidth,
  setStrokingRgbColor,
  stroke,
} from '@cantoo/pdf-lib'
import {
  type Gradient,
  type Ink,
  isGradientInk,
  type Line,
  type Shape,
} from '~/modules/exchange/services/drawn/surface'
import type { Matrix } from '~/shared/drawing/vectors/geometry'
import { outlineOfLine } from '~/shared/drawing/vectors/paths/combinePaths'
import { type PathData, toCurves } from '~/shared/drawing/vectors/paths/pathCommands'
import { createPdfDrawing, type PdfDrawing } from './pdfDrawing'
import { shadingOf } from './pdfInks'

const caps = { butt: LineCapStyle.Butt, round: LineCapStyle.Round, square: LineCapStyle.Projecting }
const joins = { miter: LineJoinStyle.Miter, round: LineJoinStyle.Round, bevel: LineJoinStyle.Bevel }

export const turned = ({ a, b, c, d, e, f }: Matrix) => concatTransformationMatrix(a, b, c, d, e, f)

const traced = ({ commands }: PathData): PDFOperator[] =>
  toCurves(commands).map((command) => {
    if (command.type === 'Z') return closePath()
    if (command.type === 'C')
      return appendBezierCurve(command.x1, command.y1, command.x2, command.y2, command.x, command.y)
    return command.type === 'M' ? moveTo(command.x, command.y) : lineTo(command.x, command.y)
  })

/**
 * A clip takes effect only with the operator that ends its path, so `endPath` has to follow; it
 * paints nothing itself. A clip can only shrink, so callers wrap this in a pushed state to get the
 * full area back.
 */
export const cutTo = (path: PathData): PDFOperator[] => [
  ...traced(path),
  path.fillRule === 'evenodd' ? clipEvenOdd() : clip(),
  endPath(),
]

/** How far pointed corners reach, in widths of their line: files would draw longer ones than browsers. */
export const setMiterLimit = (limit = 4): PDFOperator =>
  PDFOperator.of(PDFOperatorNames.SetLineMiterLimit, [PDFNumber.of(limit)])

/** Draws areas and lines in the colours and gradients of a file. */
export function createShapePainter(context: PDFContext) {
  const states = new Map<string, PDFRef>()

  // Equal entries share one registered state, so many words or shapes of the same opacity add a
  // single object. The key is the JSON text, which means that the same entries in another order
  // count as different.
  function stateOf(entries: Record<string, number | string | boolean>): PDFRef {
    const key = JSON.stringify(entries)
    const ref = states.get(key) ?? context.register(context.obj({ Type: 'ExtGState', ...entries }))
    states.set(key, ref)
    return ref
  }

  /** Fills all that is open with a gradient, which may let through what lies below. */
  function pour(drawing: PdfDrawing, gradient: Gradient): void {
    const { matrix, stops } = gradient
    // PDF shading has no opacity of its own, so a second drawing holds the cover as grey and
    // serves as a luminosity mask: a cover of 0.5 becomes mid grey and lets half through. The mask
    // is set before the gradient's matrix is applied to the drawing, which is why it has to carry
    // that matrix itself.
    if (stops.some(({ cover }) => cover < 1)) {
      const mask = createPdfDrawing(context)
      mask.add(turned(matrix), shade(mask, shadingOf(context, gradient, true)))
      const soft = context.obj({ Type: 'Mask', S: 'Luminosity', G: mask.asPart('DeviceGray') })
      const state = context.register(context.obj({ Type: 'ExtGState', SMask: soft }))
      drawing.add(setGraphicsState(drawing.nameOf('ExtGState', state)))
    }
    drawing.add(turned(matrix), shade(drawing, shadingOf(context, gradient)))
  }
  const shade = (drawing: PdfDrawing, shading: PDFRef) =>
    PDFOperator.of(PDFOperatorNames.ShadingFill, [drawing.nameOf('Shading', shading)])

  function setColor(drawing: PdfDrawing, ink: Ink, isLine: boolean): void {
    // A gradient is reduced to its first stop here, or to black without stops. Dashed lines with a
    // gradient end up this way, because `drawLine` makes an area only of undashed ones.
    const { color, cover } = isGradientInk(ink) ? (ink.stops[0] ?? { color: { r: 0, g: 0, b: 0 }, cover: 1 }) : ink
    drawing.add((isLine ? setStrokingRgbColor : setFillingRgbColor)(color.r, color.g, color.b))
    // Full cover writes nothing and relies on the state being opaque already; an earlier opacity
    // in the same pushed state would stay in force.
    if (cover < 1)
      drawing.add(setGraphicsState(drawing.nameOf('ExtGState', stateOf({ [isLine ? 'CA' : 'ca']: cover }))))
  }

  function drawLine(drawing: PdfDrawing, path: PathData, line: Line): void {
    drawing.add(pushGraphicsState())
    // Files draw lines in one colour: one of several is the area that it covers.
    if (isGradientInk(line.ink) && !line.dash) {
      drawing.add(...cutTo(outlineOfLine(path, line)))
      pour(drawing, line.ink)
      return drawing.add(popGraphicsState())
    }
    setColor(drawing, line.ink, true)
    drawing.add(
      setLineWidth(line.width),
      setLineCap(caps[line.cap ?? 'butt']),
      setLineJoin(joins[line.join ?? 'miter']),
      setMiterLimit(line.miter),
    )
    if (line.dash) drawing.add(setDashPattern(line.dash, line.dashOffset ?? 0))
    drawing.add(...traced(path), stroke(), popGraphicsState())
  }

  function drawShape(drawing: PdfDrawing, shape: Shape): void {
    // Leaves before anything is pushed, so pushes and pops stay balanced.
    if (shape.commands.length === 0) return
    drawing.add(pushGraphicsState())
    if (shape.matrix) drawing.add(turned(shape.matrix))
    if (shape.fill) {
      // A state of its own keeps the fill's clip, gradient matrix and opacity from reaching the
      // line drawn after it.
      drawing.add(pushGraphicsState())
      if (isGradientInk(shape.fill)) {
        drawing.add(...cutTo(shape))
        pour(drawing, shape.fill)
      } else {
        setColor(drawing, shape.fill, false)
        drawing.add(...traced(shape), shape.fillRule === 'evenodd' ? fillEvenOdd() : fill())
      }
      drawing.add(popGraphicsState())
    }
    if (shape.line) drawLine(drawing, shape, shape.line)
    drawing.add(popGraphicsState())
  }

  return { drawShape, setColor, pour, stateOf }
}

export type ShapePainter = ReturnType<typeof createShapePainter>
