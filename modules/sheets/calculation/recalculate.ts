import { CIRCLE, FormulaError, REF, SEVERAL } from '~/modules/sheets/formulas/errors'
import { type Area, type Argument, isArea, type Value } from '~/modules/sheets/formulas/values'
import { isWithin, MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import {
  type AnyNode,
  type Calculated,
  type FormulaNode,
  isRange,
  placeOf,
  type RangeNode,
  valueIn,
  valuesOf,
} from './nodes'
import { inPieces } from './pieces'

function placeOfSource(source: Exclude<FormulaNode['sources'][number], FormulaError>): Area {
  const { startRow, endRow, startCol, endCol } = isRange(source)
    ? source.area
    : { startRow: source.row, endRow: source.row, startCol: source.col, endCol: source.col }
  const [rows, cols] = [endRow - startRow + 1, endCol - startCol + 1]
  return { rows, cols, values: [], startRow, startCol, sheet: `[${source.sheet.sheet.id}]!` }
}

export function read(node: FormulaNode, place: number, asRange: boolean): Argument {
  const source = node.sources[place] ?? REF
  if (source instanceof FormulaError) return source
  if (node.read.compiled.sources[place]?.isPlace) return placeOfSource(source)
  if (!asRange) return isRange(source) ? besideIn(source, node) : valueIn(source.sheet, source.row, source.col)
  // Kept only for others: thousands of sums up to their own row would fill the memory.
  if (isRange(source)) return source.users.length > 1 ? (source.values ??= valuesOf(source)) : valuesOf(source)
  const { row, col } = source
  const sheet = `[${source.sheet.sheet.id}]!`
  return { rows: 1, cols: 1, values: [valueIn(source.sheet, row, col)], startRow: row, startCol: col, sheet }
}

/** The first formula in an area that is still to be worked out. */
function unfinishedIn({ sheet, formulas }: Calculated, area: RangeBounds): FormulaNode | undefined {
  for (const [colId, column] of formulas) {
    const col = sheet.cols.indexOf(colId)
    if (col < area.startCol || col > area.endCol) continue
    for (const node of column.values())
      if (node.isMarked && node.row >= area.startRow && node.row <= area.endRow) return node
  }
  return undefined
}

/** Reads cells that only a function has found. Those that are still to be worked out come first: it throws the one. */
function readArea(node: FormulaNode, area: RangeBounds, sheet?: string): Argument {
  const found = sheet === undefined ? node.sheet : node.sheet.beside(sheet)
  if (!found || area.startRow < 0 || area.startCol < 0 || area.endRow >= MAX_ROWS || area.endCol >= MAX_COLS) return REF
  if (found === node.sheet && isWithin(node.row, node.col, area)) return CIRCLE
  const unfinished = unfinishedIn(found, area)
  if (unfinished) throw new Unfinished(unfinished)
  return valuesOf({ sheet: found, area })
}

class Unfinished {
  readonly node: FormulaNode
  constructor(node: FormulaNode) {
    this.node = node
  }
}

/** Of a range that stands for one value, a cell takes what lies beside it. */
function besideIn({ sheet, area }: RangeNode, { row, col }: FormulaNode): Value {
  const { startRow, endRow, startCol, endCol } = area
  const [r, c] = [startRow === endRow ? startRow : row, startCol === endCol ? startCol : col]
  const isBeside = r >= startRow && r <= endRow && c >= startCol && c <= endCol
  return isBeside ? valueIn(sheet, r, c) : SEVERAL
}

function run(node: FormulaNode): void {
  // Until its functions have arrived the stored result stands there.
  if (node.read.compiled.isWaiting) return
  const { row, col } = node
  node.look = undefined
  const result = node.read.compiled.run({
    row,
    col,
    read: (place, asRange) => read(node, place, asRange),
    areaAt: (area, sheet) => readArea(node, area, sheet),
  })
  node.result = !isArea(result) ? result : result.values.length > 1 ? SEVERAL : (result.values[0] ?? null)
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
export function* recalculate(first: Iterable<AnyNode>): Generator<undefined> {
  const marked: AnyNode[] = []
  const mark = (node: AnyNode) => {
    if (node.isMarked) return
    node.isMarked = true
    node.waits = 0
    marked.push(node)
  }
  for (const node of first) mark(node)
  yield* inPieces(marked, (node) =>
    visitUsers(node, (user) => {
      mark(user)
      user.waits++
    }),
  )
  const ready = marked.filter(({ waits }) => waits === 0)
  /** Formulas that have found out on their way which others come first. */
  const later = new Map<AnyNode, FormulaNode[]>()
  const isDone = (node: FormulaNode): boolean => {
    try {
      run(node)
      return true
    } catch (reason) {
      if (!(reason instanceof Unfinished)) throw reason
      node.isMarked = true
      later.set(reason.node, [...(later.get(reason.node) ?? []), node])
      return false
    }
  }
  yield* inPieces(ready, (node) => {
    node.isMarked = false
    if ('area' in node) node.values = undefined
    else if (!isDone(node)) return
    ready.push(...(later.get(node) ?? []))
    visitUsers(node, (user) => {
      if (--user.waits === 0) ready.push(user)
    })
  })
  for (const node of marked) {
    if (!node.isMarked) continue
    node.isMarked = false
    if ('area' in node) node.values = undefined
    else node.result = CIRCLE
  }
}
