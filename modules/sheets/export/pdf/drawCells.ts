/*
 * Turns the cells of a sheet into fills, lines and texts on paper, in millimetres. One generator
 * works out the box and format of the cells in a row, and both painting passes draw from it, so
 * lines, fills and edges agree on their places. The caller runs the quiet lines first and the rows
 * after them, as fills and long texts have to cover those lines. The texts come from the stage,
 * which lays them out in pixels of the grid, and are scaled here to the strip.
 */
import { usedRange } from '~/modules/sheets/book/choose'
import { withRules } from '~/modules/sheets/grid/cellFormat'
import type { Shown } from '~/modules/sheets/grid/cellLook'
import { boxOf, geometryOf, type Geometry } from '~/modules/sheets/grid/geometry'
import { isWithin, MAX_COLS, type RangeBounds } from '~/modules/sheets/model/address'
import { mergesOf, type OpenSheet, rulesOf } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import type { CellStage } from './cellStage'
import type { Paper } from './paper'
import type { Strip } from './paperTable'
import { PDF_SIDE_MARGIN, PX_TO_MM } from './placeCharts'

/** At one height or one distance from the side. */
type Line = { at: number; from: number; to: number }
export type Painting = { book: Shown; sheet: OpenSheet; geometry: Geometry }
/**
 * In millimetres, with left counted from the side where reading begins; the paper mirrors it
 * later.
 */
type Box = { left: number; top: number; width: number; height: number }

const sides = ['borderTop', 'borderBottom', 'borderLeft', 'borderRight'] as const

/** As thick as the lines between cells, in millimetres. */
const hair = 0.1

/**
 * Lengths of stroke and gap in millimetres; a style without them is drawn solid.
 */
const dashes = { thin: undefined, thick: undefined, dashed: [0.8, 0.5], double: undefined }

/**
 * Draws the sides that are set in the format, all in one colour and style. The box must have some
 * height, or its upright sides would be taken for level ones below.
 */
function drawEdges(paper: Paper, format: CellFormat, { left, top, width, height }: Box): void {
  const ends = {
    borderTop: [left, top, left + width, top],
    borderBottom: [left, top + height, left + width, top + height],
    borderLeft: [left, top, left, top + height],
    borderRight: [left + width, top, left + width, top + height],
  } as const
  const { borderColor: color = '#141414', borderStyle = 'thin' } = format
  const look = { color, thickness: borderStyle === 'thick' ? 0.5 : 0.2, dash: dashes[borderStyle] }
  for (const side of sides) {
    if (!format[side]) continue
    const [x, y, toX, toY] = ends[side]
    paper.line(x, y, toX, toY, look)
    // The second line of two lies within the cell.
    const inset = side === 'borderTop' || side === 'borderLeft' ? 0.5 : -0.5
    // A level line moves down or up, an upright one sideways: a double bottom edge at 40 gets its
    // second line at 39.5.
    const [right, down] = y === toY ? [0, inset] : [inset, 0]
    if (borderStyle === 'double') paper.line(x + right, y + down, toX + right, toY + down, look)
  }
}

