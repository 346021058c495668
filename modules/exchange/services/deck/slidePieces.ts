import type { Around, Ink, Shape, Word } from '~/modules/exchange/services/drawn/surface'
import { uprightBox } from '~/modules/exchange/services/drawn/inks'
import {
  applyMatrix,
  type Box,
  identity,
  type Matrix,
  multiply,
  overlaps,
  unionOf,
} from '~/shared/drawing/vectors/geometry'
import { transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { drawnBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import type { TextLook } from '~/modules/exchange/services/pdf/painted'
import type { Paragraph } from './readParagraphs'
import type { TableRow } from './readTable'

/** Words that stand beside each other, where their feet begin, in pixels of the slide. */
export type TextLine = {
  text: string
  look: TextLook
  ink: Ink
  x: number
  y: number
  width: number
  /** Radians. */
  angle: number
  spacing: number
}

/** What was drawn on a slide, with all groups around it, the outermost first. */
export type Piece = { around: Around[]; /** Of the design, which it belongs to. */ element?: string; link?: string } & (
  | { kind: 'shape'; shape: Shape }
  | { kind: 'picture'; file: Blob; box: Box; matrix?: Matrix }
  | { kind: 'text'; paragraphs: Paragraph[]; box: Box }
  | { kind: 'table'; rows: TableRow[]; widths: number[]; box: Box }
  | ({ kind: 'line' } & TextLine)
)

export type Drawing = Extract<Piece, { kind: 'shape' | 'picture' }>

export const isDrawing = (piece: Piece | undefined): piece is Drawing =>
  piece?.kind === 'shape' || piece?.kind === 'picture'

export const matrixOf = ({ around }: Pick<Piece, 'around'>, own: Matrix = identity): Matrix =>
  multiply(
    around.reduce((all, { matrix = identity }) => multiply(all, matrix), identity),
    own,
  )

export const opacityOf = ({ around }: Pick<Piece, 'around'>): number =>
  around.reduce((all, { opacity = 1 }) => all * opacity, 1)

/** A word on the slide, whatever turns and stretches it. */
export function lineOf({ around }: Pick<Piece, 'around'>, word: Word): TextLine {
  const matrix = matrixOf({ around }, word.matrix)
  const scale = Math.hypot(matrix.a, matrix.b)
  const { text, look, ink, spacing = 0, width } = word
  return {
    text,
    look: { ...look, size: look.size * scale },
    ink,
    ...applyMatrix(matrix, { x: word.x, y: word.baseline }),
    width: width * scale,
    angle: Math.atan2(matrix.b, matrix.a),
    spacing: spacing * scale,
  }
}

/** Around words that stand upright, which most do. */
export const boxOfLine = ({ x, y, width, look }: TextLine): Box => ({
  x,
  y: y - look.size,
  width,
  height: look.size * 1.3,
})

/** Whether one line goes on with the words of the other. */
export function goesOn(line: TextLine, next: TextLine): boolean {
  const [along, across] = [Math.cos(line.angle), Math.sin(line.angle)]
  const [x, y] = [next.x - line.x, next.y - line.y]
  const isSame = ['family', 'weight', 'isItalic', 'size'].every(
    (name) => line.look[name as 'family'] === next.look[name as 'family'],
  )
  const gap = x * along + y * across - line.width
  return (
    isSame && line.angle === next.angle && Math.abs(y * along - x * across) < 1 && Math.abs(gap) < line.look.size / 3
  )
}

/** Where it lies on the slide, without what is cut off. */
export function boundsOf(piece: Drawing): Box | undefined {
  let box: Box | undefined
  if (piece.kind === 'picture') box = uprightBox(matrixOf(piece, piece.matrix), piece.box)
  else {
    const { commands, matrix, line } = piece.shape
    const drawn = drawnBounds(transformPath(commands, matrixOf(piece, matrix)))
    const reach = line?.width ?? 0
    box = drawn && {
      x: drawn.x - reach,
      y: drawn.y - reach,
      width: drawn.width + 2 * reach,
      height: drawn.height + 2 * reach,
    }
  }
  for (const clip of clipsOf(piece)) box = box && common(box, clip)
  return box
}

export function common(one: Box, other: Box): Box | undefined {
  const [x, y] = [Math.max(one.x, other.x), Math.max(one.y, other.y)]
  const width = Math.min(one.x + one.width, other.x + other.width) - x
  const height = Math.min(one.y + one.height, other.y + other.height) - y
  return width > 0 && height > 0 ? { x, y, width, height } : undefined
}

/** Around each of the outlines through which it is seen. */
function clipsOf({ around }: Piece): Box[] {
  let matrix = identity
  return around.flatMap(({ matrix: own = identity, clips = [] }) => {
    matrix = multiply(matrix, own)
    return clips.flatMap(({ commands }) => drawnBounds(transformPath(commands, matrix)) ?? [])
  })
}

const isWithin = (inner: Box, { x, y, width, height }: Box) =>
  inner.x >= x - 0.5 &&
  inner.y >= y - 0.5 &&
  inner.x + inner.width <= x + width + 0.5 &&
  inner.y + inner.height <= y + height + 0.5

export const isMixed = ({ around }: Piece): boolean => around.some(({ blend = 'normal' }) => blend !== 'normal')

/** Whether a shape or a picture is seen whole and by itself: then a presentation can have it. */
export function isWhole(piece: Drawing, slide: Box): boolean {
  if (isMixed(piece)) return false
  const bare = boundsOf({ ...piece, around: piece.around.map(({ matrix }) => ({ matrix })) })
  if (!bare || !overlaps(bare, slide)) return false
  const isRound = piece.around.some(({ clips = [] }) => clips.some(({ commands }) => commands.length > 5))
  // What reaches beyond the slide is not seen in a presentation either.
  return !isRound && clipsOf(piece).every((clip) => isWithin(bare, clip) || isWithin(slide, clip))
}

export const boundsOfAll = (pieces: Drawing[]): Box | undefined =>
  unionOf(pieces.flatMap((piece) => boundsOf(piece) ?? []))
