import { CIRCLE, FormulaError, REF } from '~/modules/sheets/formulas/errors'
import { type Area, type Argument, isArea, type Value } from '~/modules/sheets/formulas/values'
import { type AnyNode, type Calculated, type FormulaNode, isRange, placeOf, valueIn, valuesOf } from './nodes'

const read = (node: FormulaNode, place: number): Argument => {
  const source = node.sources[place] ?? REF
  if (source instanceof FormulaError) return source
  // Kept only for others: thousands of sums up to their own row would fill the memory.
  if (isRange(source)) return source.users.length > 1 ? (source.values ??= valuesOf(source)) : valuesOf(source)
  return valueIn(source.sheet, source.row, source.col)
}

function run(node: FormulaNode): void {
  const { row, col } = node
  const result = node.read.compiled.run({ row, col, read: (place) => read(node, place) })
  node.result = isArea(result) ? inLine(result, row, col) : result
  // In a cell a truth is a word.
  if (typeof node.result === 'boolean') node.result = String(node.result).toUpperCase()
  // An empty cell that is only shown elsewhere counts 0, as in all spreadsheets.
  node.result ??= 0
}

function visitUsers(node: AnyNode, tell: (user: AnyNode) => void): void {
  if ('area' in node) node.users.forEach(tell)
  else visitReaders(node.sheet, node.row, node.col, tell)
}

/** Tells of the formulas that read a cell, and of the ranges in which it lies. */
export function visitReaders(sheet: Calculated, row: number, col: number, tell: (user: AnyNode) => void): void {
  sheet.users.get(placeOf(row, col))?.forEach(tell)
  sheet.index.visit(row, col, tell)
}

/** Works out these formulas and all that read them, without one call within another: chains may be as long as a sheet. */
export function recalculate(first: Iterable<AnyNode>): void {
  const marked: AnyNode[] = []
  const mark = (node: AnyNode) => {
    if (node.isMarked) return
    node.isMarked = true
    node.waits = 0
    marked.push(node)
  }
  for (const node of first) mark(node)
  for (let at = 0; at < marked.length; at++) {
    visitUsers(marked[at] as AnyNode, (user) => {
      mark(user)
      user.waits++
    })
  }
  const ready = marked.filter(({ waits }) => waits === 0)
  for (let at = 0; at < ready.length; at++) {
    const node = ready[at] as AnyNode
    node.isMarked = false
    if ('area' in node) node.values = undefined
    else run(node)
    visitUsers(node, (user) => {
      if (--user.waits === 0) ready.push(user)
    })
  }
  for (const node of marked) {
    if (!node.isMarked) continue
    node.isMarked = false
    if ('area' in node) node.values = undefined
    else node.result = CIRCLE
  }
}

/** Of a range that stands alone, a cell shows what lies beside it. */
function inLine({ rows, cols, values, startRow, startCol }: Area, row: number, col: number): Value {
  if (startRow === undefined || startCol === undefined) return values[0] ?? null
  const [r, c] = [rows === 1 ? 0 : row - startRow, cols === 1 ? 0 : col - startCol]
  return r >= 0 && r < rows && c >= 0 && c < cols ? (values[r * cols + c] ?? null) : (values[0] ?? null)
}
