/*
 * Cuts a rectangle out of a sheet and gives it back as a smaller sheet that starts at A1. Cells,
 * sizes, formats and merges are all moved by the first row and column of the area, whose last row
 * and column still belong to it. A formula comes along only if everything it reads is cut out too;
 * otherwise the cell keeps just its value.
 */
import { findFormulaReferences } from '~/modules/sheets/formulas/references'
import { boundsOf, cellKey, isWithin, type RangeBounds } from '~/modules/sheets/model/address'
import { cellsOf } from '~/modules/sheets/model/packedCells'
import type { CellsByName, Sheet } from '~/modules/sheets/model/sheet'
import { exportedFormula } from './exportedFormulas'

/** Sizes or looks by the number of a row or column, counted from another one. */
const counted = <Value>(map: Record<string, Value> = {}, from: number, to: number): Record<string, Value> =>
  Object.fromEntries(
    Object.entries(map).flatMap(([at, value]) =>
      Number(at) >= from && Number(at) <= to ? [[Number(at) - from, value]] : [],
    ),
  )

/** Only what lies in an area, as a sheet of its own. Formulas that read beyond it keep their last result. */
export function selectedPart(sheet: Sheet, area: RangeBounds, name: string): Sheet {
  const { startRow, endRow, startCol, endCol } = area
  const shift = { down: -startRow, across: -startCol }
  // A formula without references, such as =1+2, passes as well, since every holds for an empty
  // list. A reference that names a sheet does not pass.
  const isInside = (formula: string) =>
    findFormulaReferences(formula).every(({ range, sheet: other }) => {
      const { startRow: top, startCol: left, endRow: bottom, endCol: right } = boundsOf(range)
      return !other && isWithin(top, left, area) && isWithin(bottom, right, area)
    })
  const cells: CellsByName = {}
  for (const { row, col, cell } of cellsOf(sheet)) {
    if (!isWithin(row, col, area)) continue
    const { formula, ...plain } = cell
    const isKept = formula !== undefined && isInside(formula)
    // In an area that starts at C5, the cell D6 has row 5 and column 3 and lands on row 1 and
    // column 1, which is B2.
    cells[cellKey(row - startRow, col - startCol)] = isKept
      ? { ...plain, formula: `=${exportedFormula(formula, shift, new Map())}` }
      : plain
  }
  // A merge that crosses the edge is dropped whole, not clipped.
  const merges = (sheet.mergedCells ?? []).filter(
    (merge) => isWithin(merge.startRow, merge.startCol, area) && isWithin(merge.endRow, merge.endCol, area),
  )
  return {
    id: sheet.id,
    name,
    cells,
    colWidths: counted(sheet.colWidths, startCol, endCol),
    rowHeights: counted(sheet.rowHeights, startRow, endRow),
    colFormats: counted(sheet.colFormats, startCol, endCol),
    rowFormats: counted(sheet.rowFormats, startRow, endRow),
    defaultFormat: sheet.defaultFormat,
    mergedCells: merges.map((merge) => ({
      startRow: merge.startRow - startRow,
      endRow: merge.endRow - startRow,
      startCol: merge.startCol - startCol,
      endCol: merge.endCol - startCol,
    })),
  }
}
