import { contrastTextColor } from '~/modules/sheets/formats/contrastTextColor'
import { formatAt, withRules } from '~/modules/sheets/grid/cellFormat'
import { alignOf, type Shown, shownText } from '~/modules/sheets/grid/cellLook'
import { boxOf, type Geometry } from '~/modules/sheets/grid/geometry'
import { usualSize } from '~/modules/sheets/grid/measure'
import { isWithin, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, mergesOf, type OpenSheet, rulesOf } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import type { PdfWriter } from '~/packages/core/pdf/createPdf'
import { mmOfPoint, PX_TO_MM } from './placeCharts'
import type { Strip } from './paperTable'

/** At one height or one distance from the side. */
type Line = { at: number; from: number; to: number }
type Box = { left: number; top: number; width: number; height: number }

/** As much of a text as has room. */
async function cutText(pdf: PdfWriter, text: string, room: number, look: { size: number; bold: boolean }) {
  const isShort = text.length * look.size * mmOfPoint * 0.75 < room
  if (isShort || (await pdf.measure(text, look)) <= room) return text
  let [low, high] = [0, text.length]
  while (low < high) {
    const middle = (low + high + 1) >> 1
    // oxlint-disable-next-line no-await-in-loop -- each step needs the one before
    if ((await pdf.measure(text.slice(0, middle), look)) <= room) low = middle
    else high = middle - 1
  }
  return text.slice(0, low)
}

const sides = ['borderTop', 'borderBottom', 'borderLeft', 'borderRight'] as const

function drawEdges(pdf: PdfWriter, format: CellFormat, { left, top, width, height }: Box): void {
  const ends = {
    borderTop: [left, top, left + width, top],
    borderBottom: [left, top + height, left + width, top + height],
    borderLeft: [left, top, left, top + height],
    borderRight: [left + width, top, left + width, top + height],
  } as const
  const look = { color: format.borderColor ?? '#141414', thickness: format.borderStyle === 'thick' ? 0.5 : 0.2 }
  for (const side of sides) if (format[side]) pdf.line(...ends[side], look)
}

/** Draws the cells of a sheet one after the other. */
export function createCellPainter(pdf: PdfWriter, book: Shown, sheet: OpenSheet, geometry: Geometry) {
  const [merges, rules] = [mergesOf(sheet), rulesOf(sheet)]
  const hasLines = sheet.settings.get('hidesGridlines') !== true
  const isFilled = (row: number, col: number) => {
    const cell = cellAt(sheet, row, col)
    return cell !== undefined && ((cell.value !== null && cell.value !== '') || cell.formula !== undefined)
  }

  async function drawText(row: number, col: number, format: CellFormat, box: Box, scale: number, strip: Strip) {
    const text = shownText(book, sheet, row, col)
    if (!text) return
    const value = book.calculation.valueAt(sheet, row, col)
    const align = alignOf(value, format)
    const size = (format.fontSize ?? usualSize) * 0.75 * scale
    const look = { size, bold: format.bold === true }
    const inset = 5 * PX_TO_MM * scale
    let room = box.width
    // A long text goes on over empty neighbours, as on the screen.
    for (let next = col + 1; align === 'left' && !format.wrap && next <= strip.to && !isFilled(row, next); next++)
      room += geometry.cols.sizeOf(next) * PX_TO_MM * scale
    const color = format.textColor ?? (format.bgColor ? contrastTextColor(format.bgColor) : '#141414')
    const lines = format.wrap === 'wrap' ? await pdf.wrap(text, box.width - 2 * inset, look) : text.split('\n')
    const high = pdf.lineHeight(size)
    const shown = lines.slice(0, Math.max(1, Math.floor(box.height / high)))
    const first = box.top + (box.height - shown.length * high) / 2 + size * mmOfPoint * 1.02
    for (const [at, line] of shown.entries()) {
      const written = await cutText(pdf, line, room - 2 * inset, look)
      const width = align === 'left' ? 0 : await pdf.measure(written, look)
      const free = box.width - 2 * inset - width
      const x = box.left + inset + (align === 'right' ? free : align === 'center' ? free / 2 : 0)
      await pdf.text(written, x, first + at * high, { ...look, color })
    }
  }

  function* cellsOf(row: number, left: number, top: number, strip: Strip) {
    const by = PX_TO_MM * strip.scale
    const start = geometry.cols.starts[strip.from] ?? 0
    for (let col = strip.from; col <= strip.to; col++) {
      const merge = merges.find((one) => isWithin(row, col, one))
      if (merge && (merge.startRow !== row || merge.startCol !== col)) continue
      const area: RangeBounds = merge ?? { startRow: row, endRow: row, startCol: col, endCol: col }
      const { left: x, width, height } = boxOf(geometry, area)
      const box = { left: left + (x - start) * by, top, width: width * by, height: height * by }
      if (box.width === 0 || box.height === 0) continue
      const value = book.calculation.valueAt(sheet, row, col)
      yield { col, box, format: withRules(formatAt(sheet, row, col), rules, row, col, value) ?? {} }
    }
  }

  /** The quiet lines between the cells of a page, each drawn once for as far as it goes: a long paper has thousands. */
  function paintLines(rows: { row: number; top: number }[], left: number, strip: Strip): void {
    if (!hasLines) return
    const look = { color: '#dededa', thickness: 0.1 }
    const [across, down] = [new Map<string, Line>(), new Map<string, Line>()]
    const add = (lines: Map<string, Line>, at: number, from: number, to: number) => {
      const key = at.toFixed(3)
      const line = lines.get(key)
      if (line && Math.abs(line.to - from) < 0.001) line.to = to
      else {
        if (line) draw(lines, line)
        lines.set(key, { at, from, to })
      }
    }
    const draw = (lines: Map<string, Line>, { at, from, to }: Line) =>
      lines === across ? pdf.line(from, at, to, at, look) : pdf.line(at, from, at, to, look)
    for (const { row, top } of rows)
      for (const { box, format } of cellsOf(row, left, top, strip)) {
        if (format.bgColor) continue
        const [right, bottom] = [box.left + box.width, box.top + box.height]
        add(across, bottom, box.left, right)
        add(down, right, box.top, bottom)
      }
    for (const lines of [across, down]) for (const line of lines.values()) draw(lines, line)
  }

  /** One row, at a place on the page. */
  async function paintRow(row: number, left: number, top: number, strip: Strip): Promise<void> {
    for (const { col, box, format } of cellsOf(row, left, top, strip)) {
      if (format.bgColor) pdf.fill(box.left, box.top, box.width, box.height, format.bgColor)
      drawEdges(pdf, format, box)
      await drawText(row, col, format, box, strip.scale, strip)
    }
  }
  return { paintLines, paintRow }
}
