import type { Calculation } from '~/modules/sheets/calculation/calculate'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { cellKey, parseCellKey } from '~/modules/sheets/model/address'
import { keyAt, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { keyIn, type Workbook } from '~/modules/sheets/model/workbook'
import { translations } from '~/packages/core/translations'
import { buildPivotTable } from './buildPivotTable'
import { pivotCells } from './pivotCells'
import { fieldsIn, pivotOf, recordsIn, sourceOf } from './pivotSource'

type Open = { workbook: Workbook; calculation: Pick<Calculation, 'valueAt'> }

function cellsOf({ workbook, calculation }: Open, sheet: OpenSheet) {
  const pivot = pivotOf(sheet)
  const source = pivot && sourceOf(workbook, pivot)
  if (!source) return undefined
  const { config } = pivot
  const { valueAt } = calculation
  const { sheet: from, area } = source
  const fields = fieldsIn(from, area, valueAt)
  const formatOf = (field: string) => {
    const col = area.startCol + fields.indexOf(field)
    const { numberFormat, decimalPlaces, currency } = formatAt(from, area.startRow + 1, col) ?? {}
    return numberFormat && numberFormat !== 'date' && numberFormat !== 'text'
      ? Object.fromEntries(
          Object.entries({ numberFormat, decimalPlaces, currency }).filter(([, set]) => set !== undefined),
        )
      : undefined
  }
  const total = translations.t('sheets:pivot.grandTotal', 'Grand Total')
  return pivotCells(buildPivotTable(recordsIn(from, area, valueAt), config), config, formatOf, total)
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
    for (const [rowId, row] of sheet.cells)
      for (const [colId] of row) {
        const place = cellKey(sheet.rows.indexOf(rowId), sheet.cols.indexOf(colId))
        if (!wanted.has(place)) writes.push(['cells', keyIn(sheet, cellKey(rowId, colId)), null])
      }
    for (const [place, cell] of wanted) {
      const { row = 0, col = 0 } = parseCellKey(place) ?? {}
      const key = keyAt(sheet, row, col)
      const before = sheet.cells.get(sheet.rows.idAt(row))?.get(sheet.cols.idAt(col))
      if (JSON.stringify(before) !== JSON.stringify(cell)) writes.push(['cells', keyIn(sheet, key), cell])
    }
  }
  return writes
}
