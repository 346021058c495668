import { createAxis, type Axis } from './axis'
import { cellKey, MAX_COLS, MAX_ROWS, parseCellKey, type RangeBounds } from './address'
import { CellRow } from './cellRow'
import type { Cell, CellFormat, ConditionalFormat, Place, SheetChart } from './sheet'

/** Rows and columns by their own numbers, so that nothing in here changes when some come or go before them. */
type Lines = Axis & {
  sizes: Map<number, number>
  hidden: Set<number>
  formats: Map<number, CellFormat>
}

/** A sheet while it is open. Its cells lie in rows, outside of React. */
export type OpenSheet = {
  id: string
  rows: Lines
  cols: Lines
  cells: Map<number, CellRow>
  /** The columns in which anything was ever written. */
  usedCols: Set<number>
  /** Its name, what is frozen, how it shows. */
  settings: Map<string, unknown>
  merges: Map<string, string>
  rules: Map<string, ConditionalFormat>
  charts: Map<string, SheetChart>
}

const createLines = (limit: number): Lines => ({
  ...createAxis(limit),
  sizes: new Map(),
  hidden: new Set(),
  formats: new Map(),
})

export const createOpenSheet = (id: string): OpenSheet => ({
  id,
  rows: createLines(MAX_ROWS),
  cols: createLines(MAX_COLS),
  cells: new Map(),
  usedCols: new Set(),
  settings: new Map(),
  merges: new Map(),
  rules: new Map(),
  charts: new Map(),
})

export const cellAt = ({ rows, cols, cells }: OpenSheet, row: number, col: number): Cell | undefined =>
  cells.get(rows.idAt(row))?.get(cols.idAt(col))

/** By the numbers of its row and column: the key under which a cell is stored for all who write together. */
export const keyAt = ({ rows, cols }: OpenSheet, row: number, col: number): string =>
  cellKey(rows.idAt(row), cols.idAt(col))

/** By the numbers of its row and column. */
export function setCell({ cells, usedCols }: OpenSheet, rowId: number, colId: number, cell: Cell | null): void {
  let row = cells.get(rowId)
  if (cell) {
    if (!row) cells.set(rowId, (row = new CellRow()))
    row.set(colId, cell)
    usedCols.add(colId)
  } else if (row) {
    row.delete(colId)
    if (row.size === 0) cells.delete(rowId)
  }
}

export function nameOf({ settings }: OpenSheet): string {
  const name = settings.get('name')
  return typeof name === 'string' ? name : ''
}

/** The numbers by which an area is remembered. Within one row it goes along when rows are sorted, else it stays where it is. */
export function areaById({ rows, cols }: OpenSheet, { startRow, endRow, startCol, endCol }: RangeBounds): RangeBounds {
  const rowAt = startRow === endRow ? rows.idAt : rows.slotAt
  return { startRow: rowAt(startRow), endRow: rowAt(endRow), startCol: cols.idAt(startCol), endCol: cols.idAt(endCol) }
}

/** The keys of its first and its last cell, by which `areaBetween` finds an area again. */
export function areaKeys(sheet: OpenSheet, area: RangeBounds): [first: string, last: string] {
  const { startRow, endRow, startCol, endCol } = areaById(sheet, area)
  return [cellKey(startRow, startCol), cellKey(endRow, endCol)]
}

/** The area between two keys, as it stands now; nothing where all of it was deleted. */
export function areaBetween({ rows, cols }: OpenSheet, first: string, last: string): RangeBounds | undefined {
  const [start, end] = [parseCellKey(first), parseCellKey(last)]
  if (!start || !end) return undefined
  const rowNear = start.row === end.row ? rows.nearest : rows.nearestSlot
  const area = {
    startRow: rowNear(start.row, 1),
    endRow: rowNear(end.row, -1),
    startCol: cols.nearest(start.col, 1),
    endCol: cols.nearest(end.col, -1),
  }
  return area.startRow <= area.endRow && area.startCol <= area.endCol ? area : undefined
}

/** Whole rows or columns from one to another, as they stand now; nothing where all of them were deleted. */
export function linesBetween(axis: Axis, first: number, last: number): [start: number, end: number] | undefined {
  const near = first === last ? axis.nearest : axis.nearestSlot
  const [start, end] = [near(first, 1), near(last, -1)]
  return start <= end ? [start, end] : undefined
}

