import type { Axes } from './fontFiles'
import type { PdfColor } from './pdfColors'

export type TextLook = {
  family: string
  weight: number
  isItalic: boolean
  /** In pixels. */
  size: number
  /** What else a text says to a variable font. */
  axes?: Axes
  /** The browser draws bold letters thicker where the typeface has none. */
  isThickened?: boolean
  /** And slants those that should be italic. */
  isSlanted?: boolean
}

/** Turned around its own middle. */
export type Turn = { degrees: number; x: number; y: number }

/** What stands on paper, in pixels from its top left corner. */
export type Painted = { x: number; y: number; width: number; height: number; turn?: Turn } & (
  | {
      kind: 'text'
      text: string
      /** How wide the blank behind it is; as usual without it. */
      blank?: number
      /** Where the letters stand. */
      baseline: number
      look: TextLook
      color: PdfColor
      isUnderlined: boolean
      isStruck: boolean
      link?: string
    }
  | { kind: 'fill'; color: PdfColor; radius?: number }
  | { kind: 'line'; color: PdfColor; thickness: number; dash?: number[] }
  | { kind: 'picture'; address: string; isBehind: boolean }
  | { kind: 'path'; data: string; scale: number; color: PdfColor }
)

export type PaintedText = Extract<Painted, { kind: 'text' }>

export type PaintedPage = {
  width: number
  height: number
  /** How much smaller the sheet is than what was painted, where that had to fit. */
  scale?: number
  /** The paper with what stands in its margins. */
  ground: Painted[]
  text: Painted[]
}
