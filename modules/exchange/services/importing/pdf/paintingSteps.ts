/*
 * Turns the painting instructions of a PDF page into marks: paths, texts and pictures that a
 * design can hold. Each step reads the state that earlier instructions left in the reader, so the
 * steps have to run in the order of the page. What cannot be expressed that way, or is seen
 * through a mask or letters, goes to addForeign, which keeps its index. Some steps also change the
 * state, as paths may narrow the clip and texts move the place of the next one.
 */
import { OPS } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { type PathData, transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { addForeign, boundsAsPath, commonOf, cutTo, gradientOf, isVeiled, type PageReader, scaleOf } from './pageReader'
import { readPath } from './pdfPath'
import { advanceOf, type Glyph, isNameless, textOf } from './pdfTextState'

/**
 * A step may return a promise, which has to be awaited before the next one: addShading still reads
 * the reader's state after its gradient has arrived.
 */
export type Step = (reader: PageReader, given: unknown[], index: number) => void | Promise<void>

const strokes = new Set([
  OPS.stroke,
  OPS.closeStroke,
  OPS.fillStroke,
  OPS.eoFillStroke,
  OPS.closeFillStroke,
  OPS.closeEOFillStroke,
])
const evenOdd = new Set([OPS.eoFill, OPS.eoFillStroke, OPS.closeEOFillStroke])
/**
 * Acts that fill and stroke at once are in both sets, so that one path gets a fill and a line.
 */
const fills = new Set([...evenOdd, OPS.fill, OPS.fillStroke, OPS.closeFillStroke])

/**
 * One hidden layer is enough, even if the layers within it are shown.
 */
const isHidden = ({ layers }: PageReader) => layers.includes(false)

function drawPath(reader: PageReader, path: PathData, act: number, index: number): void {
  const { state, marks } = reader
  const { fill, stroke, matrix } = state
  const isFilled = fills.has(act)
  const isDrawn = strokes.has(act)
  // A path that only serves as a clip ends here without a mark.
  if ((!isFilled && !isDrawn) || path.commands.length === 0) return
  // A fill may be a gradient, but a line needs a plain colour, hence the different tests.
  const isOdd = (isFilled && fill === null) || (isDrawn && typeof stroke !== 'string')
  if (isOdd || isVeiled(reader)) return addForeign(reader, index)
  // The path has been through the matrix already, so width and dashes must follow: under a matrix
  // that doubles, a width of 2 becomes 4. A width of 0 becomes 0.5 and stays visible.
  const scale = scaleOf(matrix)
  const line = isDrawn &&
    typeof stroke === 'string' && {
      ink: stroke,
      width: Math.max(0.5, state.width * scale),
      dash: state.dash.map((length) => length * scale),
      cap: state.cap,
      join: state.join,
      cover: state.strokeCover,
    }
  // The line carries its own cover, so a path without a fill passes 1 here and not the cover of
  // the fill.
  marks.push({
    kind: 'path',
    ...commonOf(reader, index, isFilled ? state.fillCover : 1),
    path,
    ...(isFilled && fill !== null && { fill }),
    ...(line && { line }),
  })
}

const addPath: Step = (reader, [act, data], index) => {
  const { state, pendingClip } = reader
  const [numbers] = data as [ArrayLike<number> | null]
  const commands = transformPath(readPath(numbers), state.matrix)
  if (!isHidden(reader)) {
    drawPath(reader, { commands, fillRule: evenOdd.has(Number(act)) ? 'evenodd' : 'nonzero' }, Number(act), index)
  }
  // The clip comes after the drawing, as it must not cut the path that defines it. It counts in a
  // hidden layer too, because it belongs to the state, and is then cleared so that the next path
  // does not cut again.
  if (pendingClip) cutTo(reader, { commands, fillRule: pendingClip })
  reader.pendingClip = undefined
}

/** Fills all that is open, which may be letters. */
const addShading: Step = async (reader, [id], index) => {
  const { state, marks, page, base, masking } = reader
  if (isHidden(reader)) return
  const fill = await gradientOf(reader, String(id), state.matrix)
  // Letters that serve as a clip become texts coloured by the gradient. They take the index of
  // their own instruction, not that of the shading.
  if (fill && state.letters && !state.mask && !masking) {
    for (const { index: place, texts } of state.letters) {
      const common = commonOf(reader, place, state.fillCover)
      for (const text of texts) marks.push({ kind: 'text', ...common, ...text, color: fill })
    }
    return
  }
  if (!fill || isVeiled(reader)) return addForeign(reader, index)
  // The clip itself becomes the filled shape, or the whole page where there is none, so the mark
  // needs no clip of its own.
  const path = state.clip ?? boundsAsPath(page.view, base)
  marks.push({ kind: 'path', ...commonOf(reader, index, state.fillCover), clip: undefined, clips: [], path, fill })
}

const addPicture: Step = (reader, [first], index) => {
  const { state, marks } = reader
  if (isHidden(reader)) return
  if (isVeiled(reader)) return addForeign(reader, index)
  // A string names a picture that the file keeps; an inline picture comes as an object and is
  // passed on as it is.
  const picture = typeof first === 'string' ? first : Object(first)
  marks.push({ kind: 'picture', ...commonOf(reader, index, state.fillCover), matrix: state.matrix, picture })
}

/** Ways to write that also draw the edge of letters, and that let through what is drawn later. */
const outlined = new Set([1, 2, 5, 6])
const firstLettersAsClip = 4
const unseen = new Set([3, 7])

const addText: Step = (reader, [first], index) => {
  const { state, marks } = reader
  const glyphs = first as Glyph[]
  const { mode, fill, stroke, font, matrix } = state
  const isOdd = font?.isType3Font || fill === null || typeof stroke !== 'string' || glyphs.some(isNameless)
  const texts = isHidden(reader) || isOdd ? [] : textOf(state, matrix, glyphs, fill)
  if (!unseen.has(mode) && !isHidden(reader)) {
    if (isOdd || isVeiled(reader)) addForeign(reader, index)
    else {
      const outline = outlined.has(mode) && { outline: { color: stroke, width: state.width * scaleOf(matrix) } }
      for (const text of texts)
        marks.push({ kind: 'text', ...commonOf(reader, index, state.fillCover), ...text, ...outline })
    }
  }
  // A new array is made because save copies the state shallowly: a push would also change the
  // letters of saved states. Hidden or odd letters are noted with no texts, so that what follows
  // still counts as veiled.
  if (mode >= firstLettersAsClip) state.letters = [...(state.letters ?? []), { index, texts }]
  // Runs for hidden and unseen text as well, since the next text starts where this one ends.
  state.x += advanceOf(state, glyphs)
}

const addOther: Step = (reader, _, index) => {
  if (!isHidden(reader)) addForeign(reader, index)
}

/** Instructions that draw something. */
export const paintingSteps: [act: number, step: Step][] = [
  [OPS.constructPath, addPath],
  [OPS.shadingFill, addShading],
  [OPS.showText, addText],
  [OPS.paintImageXObject, addPicture],
  [OPS.paintInlineImageXObject, addPicture],
  [OPS.paintImageMaskXObject, addOther],
  [OPS.paintImageMaskXObjectGroup, addOther],
  [OPS.paintImageMaskXObjectRepeat, addOther],
  [OPS.paintImageXObjectRepeat, addOther],
  [OPS.paintInlineImageXObjectGroup, addOther],
  [OPS.paintSolidColorImageMask, addOther],
  [OPS.rawFillPath, addOther],
]