/** Draws the cells of a sheet one after the other. */
export function createCellPainter(paper: Paper, stage: CellStage, { book, sheet, geometry }: Painting) {
  const [merges, rules] = [mergesOf(sheet), rulesOf(sheet)]
  // A long text in the last column goes on beside the table.
  const cols = Math.min(MAX_COLS, geometry.cols.count + 26)
  const beyond = geometryOf(sheet, { rows: geometry.rows.count, cols })
  const hasLines = sheet.settings.get('hidesGridlines') !== true
  // Around charts beside the table the paper stays empty.
  const { maxRow, maxCol } = usedRange(sheet)
  function* cellsOf(row: number, left: number, top: number, strip: Strip) {
    const by = PX_TO_MM * strip.scale
    const start = geometry.cols.starts[strip.from] ?? 0
    for (let col = strip.from; col <= strip.to; col++) {
      const merge = merges.find((one) => isWithin(row, col, one))
      // A merged area is drawn once, from its first cell, with the box of the whole area.
      if (merge && (merge.startRow !== row || merge.startCol !== col)) continue
      const area: RangeBounds = merge ?? { startRow: row, endRow: row, startCol: col, endCol: col }
      const { left: x, width, height } = boxOf(geometry, area)
      // Column starts count from the edge of the grid, so that of the strip is taken off: at scale
      // 1, a column 96 pixels into the strip stands 25.4 mm from left.
      const box = { left: left + (x - start) * by, top, width: width * by, height: height * by }
      // Rows and columns without any size leave nothing to draw.
      if (box.width === 0 || box.height === 0) continue
      const value = book.calculation.valueAt(sheet, row, col)
      yield { col, box, format: withRules(book.calculation.formatAt(sheet, row, col), rules, row, col, value) ?? {} }
    }
  }

  /** The quiet lines between the cells of a page, each drawn once for as far as it goes: a long paper has thousands. */
  function paintLines(rows: { row: number; top: number }[], left: number, strip: Strip): void {
    if (!hasLines) return
    const look = { color: '#dededa', thickness: hair }
    const [across, down] = [new Map<string, Line>(), new Map<string, Line>()]
    const add = (lines: Map<string, Line>, at: number, from: number, to: number) => {
      // Sums of fractions differ in their last digits, so places are compared to a thousandth of a
      // millimetre.
      const key = at.toFixed(3)
      const line = lines.get(key)
      // Cells from 0 to 20 and 20 to 40 become one line from 0 to 40. After a gap the earlier line
      // is drawn and a new one begun.
      if (line && Math.abs(line.to - from) < 0.001) line.to = to
      else {
        if (line) draw(lines, line)
        lines.set(key, { at, from, to })
      }
    }
    const draw = (lines: Map<string, Line>, { at, from, to }: Line) =>
      lines === across ? paper.line(from, at, to, at, look) : paper.line(at, from, at, to, look)
    for (const { row, top } of rows)
      for (const { col, box, format } of cellsOf(row, left, top, strip)) {
        if (format.bgColor || row > maxRow || col > maxCol) continue
        const [right, bottom] = [box.left + box.width, box.top + box.height]
        add(across, bottom, box.left, right)
        add(down, right, box.top, bottom)
      }
    // Until here the last line at each place has been held back, waiting for a further piece.
    for (const lines of [across, down]) for (const line of lines.values()) draw(lines, line)
  }

  /** Rows, each at its place on the page: their fills, what is written over them, and their edges. */
  async function paintRows(rows: { row: number; top: number }[], left: number, strip: Strip): Promise<void> {
    const tops = new Map(rows.map(({ row, top }) => [row, top]))
    const cells = rows.flatMap(({ row, top }) => [...cellsOf(row, left, top, strip)])
    // All fills come before the first text, or the fill of a neighbour would cover a text that
    // runs on over it.
    for (const { format, box } of cells)
      if (format.bgColor) paper.fill(box.left, box.top, box.width, box.height, format.bgColor)
    const by = PX_TO_MM * strip.scale
    const shown = Array.from({ length: strip.to - strip.from + 1 }, (_, at) => strip.from + at)
    const start = geometry.cols.starts[strip.from] ?? 0
    // The right margin of the page in pixels of the grid: 180 mm of room at scale 1 end about 680
    // pixels after the start of the strip.
    const end = start + (paper.width - PDF_SIDE_MARGIN - left) / by
    const texts = stage.textsOf(sheet, beyond, [...tops.keys()], shown, end)
    for await (const { row, col, width, height, room, isWide, items } of texts) {
      const [x, top] = [left + ((geometry.cols.starts[col] ?? 0) - start) * by, tops.get(row) ?? 0]
      // The white stays a hair inside, so the lines around the text remain while those it crosses
      // vanish.
      if (isWide) paper.fill(x + hair, top + hair, room * by - 2 * hair, height * by - 2 * hair, '#ffffff')
      // The full width goes along, not the room, as the items count from the left corner of the
      // whole cell.
      paper.place(items, x, top, width * by, strip.scale)
    }
    // Edges come last, so that neither fills nor the white below long texts hide them.
    for (const { format, box } of cells) drawEdges(paper, format, box)
  }
  return { paintLines, paintRows }
}
