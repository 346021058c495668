/*
 * Works every pivot table out again from its source and compares it with the cells its sheet
 * holds. The path runs from the stored setting to the source range, its fields and records, the
 * summary and at last the cells by their places. Nothing is written here: the caller gets the list
 * of writes, and cells that are already right are not in it.
 */
import type { Results } from '~/modules/sheets/calculation/calculate'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { growColumns } from '~/modules/sheets/grid/growColumns'
import { cellKey, parseCellKey } from '~/modules/sheets/model/address'
import { keyAt, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { keyIn, type Workbook } from '~/modules/sheets/model/workbook'
import { translations } from '~/packages/core/translations'
import { buildPivotTable } from './buildPivotTable'
import { isDay, looksOf } from './fieldLooks'
import { pivotCells } from './pivotCells'
import { fieldsIn, pivotOf, recordsIn, sourceOf } from './pivotSource'

type Open = { workbook: Workbook; calculation: Results; customs: Customs }

function cellsOf({ workbook, calculation, customs }: Open, sheet: OpenSheet) {
  const pivot = pivotOf(sheet)
  const source = pivot && sourceOf(workbook, pivot)
  // Nothing is not the same as an empty table: a sheet without a source is passed over and keeps
  // its cells, while an empty map would clear them.
  if (!source) return undefined
  const { config } = pivot
  const { valueAt } = calculation
  const { sheet: from, area } = source
  const fields = fieldsIn(from, area, valueAt)
  const lookOf = looksOf(from, area, fields, calculation)
  const total = translations.t('sheets:pivot.grandTotal', 'Grand Total')
  // The same `lookOf` decides which fields are grouped by day and how their keys are shown
  // afterwards, so the two cannot disagree.
  const result = buildPivotTable(recordsIn(from, area, valueAt), config, (field) => isDay(lookOf(field)))
  return pivotCells(result, config, lookOf, total, customs)
}

/**
 * What has to be written so that all pivot tables show what their sources hold now. Every page works this out by itself, so it
 * is nothing that people write together.
 */
export function refreshPivots(open: Open): Write[] {
  const writes: Write[] = []
  for (const sheet of open.workbook.order()) {
    const wanted = cellsOf(open, sheet)
    if (!wanted) continue
    // Clears what the new table no longer reaches, such as the last two rows when seven become
    // five. The sheet keeps its cells by the ids of rows and columns, so these are turned into
    // places before they are looked up.
    for (const [rowId, row] of sheet.cells)
      for (const [colId] of row) {
        const place = cellKey(sheet.rows.indexOf(rowId), sheet.cols.indexOf(colId))
        if (!wanted.has(place)) writes.push(['cells', keyIn(sheet, cellKey(rowId, colId)), null])
      }
    for (const [place, cell] of wanted) {
      const { row = 0, col = 0 } = parseCellKey(place) ?? {}
      const key = keyAt(sheet, row, col)
      const before = sheet.cells.get(sheet.rows.idAt(row))?.get(sheet.cols.idAt(col))
      // Compares the text of both cells, so another order of their properties counts as a change,
      // too. A cell that is not there yet gives undefined and is written.
      if (JSON.stringify(before) !== JSON.stringify(cell)) writes.push(['cells', keyIn(sheet, key), cell])
    }
    // The widths are worked out from all cells of the table, not just from those that have
    // changed.
    const written = [...wanted].map(([place, { value, format }]) => ({
      col: parseCellKey(place)?.col ?? 0,
      value,
      format,
    }))
    writes.push(...growColumns(sheet, open.customs, written))
  }
  return writes
}
