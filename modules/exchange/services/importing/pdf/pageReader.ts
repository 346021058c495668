import type { PDFPageProxy } from 'pdfjs-dist'
import { type Box, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { type PathData, transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { boxAsPath, cutTogether, narrowed } from './pdfClips'
import type { PdfGradient, PdfInk, PdfMark } from './pdfMarks'
import { type PdfText, startText, type TextState } from './pdfTextState'

/** How the next thing would be drawn. Null is a colour that only the reader knows. */
type State = TextState & {
  matrix: Matrix
  clip?: PathData
  clips: PathData[]
  fill: PdfInk | null
  stroke: PdfInk | null
  fillCover: number
  strokeCover: number
  /** Of all groups around. */
  cover: number
  blend?: string
  /** What draws the mask through which all else is seen. */
  mask?: number[]
  /** Letters through which all else is seen. */
  letters?: { index: number; texts: PdfText[] }[]
  width: number
  dash: number[]
  cap: number
  join: number
}

/** A page that is being read. */
export type PageReader = {
  page: PDFPageProxy
  /** From the file to the design. */
  base: Matrix
  isShown: (layer: unknown) => boolean
  state: State
  kept: State[]
  marks: PdfMark[]
  /** Whether each of the layers around is seen. */
  layers: boolean[]
  pendingClip?: PathData['fillRule']
  /** A mask that is being drawn, and the latest one that was. */
  masking?: { depth: number; parts: number[] }
  latestMask: number[]
}

export const asMatrix = ([a = 1, b = 0, c = 0, d = 1, e = 0, f = 0]: number[]): Matrix => ({ a, b, c, d, e, f })
export const scaleOf = ({ a, b, c, d }: Matrix) => Math.sqrt(Math.abs(a * d - b * c))

export function openReader(page: PDFPageProxy, scale: number, isShown: PageReader['isShown']): PageReader {
  const base = asMatrix(page.getViewport({ scale }).transform)
  const look = { fill: '#000000', stroke: '#000000', fillCover: 1, strokeCover: 1, cover: 1, width: 1, cap: 0, join: 0 }
  const state = { ...startText, ...look, matrix: base, dash: [], clips: [] }
  return { page, base, isShown, state, kept: [], marks: [], layers: [], latestMask: [] }
}

export const save = (reader: PageReader) => void reader.kept.push({ ...reader.state })
export const restore = (reader: PageReader) => {
  reader.state = reader.kept.pop() ?? reader.state
}

export const commonOf = ({ state: { clip, clips, cover, blend } }: PageReader, index: number, own = 1) => ({
  index,
  clip,
  clips,
  cover: own * cover,
  blend,
})

/** Whether something lies in the way between what is drawn and what is seen. */
export const isVeiled = ({ state, masking }: PageReader) => !!state.mask || !!state.letters || !!masking

export function addForeign(reader: PageReader, index: number): void {
  const { state, masking, marks } = reader
  const parts = [...(state.mask ?? []), ...(state.letters ?? []).map((one) => one.index)]
  if (masking) masking.parts.push(index)
  else marks.push({ kind: 'foreign', ...commonOf(reader, index), parts })
}

const boxFrom = ([x0 = 0, y0 = 0, x1 = 0, y1 = 0]: number[]): Box => ({
  x: Math.min(x0, x1),
  y: Math.min(y0, y1),
  width: Math.abs(x1 - x0),
  height: Math.abs(y1 - y0),
})

export const boundsAsPath = (bounds: number[], matrix: Matrix): PathData => ({
  commands: transformPath(boxAsPath(boxFrom(bounds)).commands, matrix),
  fillRule: 'nonzero',
})

/** From now on only what lies in there is seen, too. */
export function cutTo({ state }: PageReader, next: PathData): void {
  state.clip = cutTogether(state.clip, next)
  state.clips = narrowed(state.clips, next)
}

export function cutToBounds(
  reader: PageReader,
  bounds: number[] | null | undefined,
  matrix = reader.state.matrix,
): void {
  if (bounds) cutTo(reader, boundsAsPath(Array.from(bounds), matrix))
}

/** What the file keeps under a name: for all of its pages, or for one. */
export const objectOf = (page: PDFPageProxy, id: string): Promise<unknown> =>
  new Promise((resolve) => (id.startsWith('g_') ? page.commonObjs : page.objs).get(id, resolve))

export async function gradientOf({ page }: PageReader, id: string, matrix: Matrix): Promise<PdfGradient | null> {
  const found = await objectOf(page, id)
  if (!Array.isArray(found) || found[0] !== 'RadialAxial') return null
  const [, kind, , stops, from, to, first, last] = found
  return { kind, stops, from, to, radii: [first ?? 0, last ?? 0], matrix }
}

export async function patternOf(reader: PageReader, [kind, id, matrix]: unknown[]): Promise<PdfGradient | null> {
  if (kind !== 'Shading' || typeof id !== 'string') return null
  const own = Array.isArray(matrix) ? asMatrix(matrix) : identity
  return gradientOf(reader, id, multiply(reader.base, own))
}
