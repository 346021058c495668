/*
 * Walks the operator list of a PDF page once, in order, and gathers marks from it without drawing.
 * A table leads from an operator code to a step, which changes the state in the reader or, for
 * painting, works through paintingSteps; codes that have no step are passed over. Later steps
 * build on the state that earlier ones left, so one that returns a promise is awaited before the
 * next operator is read.
 */
import type { PDFPageProxy } from 'pdfjs-dist'
import { OPS } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { identity, multiply } from '~/shared/drawing/vectors/geometry'
import { asMatrix, cutToBounds, objectOf, openReader, type PageReader, patternOf, restore, save } from './pageReader'
import { paintingSteps, type Step } from './paintingSteps'
import type { Operators, PdfMark } from './pdfMarks'
import type { PdfFont } from './pdfTextState'

/**
 * Takes the entries of a graphics state by their keys; other keys leave the state as it is. A mask
 * is only switched on here: its parts come from latestMask, so the group that draws it has to end
 * before this runs.
 */
function setLook({ state, latestMask }: PageReader, entries: [string, unknown][]): void {
  for (const [key, value] of entries) {
    if (key === 'ca') state.fillCover = Number(value)
    else if (key === 'CA') state.strokeCover = Number(value)
    else if (key === 'BM') state.blend = value === 'source-over' ? undefined : String(value)
    else if (key === 'SMask') state.mask = value ? latestMask : undefined
    else if (key === 'LW') state.width = Number(value)
    else if (key === 'LC') state.cap = Number(value)
    else if (key === 'LJ') state.join = Number(value)
    else if (key === 'D' && Array.isArray(value)) state.dash = Array.from(value[0])
  }
}

/**
 * The matrix goes in before the cut, because the bounds of a form are given in its own
 * coordinates. Its end is a plain restore, which undoes both.
 */
const beginForm: Step = (reader, [matrix, bounds]) => {
  save(reader)
  if (matrix) reader.state.matrix = multiply(reader.state.matrix, asMatrix(matrix as number[]))
  cutToBounds(reader, bounds as number[] | null)
}

const beginGroup: Step = (reader, [first]) => {
  const { bbox, matrix, smask } = first as { bbox?: number[]; matrix?: number[]; smask?: unknown }
  // The depth is noted before save, so that it matches again once endGroup has restored. A mask
  // group within another one leaves the outer record in place.
  if (smask) reader.masking ??= { depth: reader.kept.length, parts: [] }
  save(reader)
  const { state } = reader
  cutToBounds(reader, bbox, matrix ? multiply(state.matrix, asMatrix(matrix)) : state.matrix)
  // The opacity set for fills counts for the group as a whole, so it moves into cover, and the
  // contents start again at 1. With a cover of 0.5 and a fillCover of 0.5, the group goes on with
  // a cover of 0.25.
  Object.assign(state, { cover: state.cover * state.fillCover, fillCover: 1, strokeCover: 1 })
}

const endGroup: Step = (reader) => {
  restore(reader)
  // Groups nested in a mask end at a greater depth and return here, and so do groups outside of
  // one, where the depth is undefined. Only the end of the group that began the mask hands over
  // its parts.
  if (reader.masking?.depth !== reader.kept.length) return
  reader.latestMask = reader.masking.parts
  reader.masking = undefined
}

const beginNote: Step = (reader, given) => {
  const [, bounds, transform, matrix] = given as [string, number[] | null, number[], number[]]
  const { base } = reader
  save(reader)
  // A note is placed from the base of the page, whatever matrix or clip the content before it left
  // behind. Its bounds are cut while the base still holds; its own two matrices follow after that.
  Object.assign(reader.state, { matrix: base, clip: undefined, clips: [] })
  cutToBounds(reader, bounds)
  reader.state.matrix = multiply(multiply(base, asMatrix(transform)), asMatrix(matrix))
}

/**
 * Moves count from the start of the line, not from where the last letters ended, so the start and
 * the current place are both set to the same sum.
 */
const moveText =
  (isLeading: boolean): Step =>
  ({ state }, [x, y]) => {
    // Leading is kept with the sign of the move: setLeading stores 12 as -12, and a move by -12
    // stores -12 as well, so nextLine can add it unchanged.
    if (isLeading) state.leading = Number(y)
    state.x = state.lineX += Number(x)
    state.y = state.lineY += Number(y)
  }

const beginLine = { x: 0, y: 0, lineX: 0, lineY: 0 }

/**
 * Marked content pushes an entry even where it is no layer, so that each end pops the entry of its
 * own beginning.
 */
