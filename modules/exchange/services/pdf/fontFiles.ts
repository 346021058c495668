import fontkit from '@cantoo/fontkit'
import { withWords } from '~/packages/core/pdf/pdfFontkit'
import type { SetLetters } from '~/packages/core/pdf/placeLetters'

type Point = { x: number; y: number; onCurve: boolean }
type Outline = { translate: (x: number, y: number) => Outline; toSVG: () => string }
type Glyph = {
  path: Outline
  advanceWidth: number
  _getContours: () => Point[][]
  _getMetrics: () => { leftBearing: number }
}
type Subset = {
  font: Font
  glyphEncoder?: unknown
  glyf: Uint8Array[]
  loca: { offsets: number[] }
  hmtx: { metrics: { advance: number; bearing: number }[] }
  offset: number
  _addGlyph: (this: Subset, id: number) => number
}
/** What a variable font can be told, by its tag: how bold its letters are, for which size they are drawn, and so on. */
export type Axes = { [tag: string]: number }
type AxisEnds = { [tag: string]: { min: number; max: number } }

type Conditions = { featureVariations?: { featureVariationRecords: { conditionSet: unknown }[] } | null }
type Font = {
  variationAxes?: AxisEnds
  getVariation: (axes: Axes) => Font
  GSUB?: Conditions
  GPOS?: Conditions
  getGlyph: (id: number) => Glyph
  createSubset: () => Subset
  unitsPerEm: number
  layout: (text: string) => { glyphs: Glyph[]; positions: { xAdvance: number; xOffset: number; yOffset: number }[] }
}

/** A letter as the files of fonts have it, drawn anew from its outline. */
function writeOutline(contours: Point[][]): Uint8Array {
  const points = contours.flat()
  if (points.length === 0) return new Uint8Array()
  const sides = [points.map(({ x }) => Math.round(x)), points.map(({ y }) => Math.round(y))]
  const size = 12 + contours.length * 2 + points.length * 5
  const bytes = new Uint8Array(Math.ceil(size / 4) * 4)
  const view = new DataView(bytes.buffer)
  let at = 0
  const put = (value: number) => {
    view.setInt16(at, value)
    at += 2
  }
  put(contours.length)
  for (const pick of [Math.min, Math.max]) for (const side of sides) put(side.reduce((one, other) => pick(one, other)))
  let last = -1
  for (const contour of contours) put((last += contour.length))
  put(0)
  for (const { onCurve } of points) bytes[at++] = onCurve ? 1 : 0
  for (const side of sides) {
    let before = 0
    for (const value of side) {
      put(value - before)
      before = value
    }
  }
  return bytes
}

/** A letter that can't be read leaves its place empty, and the file whole. */
function outlineOf(glyph: Glyph): Uint8Array {
  try {
    return writeOutline(glyph._getContours())
  } catch (error) {
    console.warn('[pdf]', error)
    return new Uint8Array()
  }
}

/** The axes of a variable font; none of any other. */
export const axesOf = (file: Uint8Array): AxisEnds => (fontkit.create(file) as unknown as Font).variationAxes ?? {}

/** How each variable font is wanted. */
const wanted = new WeakMap<Uint8Array, Axes>()

export function withAxes(file: Uint8Array, axes: Axes): Uint8Array {
  wanted.set(file, axes)
  return file
}

/** Other forms of letters that hold without a condition have none in the file, which the library takes for an error. */
function withConditions(font: Font): Font {
  for (const table of [font.GSUB, font.GPOS])
    for (const record of table?.featureVariations?.featureVariationRecords ?? [])
      record.conditionSet ??= { conditionTable: [] }
  return font
}

const opened = new WeakMap<Uint8Array, Font>()

/** Letters as their typeface sets them: pairs such as "AV" nearer to each other, accents and vowel signs at their place. */
export function setText(file: Uint8Array, text: string): (SetLetters & { unitsPerEm: number }) | undefined {
  const font = opened.get(file)
  return font && { ...font.layout(text), unitsPerEm: font.unitsPerEm }
}

/** The outlines of letters as they stand beside each other, in units of which `units` make up their size. */
export function drawnText(file: Uint8Array, text: string): { path: string; width: number; units: number } | undefined {
  const font = opened.get(file)
  if (!font) return undefined
  const { glyphs, positions } = font.layout(text)
  let width = 0
  const paths = glyphs.map(({ path, advanceWidth }, at) => {
    const { xAdvance = advanceWidth, xOffset = 0, yOffset = 0 } = positions[at] ?? {}
    const placed = path.translate(width + xOffset, yOffset).toSVG()
    width += xAdvance
    return placed
  })
  return { path: paths.join(''), width, units: font.unitsPerEm }
}

/**
 * Reads fonts for files. The web fonts that the screen uses are packed, and some hold all weights and sizes in one: cut down
 * as they are they would lose their letters, so these are drawn anew.
 */
export const webFontkit = {
  create(file: Uint8Array) {
    let font = fontkit.create(file) as unknown as Font
    // Unpacks the letters, which a single form of them needs.
    font.getGlyph(0)
    const axes = wanted.get(file) ?? {}
    if (Object.keys(axes).length > 0) font = withConditions(font.getVariation(axes))
    const cut = font.createSubset.bind(font)
    font.createSubset = () => {
      const subset = cut()
      if (!subset.glyphEncoder) return subset
      subset._addGlyph = function addGlyph(id) {
        const glyph = this.font.getGlyph(id)
        const outline = outlineOf(glyph)
        this.glyf.push(outline)
        this.loca.offsets.push(this.offset)
        this.hmtx.metrics.push({ advance: glyph.advanceWidth, bearing: glyph._getMetrics().leftBearing })
        this.offset += outline.length
        return this.glyf.length - 1
      }
      return subset
    }
    opened.set(file, withWords(font))
    return font
  },
}
