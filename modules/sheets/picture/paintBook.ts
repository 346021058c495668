/*
 * Draws the top left corner of the first sheet in sight on a canvas of 480 by 360 and gives it
 * back as a JPEG data URL. Row by row, each cell or merged range gets its box from the geometry,
 * then its background or grid line, then its text. Values and formats come from the calculation of
 * the book, with the rules of the sheet laid over them.
 */
import { contrastTextColor } from '~/modules/sheets/formats/contrastTextColor'
import { withRules } from '~/modules/sheets/grid/cellFormat'
import { alignOf, type Shown, shownText } from '~/modules/sheets/grid/cellLook'
import { type Box, boxOf, geometryOf } from '~/modules/sheets/grid/geometry'
import { fontOf } from '~/modules/sheets/grid/measure'
import { isWithin } from '~/modules/sheets/model/address'
import { cellAt, mergesOf, type OpenSheet, rulesOf } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { sheetsInSight } from '~/modules/sheets/model/workbook'
import { asOnPage } from '~/shared/fonts/asOnPage'

const [width, height] = [480, 360]
const padding = 6
const colors = { paper: '#ffffff', line: '#e2e2e0', text: '#111827' }

export function paintCellText(pencil: CanvasRenderingContext2D, text: string, box: Box, format: CellFormat): void {
  if (!text) return
  pencil.save()
  pencil.beginPath()
  // The clip keeps long text out of the neighbours. A box narrower than 2 would give a negative
  // size, so that stops at 0.
  pencil.rect(box.left + 1, box.top + 1, Math.max(0, box.width - 2), Math.max(0, box.height - 2))
  pencil.clip()
  pencil.font = fontOf(format)
  // A text color of its own wins, then one that contrasts with the background, then the default.
  pencil.fillStyle = format.textColor ?? (format.bgColor ? contrastTextColor(format.bgColor) : colors.text)
  pencil.textBaseline = 'middle'
  pencil.textAlign = format.align ?? 'left'
  const places = { left: box.left + padding, center: box.left + box.width / 2, right: box.left + box.width - padding }
  pencil.fillText(text, places[format.align ?? 'left'], box.top + box.height / 2)
  pencil.restore()
}

function paintCells(pencil: CanvasRenderingContext2D, book: Shown, sheet: OpenSheet): void {
  const geometry = geometryOf(sheet, { rows: 60, cols: 30 })
  const [merges, rules] = [mergesOf(sheet), rulesOf(sheet)]
  // JPEG has no transparency, so the paper has to be filled before anything else.
  pencil.fillStyle = colors.paper
  pencil.fillRect(0, 0, width, height)
  const [lastRow, lastCol] = [geometry.rows.at(height), geometry.cols.at(width)]
  for (let row = 0; row <= lastRow; row++)
    for (let col = 0; col <= lastCol; col++) {
      const merge = merges.find((one) => isWithin(row, col, one))
      // A merged range is painted once, from its first cell, with the box of the whole range.
      if (merge && (merge.startRow !== row || merge.startCol !== col)) continue
      const box = boxOf(geometry, merge ?? { startRow: row, endRow: row, startCol: col, endCol: col })
      if (box.width === 0 || box.height === 0) continue
      const value = book.calculation.valueAt(sheet, row, col)
      const format = withRules(book.calculation.formatAt(sheet, row, col), rules, row, col, value) ?? {}
      if (format.bgColor) {
        pencil.fillStyle = format.bgColor
        pencil.fillRect(box.left, box.top, box.width, box.height)
      } else if (sheet.settings.get('hidesGridlines') !== true) {
        // Half a pixel of offset puts a line of width 1 on whole pixels, which keeps it sharp.
        pencil.strokeStyle = colors.line
        pencil.strokeRect(box.left + 0.5, box.top + 0.5, box.width, box.height)
      }
      if (cellAt(sheet, row, col))
        paintCellText(pencil, shownText(book, sheet, row, col), box, { ...format, align: alignOf(value, format) })
    }
}

/** The beginning of the first sheet as a JPEG data URL; empty where there is none. */
export function paintBook(book: Shown): string {
  const [sheet] = sheetsInSight(book.workbook)
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const pencil = canvas.getContext('2d')
  if (!sheet || !pencil) return ''
  asOnPage(canvas, () => paintCells(pencil, book, sheet))
  return canvas.toDataURL('image/jpeg', 0.85)
}
