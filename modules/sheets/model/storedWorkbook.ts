/*
 * Turns a stored workbook into an open one and back. On the way in, the order, names and places of
 * all sheets are written first, then for each sheet its frame, with positions turned into ids, and
 * then its cells, with formulas brought into their stored form. On the way out, ids become
 * positions again, and what has no position any more is dropped, while the places themselves are
 * kept by id. Both forms of writing cells, by name and by row, draw on the same generator of rows.
 * Nothing here calculates: values, links and formats of formulas come from the results that the
 * caller hands in.
 */
import { toShownFormula, toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import type { Value } from '~/modules/sheets/formulas/values'
import { cellKey } from './address'
import { CellRow } from './cellRow'
import {
  areaById,
  areaKeys,
  chartsOf,
  mergesOf,
  nameOf,
  type OpenSheet,
  rulesOf,
  setCell,
  type Write,
} from './openSheet'
import { numbersOf, withoutNumbers } from './numberLook'
import { cellsOf, packed } from './packedCells'
import type {
  Cell,
  CellFormat,
  CellsByName,
  ConditionalFormat,
  PackedCell,
  PackedRow,
  Place,
  Sheet,
  SpreadsheetData,
} from './sheet'
import { keyIn, type Workbook } from './workbook'

/**
 * Fields that don't go into the settings as they are. Any other field of a sheet does, and comes
 * back the same way, so a new one that holds positions of rows or columns has to be listed here
 * and translated both in `frameOf` and in `storedFrame`.
 */
const known = new Set([
  'id',
  'cells',
  'colWidths',
  'rowHeights',
  'mergedCells',
  'hiddenRows',
  'hiddenCols',
  'rowFormats',
  'colFormats',
  'conditionalFormats',
  'charts',
  'rowPlaces',
  'colPlaces',
])

/**
 * The keys come out as texts, so callers that need a position put them through Number.
 */
const byNumber = <Value>(map: Record<string, Value> = {}) => Object.entries(map)

/** Puts a stored workbook into an open one. Rows and columns come first: cells are found by their numbers. */
export function openStored(workbook: Workbook, { sheets }: SpreadsheetData): Workbook {
  // Of sheets with the same id the first one counts: ids a, b, a leave two sheets.
  const first = sheets.filter(({ id }, at) => sheets.findIndex((other) => other.id === id) === at)
  const writes: Write[] = [['workbook', 'order', first.map(({ id }) => id)]]
  for (const sheet of first) {
    // Written even where it is empty, as `order` passes over sheets without a name in their
    // settings.
    writes.push(['settings', keyIn(sheet, 'name'), sheet.name || ''])
    for (const [id, place] of byNumber(sheet.rowPlaces)) writes.push(['rows', keyIn(sheet, id), place])
    for (const [id, place] of byNumber(sheet.colPlaces)) writes.push(['cols', keyIn(sheet, id), place])
  }
  // Has to happen for all sheets before any cell is opened: `idAt` needs the places, and a formula
  // may name a sheet that comes later in the list.
  workbook.write(writes)
  for (const sheet of first) {
    const open = workbook.sheets.get(sheet.id)
    if (!open) continue
    workbook.write(frameOf(sheet, open))
    openCells(sheet, open, workbook)
  }
  return workbook
}

/** A rule with the numbers of its rows and columns in place of where they stand. */
export const ruleById = (sheet: OpenSheet, rule: ConditionalFormat): ConditionalFormat => ({
  ...rule,
  ...areaById(sheet, rule),
})

function* frameOf(sheet: Sheet, open: OpenSheet): Generator<Write> {
  const { rows, cols } = open
  const { id } = sheet
  for (const [name, value] of Object.entries(sheet))
    if (!known.has(name) && value !== undefined) yield ['settings', keyIn(id, name), value]
  for (const [col, width] of byNumber(sheet.colWidths)) yield ['colWidths', keyIn(id, cols.idAt(Number(col))), width]
  for (const [row, height] of byNumber(sheet.rowHeights))
    yield ['rowHeights', keyIn(id, rows.idAt(Number(row))), height]
  for (const row of sheet.hiddenRows ?? []) yield ['settings', keyIn(id, `hiddenRow:${rows.idAt(row)}`), true]
  for (const col of sheet.hiddenCols ?? []) yield ['settings', keyIn(id, `hiddenCol:${cols.idAt(col)}`), true]
  for (const [row, format] of byNumber(sheet.rowFormats))
    yield ['settings', keyIn(id, `rowFormat:${rows.idAt(Number(row))}`), format]
  for (const [col, format] of byNumber(sheet.colFormats))
    yield ['settings', keyIn(id, `colFormat:${cols.idAt(Number(col))}`), format]
  for (const merge of sheet.mergedCells ?? []) {
    // The first corner is in the key and the last one is the value, so two merges that begin at
    // the same cell share one key.
    const [first, last] = areaKeys(open, merge)
    yield ['settings', keyIn(id, `merge:${first}`), last]
  }
  for (const rule of sheet.conditionalFormats ?? [])
    yield ['settings', keyIn(id, `rule:${rule.id}`), ruleById(open, rule)]
  for (const chart of sheet.charts ?? [])
    yield ['settings', keyIn(id, `chart:${chart.id}`), { ...chart, range: areaById(open, chart.range) }]
}

/** What a formula names by numbers outlives the file, unless another program wrote the formula anew. */
function storedFormulaOf({ formula = '', formulaByNumbers }: Cell, sheet: OpenSheet, workbook: Workbook): string {
  // The numbers are kept only while they still read as the formula beside them. If the text was
  // changed, they no longer belong to it, and the text is translated instead.
  const isSame = formulaByNumbers !== undefined && toShownFormula(formulaByNumbers, sheet, workbook) === formula
  return isSame ? formulaByNumbers : toStoredFormula(formula, sheet, workbook)
}

/** Straight into the rows: there may be a million of them. */
function openCells(sheet: Sheet, open: OpenSheet, workbook: Workbook): void {
  const { rows, cols } = open
  // With no places at all, a formula that stays within its sheet is taken over as it stands. One
  // with "!" may name a sheet that has places, so it is always translated; a "!" inside a quoted
  // text only costs a needless translation.
  const isInOrder = rows.places.size === 0 && cols.places.size === 0
  const opened = <Held extends PackedCell>(cell: Held): Held => {
    const formula = typeof cell === 'object' ? cell?.formula : undefined
    const isKept = formula === undefined || (isInOrder && !formula.includes('!'))
    // A new object, so the stored cell stays as it was. A cell that needs no change comes back
    // itself, which the loop over the rows below relies on when it compares.
    return isKept ? cell : Object.assign({}, cell, { formula: storedFormulaOf(cell as Cell, open, workbook) })
  }

  // A stored list can serve as a row only while the index of a column is also its id. With places
  // for columns, or with cells by name, each cell is set on its own.
  if (!Array.isArray(sheet.cells) || cols.places.size > 0) {
    for (const { row, col, cell } of cellsOf(sheet)) setCell(open, rows.idAt(row), cols.idAt(col), opened(cell))
    return
  }
  let width = 0
  for (const [row, stored] of sheet.cells) {
    let cells = stored
    for (let col = 0; col < stored.length; col++) {
      const cell = opened(stored[col] ?? null)
      if (cell === null || cell === stored[col]) continue
      // Copied at the first formula that changes, and only once per row. A row without any goes to
      // CellRow as the stored list itself.
      if (cells === stored) cells = [...stored]
      cells[col] = cell
    }
    open.cells.set(rows.idAt(row), new CellRow(cells))
    width = Math.max(width, cells.length)
  }
  // The rows went in without `setCell`, so the columns are noted here, up to the longest row: rows
  // of 2 and 5 cells mark columns 0 to 4, even where they hold only null.
  for (let col = 0; col < width; col++) open.usedCols.add(col)
}

/** What cells show. */
type Results = {
  valueAt: (sheet: OpenSheet, row: number, col: number) => Value
  linkAt: (sheet: OpenSheet, row: number, col: number) => string | undefined
  formatAt: (sheet: OpenSheet, row: number, col: number) => CellFormat | undefined
}

/**
 * An error is stored as its code and a boolean as "TRUE" or "FALSE", as a stored value is a
 * number, a text or null.
 */
const asStored = (value: Value): Cell['value'] =>
  value instanceof FormulaError ? value.code : typeof value === 'boolean' ? String(value).toUpperCase() : value

/** The look of a formula for those who don't calculate: with that of its number, whether somebody chose it or not. */
function storedFormat({ format }: Cell, shown: CellFormat | undefined): CellFormat | undefined {
  // A look that was found replaces the cell's own look of numbers, and the mark goes along, so
  // that it can still change after the next opening.
  if (shown?.isFound) return { ...withoutNumbers(format), ...numbersOf(shown), isFound: true }
  // Otherwise the format stays if its kind of number is the one shown. If not, only the rest of it
  // is kept.
  return format?.numberFormat === shown?.numberFormat ? format : withoutNumbers(format)
}

/** A cell as others read it: with its formula as people write it, and the last result. */
export function storedCell(
  sheet: OpenSheet,
  cell: Cell,
  row: number,
  col: number,
  workbook: Workbook,
  { valueAt, formatAt, linkAt }: Results,
): Cell {
  if (cell.formula === undefined) return cell
  // Taken out here, since the parts below are added only where they exist: an old link or format
  // would otherwise outlast its reason.
  const { formulaByNumbers: _, format: _before, link: _link, ...plain } = cell
  const link = linkAt(sheet, row, col)
  const format = storedFormat(cell, formatAt(sheet, row, col))
  const formula = toShownFormula(cell.formula, sheet, workbook)
  // Checks whether the written formula leads back to the same stored one. Where it doesn't, as
  // with deleted rows, the stored one is added, and `storedFormulaOf` finds it at the next
  // opening.
  const isWhole = formula === cell.formula || toStoredFormula(formula, sheet, workbook) === cell.formula
  return {
    ...plain,
    value: asStored(valueAt(sheet, row, col)),
    formula,
    ...(format && { format }),
    ...(link && { link }),
    ...(!isWhole && { formulaByNumbers: cell.formula }),
  }
}

/**
 * An index of -1 means that the row or column has no position now; its size isn't stored.
 */
function sizesOf({ sizes, indexOf }: OpenSheet['rows']): Record<string, number> {
  const found = [...sizes].map(([id, size]) => [indexOf(id), size] as const)
  return Object.fromEntries(found.filter(([index]) => index !== -1))
}
const formatsOf = ({ formats, indexOf }: OpenSheet['rows']): Record<string, CellFormat> =>
  Object.fromEntries([...formats].flatMap(([id, format]) => (indexOf(id) === -1 ? [] : [[indexOf(id), format]])))
/**
 * `indexOf` is used apart from its object and gets the further arguments of `map` too, so it must
 * need no `this` and heed only the id.
 */
const hiddenOf = ({ hidden, indexOf }: OpenSheet['rows']) =>
  [...hidden]
    .map(indexOf)
    .filter((index) => index !== -1)
    .toSorted((one, other) => one - other)
/**
 * By id and with the deleted ones, unlike the parts above: other ids are worked out from these
 * when the file is opened.
 */
const placesOf = ({ places }: OpenSheet['rows']): Record<string, Place> => Object.fromEntries(places)

/**
 * Works for lists and records alike, as both have keys.
 */
const unlessEmpty = <Part extends object>(name: keyof Sheet, part: Part) =>
  Object.keys(part).length > 0 ? { [name]: part } : {}

/** All of a sheet but its cells. */
export const storedFrame = (sheet: OpenSheet): Omit<Sheet, 'cells'> => ({
  ...Object.fromEntries(sheet.settings),
  id: sheet.id,
  name: nameOf(sheet),
  colWidths: sizesOf(sheet.cols),
  rowHeights: sizesOf(sheet.rows),
  ...unlessEmpty('mergedCells', mergesOf(sheet)),
  ...unlessEmpty('hiddenRows', hiddenOf(sheet.rows)),
  ...unlessEmpty('hiddenCols', hiddenOf(sheet.cols)),
  ...unlessEmpty('rowFormats', formatsOf(sheet.rows)),
  ...unlessEmpty('colFormats', formatsOf(sheet.cols)),
  ...unlessEmpty('conditionalFormats', rulesOf(sheet)),
  ...unlessEmpty('charts', chartsOf(sheet)),
  ...unlessEmpty('rowPlaces', placesOf(sheet.rows)),
  ...unlessEmpty('colPlaces', placesOf(sheet.cols)),
})

/** The rows of a sheet in their order, with the cells as others read them. */
function* storedRows(
  sheet: OpenSheet,
  workbook: Workbook,
  results: Results,
): Generator<[row: number, cells: [col: number, cell: Cell][]]> {
  // The map isn't in the order of the sheet, so positions are looked up once and then sorted as
  // numbers.
  const rows = [...sheet.cells].map(([id, cells]) => [sheet.rows.indexOf(id), cells] as const)
  for (const [row, held] of rows.filter(([index]) => index !== -1).toSorted(([one], [other]) => one - other)) {
    const cells: [number, Cell][] = []
    for (const [id, cell] of held) {
      const col = sheet.cols.indexOf(id)
      if (col !== -1) cells.push([col, storedCell(sheet, cell, row, col, workbook, results)])
    }
    yield [row, cells]
  }
}

function cellsByName(sheet: OpenSheet, workbook: Workbook, results: Results): CellsByName {
  const found: CellsByName = {}
  for (const [row, cells] of storedRows(sheet, workbook, results))
    for (const [col, cell] of cells) found[cellKey(row, col)] = cell
  return found
}

/** The cells of a sheet as they lie in its file. */
export function* packedRows(sheet: OpenSheet, workbook: Workbook, results: Results): Generator<PackedRow> {
  for (const [row, cells] of storedRows(sheet, workbook, results)) {
    const list: PackedCell[] = []
    for (const [col, cell] of cells) {
      // Gaps are filled with null, as the index in the list is the column: cells in columns 0 and
      // 3 give four entries. A cell that comes later with a smaller column takes the place of its
      // null.
      while (list.length < col) list.push(null)
      list[col] = packed(cell)
    }
    yield [row, list]
  }
}

/** The whole workbook with its cells by name, as templates, exports and this browser hold it. */
export function writeStored(workbook: Workbook, results: Results, activeSheetId: string): SpreadsheetData {
  // Hidden sheets are included. Currency and region aren't, as `openStored` takes only the sheets;
  // a caller that needs them adds them.
  const sheets = workbook.order().map((sheet): Sheet => ({
    ...storedFrame(sheet),
    cells: cellsByName(sheet, workbook, results),
  }))
  return { sheets, activeSheetId }
}