const steps = new Map<number, Step>([
  ...paintingSteps,
  [OPS.save, save],
  [OPS.restore, restore],
  [OPS.paintFormXObjectBegin, beginForm],
  [OPS.paintFormXObjectEnd, restore],
  [OPS.beginGroup, beginGroup],
  [OPS.endGroup, endGroup],
  [OPS.beginAnnotation, beginNote],
  [OPS.endAnnotation, restore],
  [OPS.transform, ({ state }, given) => void (state.matrix = multiply(state.matrix, asMatrix(given as number[])))],
  [OPS.clip, (reader) => void (reader.pendingClip = 'nonzero')],
  [OPS.eoClip, (reader) => void (reader.pendingClip = 'evenodd')],
  [OPS.beginMarkedContent, ({ layers }) => void layers.push(true)],
  [
    OPS.beginMarkedContentProps,
    ({ layers, isShown }, [tag, layer]) => void layers.push(tag !== 'OC' || isShown(layer)),
  ],
  [OPS.endMarkedContent, ({ layers }) => void layers.pop()],

  [OPS.setGState, (reader, [entries]) => setLook(reader, entries as [string, unknown][])],
  [OPS.setLineWidth, ({ state }, [width]) => void (state.width = Number(width))],
  [OPS.setLineCap, ({ state }, [cap]) => void (state.cap = Number(cap))],
  [OPS.setLineJoin, ({ state }, [join]) => void (state.join = Number(join))],
  [OPS.setDash, ({ state }, [dash]) => void (state.dash = Array.from(dash as number[]))],
  [OPS.setFillRGBColor, ({ state }, [color]) => void (state.fill = String(color))],
  [OPS.setStrokeRGBColor, ({ state }, [color]) => void (state.stroke = String(color))],
  [OPS.setFillTransparent, ({ state }) => void (state.fill = 'transparent')],
  [OPS.setStrokeTransparent, ({ state }) => void (state.stroke = 'transparent')],
  [OPS.setFillColorN, async (reader, given) => void (reader.state.fill = await patternOf(reader, given))],
  [OPS.setStrokeColorN, async (reader, given) => void (reader.state.stroke = await patternOf(reader, given))],

  [OPS.beginText, ({ state }) => void Object.assign(state, beginLine, { textMatrix: identity })],
  [OPS.setCharSpacing, ({ state }, [spacing]) => void (state.letterSpacing = Number(spacing))],
  [OPS.setWordSpacing, ({ state }, [spacing]) => void (state.wordSpacing = Number(spacing))],
  [OPS.setHScale, ({ state }, [percent]) => void (state.stretch = Number(percent) / 100)],
  [OPS.setLeading, ({ state }, [leading]) => void (state.leading = -Number(leading))],
  [OPS.setTextRise, ({ state }, [rise]) => void (state.rise = Number(rise))],
  [OPS.setTextRenderingMode, ({ state }, [mode]) => void (state.mode = Number(mode))],
  [OPS.moveText, moveText(false)],
  [OPS.setLeadingMoveText, moveText(true)],
  [OPS.nextLine, (reader, _, index) => moveText(false)(reader, [0, reader.state.leading], index)],
  [
    OPS.setTextMatrix,
    ({ state }, given) => {
      // The six numbers come either as separate arguments or together as one list.
      const values = (given.length > 1 ? given : given[0]) as number[]
      Object.assign(state, beginLine, { textMatrix: asMatrix(Array.from(values)) })
    },
  ],
  [
    OPS.setFont,
    async ({ state, page }, [id, size]) => {
      // Text that follows needs this font, so the step is async and the loop waits for it.
      state.font = (await objectOf(page, String(id))) as PdfFont
      state.size = Number(size)
    },
  ],
])

type Reading = {
  page: PDFPageProxy
  scale: number
  isShown: (layer: unknown) => boolean
  operators: Operators
  breathe: () => Promise<void>
}

/** Everything that a page draws, the lowest first. It is read, not run: nothing of it acts. */
export async function readMarks({ page, scale, isShown, operators, breathe }: Reading): Promise<PdfMark[]> {
  const reader = openReader(page, scale, isShown)
  for (const [index, act] of operators.fnArray.entries()) {
    // Only some steps have to wait, and there may be a million.
    const step = steps.get(act)?.(reader, operators.argsArray[index] ?? [], index)
    if (step) await step
    // Operators 0, 64, 128 and so on give the caller a pause; if breathe rejects, the reading ends
    // with that error.
    if (index % 64 === 0) await breathe()
  }
  return reader.marks
}
