import { FormulaError } from '~/modules/sheets/formulas/errors'
import type { Area, Value } from '~/modules/sheets/formulas/values'
import { MAX_COLS, type RangeBounds } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Cell } from '~/modules/sheets/model/sheet'
import type { ReadFormula } from './formulaReader'
import type { ShownLook } from './looks'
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
  /** Once somebody has asked for it since it was worked out. */
  look?: ShownLook
}
export type AnyNode = FormulaNode | RangeNode
export type Calculated = {
  sheet: OpenSheet
  /** Another one by its name, or by its id, as it stands before a cell. */
  beside: (sheet: string) => Calculated | undefined
  /** By the numbers of their columns and rows, so that results move along with their cells. */
  formulas: Map<number, Map<number, FormulaNode>>
  /** The formulas that read one cell. */
  users: Map<number, FormulaNode[]>
  ranges: Map<string, RangeNode>
  index: ReturnType<typeof createRangeIndex<RangeNode>>
}

export const isRange = (source: FormulaNode['sources'][number]): source is RangeNode => 'area' in source

export const calculated = (
  sheet: OpenSheet,
  beside: Calculated['beside'],
  formulas: Calculated['formulas'] = new Map(),
): Calculated => ({
  sheet,
  beside,
  formulas,
  users: new Map(),
  ranges: new Map(),
  index: createRangeIndex<RangeNode>(),
})

export const nodeIn = ({ formulas }: Calculated, rowId: number, colId: number): FormulaNode | undefined =>
  formulas.get(colId)?.get(rowId)

/** Puts a formula where its cell stands now. Until it is worked out again it keeps its result. */
export function place(
  sheet: Calculated,
  rowId: number,
  colId: number,
  formula: string,
  readFormula: (formula: string, row: number, col: number) => ReadFormula,
): FormulaNode {
  const { rows, cols } = sheet.sheet
  const before = nodeIn(sheet, rowId, colId)
  const isKnown = before?.formula === formula && !before.read.compiled.isWaiting
  const node: FormulaNode = {
    sheet,
    row: rows.indexOf(rowId),
    col: cols.indexOf(colId),
    formula,
    read: isKnown ? before.read : readFormula(formula, rowId, colId),
    sources: [],
    result: isKnown ? before.result : null,
    waits: 0,
    isMarked: false,
  }
  const column = sheet.formulas.get(colId)
  if (column) column.set(rowId, node)
  else sheet.formulas.set(colId, new Map([[rowId, node]]))
  return node
}

/** A formula that was not worked out yet shows its last stored result. */
const valueOf = ({ formula, value }: Cell, node: FormulaNode | undefined): Value =>
  formula === undefined || node?.formula !== formula ? value : (node.result ?? value)

export function valueIn(known: Calculated, row: number, col: number): Value {
  const { rows, cols, cells } = known.sheet
  const [rowId, colId] = [rows.idAt(row), cols.idAt(col)]
  const cell = cells.get(rowId)?.get(colId)
  return cell ? valueOf(cell, nodeIn(known, rowId, colId)) : null
}

/** The values of a range, row by row. */
export function valuesOf({ sheet: { sheet, formulas }, area }: Pick<RangeNode, 'sheet' | 'area'>): Area {
  const { startRow, startCol, endCol } = area
  const cols = endCol - startCol + 1
  const values: Value[] = []
  const subtotals = new Set<number>()
  const ids = Array.from({ length: cols }, (_, at) => sheet.cols.idAt(startCol + at))
  const nodes = ids.map((id) => formulas.get(id))
  for (let row = startRow; row <= area.endRow; row++) {
    const rowId = sheet.rows.idAt(row)
    const cells = sheet.cells.get(rowId)
    for (let at = 0; at < cols; at++) {
      const cell = cells?.get(ids[at] ?? 0)
      const node = cell && nodes[at]?.get(rowId)
      if (node?.read.compiled.isSubtotal && cell?.formula === node.formula) subtotals.add(values.length)
      values.push(cell ? valueOf(cell, node) : null)
    }
  }
  return { rows: area.endRow - startRow + 1, cols, values, startRow, startCol, sheet: `[${sheet.id}]!`, subtotals }
}