export function mergesOf(sheet: OpenSheet): RangeBounds[] {
  const found: RangeBounds[] = []
  for (const [first, last] of sheet.merges) {
    const area = areaBetween(sheet, first, last)
    if (area && (area.startRow < area.endRow || area.startCol < area.endCol)) found.push(area)
  }
  return found
}

export function rulesOf(sheet: OpenSheet): ConditionalFormat[] {
  return [...sheet.rules.values()].flatMap((rule) => {
    const area = areaBetween(sheet, cellKey(rule.startRow, rule.startCol), cellKey(rule.endRow, rule.endCol))
    return area ? [{ ...rule, ...area }] : []
  })
}

/** Charts whose whole range was deleted have nothing to show any more. */
export function chartsOf(sheet: OpenSheet): SheetChart[] {
  return [...sheet.charts.values()].flatMap((chart) => {
    const { startRow, startCol, endRow, endCol } = chart.range
    const range = areaBetween(sheet, cellKey(startRow, startCol), cellKey(endRow, endCol))
    return range ? [{ ...chart, range }] : []
  })
}

/** What can be written into an open workbook; `null` takes it away again. */
export type Write = [part: Part, key: string, value: unknown]
export const parts = ['cells', 'rows', 'cols', 'rowHeights', 'colWidths', 'settings', 'workbook'] as const
export type Part = (typeof parts)[number]

const groups = ['merge', 'rule', 'chart', 'hiddenRow', 'hiddenCol', 'rowFormat', 'colFormat'] as const

function writeSetting(sheet: OpenSheet, name: string, value: unknown): void {
  const [group = '', key = ''] = name.split(':', 2)
  const put = <Key, Value>(map: Map<Key, Value>, at: Key) =>
    value === null ? map.delete(at) : map.set(at, value as Value)
  const mark = (set: Set<number>) => (value === null ? set.delete(Number(key)) : set.add(Number(key)))
  if (!key || !groups.some((known) => known === group)) put(sheet.settings, name)
  else if (group === 'merge') put(sheet.merges, key)
  else if (group === 'rule') put(sheet.rules, key)
  else if (group === 'chart') put(sheet.charts, key)
  else if (group === 'hiddenRow') mark(sheet.rows.hidden)
  else if (group === 'hiddenCol') mark(sheet.cols.hidden)
  else put(group === 'rowFormat' ? sheet.rows.formats : sheet.cols.formats, Number(key))
}

function readSetting(sheet: OpenSheet, name: string): unknown {
  const [group = '', key = ''] = name.split(':', 2)
  const found: { [name: string]: unknown } = {
    merge: sheet.merges.get(key),
    rule: sheet.rules.get(key),
    chart: sheet.charts.get(key),
    hiddenRow: sheet.rows.hidden.has(Number(key)) || undefined,
    hiddenCol: sheet.cols.hidden.has(Number(key)) || undefined,
    rowFormat: sheet.rows.formats.get(Number(key)),
    colFormat: sheet.cols.formats.get(Number(key)),
  }
  return key && group in found ? found[group] : sheet.settings.get(name)
}

export function writeInto(sheet: OpenSheet, part: Exclude<Part, 'workbook'>, key: string, value: unknown): void {
  if (part === 'cells') {
    const place = parseCellKey(key)
    if (place) setCell(sheet, place.row, place.col, value as Cell | null)
  } else if (part === 'settings') writeSetting(sheet, key, value)
  else if (part === 'rows' || part === 'cols') sheet[part].set(Number(key), value as Place | null)
  else {
    const { sizes } = part === 'rowHeights' ? sheet.rows : sheet.cols
    if (value === null) sizes.delete(Number(key))
    else sizes.set(Number(key), Number(value))
  }
}

/** What stands there now. */
export function readFrom(sheet: OpenSheet, part: Exclude<Part, 'workbook'>, key: string): unknown {
  if (part === 'settings') return readSetting(sheet, key) ?? null
  if (part === 'cells') {
    const place = parseCellKey(key)
    return (place && sheet.cells.get(place.row)?.get(place.col)) ?? null
  }
  if (part === 'rows' || part === 'cols') return sheet[part].places.get(Number(key)) ?? null
  return (part === 'rowHeights' ? sheet.rows : sheet.cols).sizes.get(Number(key)) ?? null
}
