import { createFormulaReader, type ReadFormula } from '~/modules/sheets/calculation/formulaReader'
import type { Source } from '~/modules/sheets/formulas/compile'
import { errorCodes, errorOf, FormulaError, REF, SEVERAL } from '~/modules/sheets/formulas/errors'
import { type Reference, sheetNameOf } from '~/modules/sheets/formulas/references'
import { type Area, type Argument, isArea, type Value } from '~/modules/sheets/formulas/values'
import {
  cellKey,
  columnIndex,
  MAX_COLS,
  MAX_ROWS,
  parseCellKey,
  type RangeBounds,
} from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'
import type { FoundSheet } from './pendingImport'

/** A file may ask to be worked out anew when it is opened: then it has no results, or every one of them is 0. */
export async function hasLastResults(bytes: Uint8Array): Promise<boolean> {
  const { strFromU8, unzipSync } = await import('fflate')
  const packed = unzipSync(bytes, { filter: ({ name }) => name === 'xl/workbook.xml' })['xl/workbook.xml']
  return !/\bfullCalcOnLoad\s*=\s*["'](?:1|true)["']/.test(packed ? strFromU8(packed) : '')
}

/** In milliseconds. What would take longer is as slow in the sheet itself. */
const longest = 20_000

function valueIn({ cells }: FoundSheet, row: number, col: number): Value {
  const value = cells[cellKey(row, col)]?.value ?? null
  return typeof value === 'string' && errorCodes.has(value) ? errorOf(value) : value
}

/** Whole rows and columns, as far as there is something in them. */
function boundsOfLines({ rowCount, columnCount }: FoundSheet, text: string): RangeBounds {
  const ends = text.replaceAll('$', '').toUpperCase().split(':')
  const isRows = /\d/.test(text)
  const places = ends.map((end) => (isRows ? Number(end) - 1 : columnIndex(end)))
  const [first, last] = [Math.min(...places), Math.max(...places)]
  const [rows, cols] = [Math.min(MAX_ROWS, rowCount || 1), Math.min(MAX_COLS, columnCount || 1)]
  return isRows
    ? { startRow: first, endRow: last, startCol: 0, endCol: cols - 1 }
    : { startRow: 0, endRow: rows - 1, startCol: first, endCol: last }
}

function boundsOfSource(source: Source, sheet: FoundSheet, { down, across }: ReadFormula): RangeBounds {
  if ('lines' in source) return boundsOfLines(sheet, source.lines)
  const rowOf = ({ row, isRowFixed }: Reference) => (isRowFixed ? row : row + down)
  const colOf = ({ col, isColFixed }: Reference) => (isColFixed ? col : col + across)
  const { first, last = first } = source
  return {
    startRow: Math.min(rowOf(first), rowOf(last)),
    endRow: Math.max(rowOf(first), rowOf(last)),
    startCol: Math.min(colOf(first), colOf(last)),
    endCol: Math.max(colOf(first), colOf(last)),
  }
}

/** Reads ranges of the file, with the results that are stored there. */
function createReader(sheets: FoundSheet[]) {
  const byName = new Map(sheets.map((sheet) => [sheet.name.toLowerCase(), sheet]))
  /** Formulas below each other mostly read the same ones. */
  const known = new Map<string, Area>()

  function areaOf(sheet: FoundSheet, { startRow, endRow, startCol, endCol }: RangeBounds): Area {
    const key = `${sheet.name}!${cellKey(startRow, startCol)}:${cellKey(endRow, endCol)}`
    const before = known.get(key)
    if (before) return before
    const values: Value[] = []
    for (let row = startRow; row <= endRow; row++)
      for (let col = startCol; col <= endCol; col++)
        values.push(row < sheet.rowCount && col < sheet.columnCount ? valueIn(sheet, row, col) : null)
    const area = { rows: endRow - startRow + 1, cols: endCol - startCol + 1, values, startRow, startCol }
    if (known.size > 20) known.clear()
    known.set(key, area)
    return area
  }

  return (home: FoundSheet, read: ReadFormula, row: number, col: number, place: number, isRange: boolean): Argument => {
    const { sources } = read.compiled
    const source = sources[place]
    const sheet = source?.sheet ? byName.get(sheetNameOf(source.sheet).toLowerCase()) : home
    if (!source || !sheet) return REF
    const bounds = boundsOfSource(source, sheet, read)
    const like = sources[source.sizedAs ?? -1]
    if (like) {
      const { startRow, endRow, startCol, endCol } = boundsOfSource(like, sheet, read)
      bounds.endRow = bounds.startRow + endRow - startRow
      bounds.endCol = bounds.startCol + endCol - startCol
    }
    // Ranges end with the sheet, as where they are worked out later. All of a sheet of other programs would fill the memory.
    bounds.endRow = Math.min(bounds.endRow, MAX_ROWS - 1)
    bounds.endCol = Math.min(bounds.endCol, MAX_COLS - 1)
    if (bounds.startRow > bounds.endRow || bounds.startCol > bounds.endCol) return REF
    if (isRange) return areaOf(sheet, bounds)
    // Of a range that stands for one value, a cell takes what lies beside it.
    const isOneRow = bounds.startRow === bounds.endRow || row < bounds.startRow || row > bounds.endRow
    const isOneCol = bounds.startCol === bounds.endCol || col < bounds.startCol || col > bounds.endCol
    return valueIn(sheet, isOneRow ? bounds.startRow : row, isOneCol ? bounds.startCol : col)
  }
}

/** Whether it is more than a rounding that keeps both apart. */
function differs(stored: Cell['value'], result: Value): boolean {
  if (result instanceof FormulaError) return !String(stored).startsWith('#')
  if (typeof result === 'boolean')
    return String(stored).toUpperCase() !== String(result).toUpperCase() && stored !== Number(result)
  if (typeof stored !== 'number' || typeof result === 'string') return String(stored ?? '') !== String(result ?? 0)
  return Math.abs(stored - Number(result)) > 1e-9 + 1e-6 * Math.abs(stored)
}

/**
 * The file says what each formula gave. Where one of the many rare functions gives something else here, that result stays in place of the
 * formula. Each is worked out with the results that are stored, so that a wrong one doesn't spread.
 */
export function keepResults(sheets: FoundSheet[]): void {
  const readFormula = createFormulaReader()
  const readSource = createReader(sheets)
  const end = performance.now() + longest
  for (const sheet of sheets)
    for (const [key, cell] of Object.entries(sheet.cells)) {
      const at = cell.formula === undefined || cell.value === null ? undefined : parseCellKey(key)
      if (!at || cell.formula === undefined) continue
      const read = readFormula(cell.formula, at.row, at.col)
      const { isRare, isVolatile, run } = read.compiled
      if (!isRare || isVolatile) continue
      const isLate = performance.now() > end
      const result = isLate
        ? REF
        : run({ ...at, read: (place, isRange) => readSource(sheet, read, at.row, at.col, place, isRange) })
      if (
        !isLate &&
        !differs(
          cell.value,
          isArea(result) ? (result.values.length > 1 ? SEVERAL : (result.values[0] ?? null)) : result,
        )
      )
        continue
      // An error stays one, and no word.
      if (typeof cell.value === 'string' && errorCodes.has(cell.value)) cell.formula = `=${cell.value}`
      else delete cell.formula
    }
}
