import { FormulaError } from '~/modules/sheets/formulas/errors'
import type { Area, Value } from '~/modules/sheets/formulas/values'
import { MAX_COLS, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { ReadFormula } from './formulaReader'
import { createRangeIndex } from './rangeIndex'

/** Cells of one sheet as places of today, in one number. */
export const placeOf = (row: number, col: number) => row * MAX_COLS + col

type Node = { waits: number; isMarked: boolean }
/** One for each range, however many formulas read it. */
export type RangeNode = Node & { sheet: Calculated; area: RangeBounds; values?: Area; users: FormulaNode[] }
export type FormulaNode = Node & {
  sheet: Calculated
  row: number
  col: number
  formula: string
  read: ReadFormula
  sources: (RangeNode | { sheet: Calculated; row: number; col: number } | FormulaError)[]
  result: Value
}
export type AnyNode = FormulaNode | RangeNode
export type Calculated = {
  sheet: OpenSheet
  formulas: Map<number, FormulaNode>
  /** The formulas that read one cell. */
  users: Map<number, FormulaNode[]>
  ranges: Map<string, RangeNode>
  index: ReturnType<typeof createRangeIndex<RangeNode>>
}

export const isRange = (source: FormulaNode['sources'][number]): source is RangeNode => 'area' in source

export const calculated = (sheet: OpenSheet): Calculated => ({
  sheet,
  formulas: new Map(),
  users: new Map(),
  ranges: new Map(),
  index: createRangeIndex<RangeNode>(),
})

/** A formula that was not worked out yet shows its last stored result. */
export const valueIn = ({ sheet, formulas }: Calculated, row: number, col: number): Value => {
  const cell = cellAt(sheet, row, col)
  if (!cell) return null
  return cell.formula === undefined ? cell.value : (formulas.get(placeOf(row, col))?.result ?? cell.value)
}

/** The values of a range, row by row. */
export function valuesOf({ sheet, area }: RangeNode): Area {
  const { startRow, startCol, endCol } = area
  const cols = endCol - startCol + 1
  const values: Value[] = []
  const ids = Array.from({ length: cols }, (_, at) => sheet.sheet.cols.idAt(startCol + at))
  for (let row = startRow; row <= area.endRow; row++) {
    const cells = sheet.sheet.cells.get(sheet.sheet.rows.idAt(row))
    for (let at = 0; at < cols; at++) {
      const cell = cells?.get(ids[at] ?? 0)
      const value = cell?.formula === undefined ? cell?.value : sheet.formulas.get(placeOf(row, startCol + at))?.result
      values.push(value ?? null)
    }
  }
  return { rows: area.endRow - startRow + 1, cols, values, startRow, startCol }
}
