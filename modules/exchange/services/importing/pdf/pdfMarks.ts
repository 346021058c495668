import type { Matrix } from '~/shared/drawing/vectors/geometry'
import type { PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import type { PdfText } from './pdfTextState'

/** Colours along a line or out of a circle, with the way from their space to the page. */
export type PdfGradient = {
  kind: 'axial' | 'radial'
  stops: [offset: number, color: string][]
  from: number[]
  to: number[]
  radii: [number, number]
  matrix: Matrix
}
export type PdfInk = string | PdfGradient

type Common = {
  /** Its place among all that the page draws. */
  index: number
  /** What it is cut to, where that is not the page. */
  clip?: PathData
  /** The same exactly: it shows in what all of these have in common. */
  clips: PathData[]
  cover: number
  blend?: string
}

type Outline = { ink: string; width: number; dash: number[]; cap: number; join: number; cover: number }

/** Something that a page shows, in pixels of a design. */
export type PdfMark = Common &
  (
    | ({ kind: 'text' } & PdfText)
    | { kind: 'path'; path: PathData; fill?: PdfInk; line?: Outline }
    | { kind: 'picture'; matrix: Matrix; picture: string | object }
    /** What only the reader itself can draw. */
    | { kind: 'foreign'; /** Instructions without which it would look different. */ parts: number[] }
  )

/** What a page is drawn by, in order. */
export type Operators = { fnArray: number[]; argsArray: (unknown[] | null)[] }
