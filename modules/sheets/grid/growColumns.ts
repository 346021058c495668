/*
 * Turns written cells into writes of column widths, so that numbers are shown whole.
 * `growWithCells` picks the numbers and formulas out of a change and reads their calculated
 * values, so the calculation has to be up to date before it runs. It groups them by sheet and
 * hands them to `growColumns`, which returns writes and leaves applying them to the caller.
 */
import { type Customs, formatValue } from '~/modules/sheets/formats/formatValue'
import type { Calculation } from '~/modules/sheets/calculation/calculate'
import { parseCellKey } from '~/modules/sheets/model/address'
import type { Cell, CellFormat } from '~/modules/sheets/model/sheet'
import type { OpenSheet, Write } from '~/modules/sheets/model/openSheet'
import { keyIn, type Workbook } from '~/modules/sheets/model/workbook'
import { usualWidth } from './geometry'
import { surelyFits, textWidth } from './measure'

export type Written = { col: number; value: unknown; format: CellFormat | undefined }

/**
 * Pixels of a column's width that the text cannot use: taken off before testing the fit, added
 * again to the wanted width.
 */
const edges = 14

/** Numbers without a form of their own are shown with fewer decimals where there is little room. */
const isShortened = ({ numberFormat = 'general', numberCode, decimalPlaces }: CellFormat = {}) =>
  numberFormat === 'general' && !numberCode && decimalPlaces === undefined

/** Columns grow with the numbers that come into them, since nobody can read a part of one, and never shrink by themselves. */
export function growColumns(sheet: OpenSheet, customs: Customs, cells: Iterable<Written>): Write[] {
  const needed = new Map<number, number>()
  for (const { col, value, format } of cells) {
    if (typeof value !== 'number' || isShortened(format)) continue
    // The widest need found so far counts first, then the stored width, then the usual one, so a
    // later, shorter number cannot lower the result.
    const width = needed.get(col) ?? sheet.cols.sizes.get(sheet.cols.idAt(col)) ?? usualWidth
    const shown = formatValue(value, format, customs)
    // Spares the measuring of short texts: at size 13 in a column of 100, 8 characters count as 78
    // of 86 pixels and pass, while 9 count as 87.75 and are measured.
    if (surelyFits(shown, width - edges, format)) continue
    const wanted = Math.ceil(textWidth(shown, format)) + edges
    if (wanted > width) needed.set(col, wanted)
  }
  return [...needed].map(([col, width]) => ['colWidths', keyIn(sheet, sheet.cols.idAt(col)), width])
}

type Open = { workbook: Workbook; calculation: Calculation; customs: Customs }

/** After each change: what formulas come to is known only then. */
export function growWithCells({ workbook, calculation, customs }: Open, writes: Write[]): Write[] {
  const written = new Map<OpenSheet, Written[]>()
  for (const [part, key, cell] of writes) {
    const { value, formula } = (cell as Cell | null) ?? {}
    // A formula is kept whatever its stored value, as its result is looked up below.
    if (part !== 'cells' || (formula === undefined && typeof value !== 'number')) continue
    // The cell's key follows the last slash, and what stands before it names the sheet.
    const end = key.lastIndexOf('/')
    const [sheet, place] = [workbook.sheets.get(key.slice(0, end)), parseCellKey(key.slice(end + 1))]
    // Cells listed in `merges` are left out, since one column's width does not tell their room.
    if (!sheet || !place || sheet.merges.has(key.slice(end + 1))) continue
    const [row, col] = [sheet.rows.indexOf(place.row), sheet.cols.indexOf(place.col)]
    const all = written.get(sheet) ?? []
    all.push({ col, value: calculation.valueAt(sheet, row, col), format: calculation.formatAt(sheet, row, col) })
    written.set(sheet, all)
  }
  return [...written].flatMap(([sheet, cells]) => growColumns(sheet, customs, cells))
}
