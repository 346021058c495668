import type { TextLook } from '~/modules/exchange/services/pdf/painted'
import type { PdfColor } from '~/modules/exchange/services/pdf/pdfColors'
import type { Box, Matrix } from '~/shared/drawing/vectors/geometry'
import type { PathCommand, PathData } from '~/shared/drawing/vectors/paths/pathCommands'

/** A colour, and how much of it covers what lies below. */
export type Plain = { color: PdfColor; cover: number }
export type Stop = Plain & { offset: number }

/** Colours along a line, or from the inner circle to the outer one. */
export type Gradient = { stops: Stop[]; matrix: Matrix } & (
  | { kind: 'linear'; points: [x1: number, y1: number, x2: number, y2: number] }
  | { kind: 'radial'; points: [fx: number, fy: number, fr: number, cx: number, cy: number, r: number] }
)

export type Ink = Plain | Gradient

export type Line = {
  ink: Ink
  width: number
  cap?: 'butt' | 'round' | 'square'
  join?: 'miter' | 'round' | 'bevel'
  miter?: number
  dash?: number[]
  dashOffset?: number
}

export type Shape = PathData & { /** From its own space to that around it. */ matrix?: Matrix; fill?: Ink; line?: Line }

/** A word on its line, or a sign that stands by itself. */
export type Word = {
  text: string
  x: number
  baseline: number
  /** As wide as it is on the screen; 0 where it takes the room that it needs. */
  width: number
  /** How much of that the blank behind it takes; as much as usual without it. */
  blank?: number
  look: TextLook
  ink: Ink
  /** Between its letters, in pixels. */
  spacing?: number
  outline?: { ink: Ink; width: number }
  /** For words within a picture: they can be chosen and found. */
  isUnseen?: boolean
  matrix?: Matrix
}

export type Around = {
  matrix?: Matrix
  /** Only what lies within all of them is seen. */
  clips?: PathData[]
  /** 0 to 1. */
  opacity?: number
  /** As styles name it. */
  blend?: string
  /** The element of a design that all of it belongs to. */
  element?: string
}

/** What a page is drawn on: a file of some kind. It counts in pixels from the top left corner. */
export type Surface = {
  /** Draws several things as one. */
  group: (around: Around, draw: () => Promise<void>) => Promise<void>
  shape: (shape: Shape) => void
  picture: (picture: Blob, box: Box, matrix?: Matrix) => Promise<void>
  word: (word: Word) => Promise<void>
  /** A file that draws by itself: its letters can be told all that variable fonts know, and drawings stay drawings. */
  isFile?: boolean
  link: (address: string, box: Box) => void
  /** Takes a text as a whole, laid out as it is; without it words come one by one. */
  text?: (element: HTMLElement, box: Box) => void
  /** The same for a table; false for one that has to be drawn. */
  table?: (element: HTMLTableElement, box: Box) => boolean
}

export const isGradientInk = (ink: Ink): ink is Gradient => 'stops' in ink

export const boxPath = ({ x, y, width, height }: Box): PathCommand[] => [
  { type: 'M', x, y },
  { type: 'L', x: x + width, y },
  { type: 'L', x: x + width, y: y + height },
  { type: 'L', x, y: y + height },
  { type: 'Z' },
]
