import type { Cell as FileCell, Sheet as FileSheet, Workbook } from 'hucre/xlsx'
import { toSerial } from '~/modules/sheets/formats/dates'
import { datePatternOf } from '~/modules/sheets/formats/numberFormatCodes'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { Cell, CellFormat } from '~/modules/sheets/model/sheet'
import { openWorkbook } from '~/shared/spreadsheets/openWorkbook'
import { createFormatReader, pixelsOfPoint } from './cellFormatOf'
import { createFormulaReader } from './importedFormulas'
import { importedRule } from './importedRules'
import type { Cells, FoundSheet, MultiSheet, Omission } from './pendingImport'

/** A width of other programs counts digits, with a margin around them. */
const pixelsOfWidth = (digits: number) => Math.round(digits * 7 + 5)

/** Days become day numbers, whatever the time zone; a text stays as it stands there. */
function valueOf(value: unknown): Cell['value'] {
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? null : Number(toSerial(value).toFixed(10))
  if (typeof value === 'boolean') return Number(value)
  return typeof value === 'number' || typeof value === 'string' ? value : null
}

/** How a day is shown whose format is none of ours. */
function formatOfDay(day: Date, code = ''): CellFormat {
  if (toSerial(day) < 1) return { numberFormat: 'time' }
  const usual = toSerial(day) % 1 ? 'YYYY-MM-DD HH:mm' : 'YYYY-MM-DD'
  return { numberFormat: 'date', dateFormat: /[dmy]/i.test(code) ? datePatternOf(code) : usual }
}

type Readers = { looks: ReturnType<typeof createFormatReader>; formulaOf: ReturnType<typeof createFormulaReader> }

function readCell({ looks, formulaOf }: Readers, value: unknown, row: number, col: number, detail?: FileCell) {
  const set = looks.formatOf(detail?.style)
  const isDay = value instanceof Date && set?.numberFormat !== 'date' && set?.numberFormat !== 'time'
  const format = isDay ? { ...set, ...formatOfDay(value, detail?.style?.numFmt) } : set
  const formula = detail && formulaOf(detail, { row, col })
  const cell: Cell = { value: valueOf(value) }
  if (formula) cell.formula = formula
  if (format) cell.format = format
  if (detail?.richText && typeof cell.value === 'string') cell.richText = detail.richText.map(looks.runOf)
  return cell
}

const isFilled = ({ value, formula }: Cell) => (value !== null && value !== '') || formula !== undefined

function readCells(sheet: FileSheet, readers: Readers) {
  const cells: Cells = {}
  let [rowCount, columnCount] = [0, 0]
  const add = (value: unknown, row: number, col: number) => {
    const detail = sheet.cells?.get(`${row},${col}`)
    if (value === null && !detail) return
    const cell = readCell(readers, value, row, col, detail)
    if (isFilled(cell)) {
      rowCount = Math.max(rowCount, row + 1)
      columnCount = Math.max(columnCount, col + 1)
    } else if (!cell.format) return
    if (row < MAX_ROWS && col < MAX_COLS) cells[cellKey(row, col)] = cell
  }
  sheet.rows.forEach((line, row) => line.forEach((value, col) => add(value, row, col)))
  return { cells, rowCount, columnCount }
}

const sizes = (entries: Iterable<[number, number | undefined]>): Record<string, number> =>
  Object.fromEntries([...entries].filter((entry): entry is [number, number] => entry[1] !== undefined))

function readSheet(sheet: FileSheet, readers: Readers): FoundSheet {
  const { columns = [], rowDefs = new Map(), merges = [], conditionalRules = [], freezePane, view } = sheet
  const rules = conditionalRules.flatMap((rule) => importedRule(rule, readers.looks) ?? [])
  const shown = columns.slice(0, MAX_COLS)
  const rows = [...rowDefs].filter(([row]) => row < MAX_ROWS)
  const hiddenRows = rows.flatMap(([row, { hidden }]) => (hidden ? [row] : []))
  const hiddenCols = shown.flatMap((column, col) => (column?.hidden ? [col] : []))
  const mergedCells = merges
    .filter(({ endRow, endCol }) => endRow < MAX_ROWS && endCol < MAX_COLS)
    .map(({ startRow, endRow, startCol, endCol }) => ({ startRow, endRow, startCol, endCol }))
  return {
    name: sheet.name,
    ...readCells(sheet, readers),
    colWidths: sizes(shown.map((column, col) => [col, column?.width && pixelsOfWidth(column.width)])),
    rowHeights: sizes(rows.map(([row, { height }]) => [row, height && Math.round(height * pixelsOfPoint)])),
    ...(freezePane?.rows && { frozenRows: freezePane.rows }),
    ...(freezePane?.columns && { frozenCols: freezePane.columns }),
    ...(mergedCells.length > 0 && { mergedCells }),
    ...(rules.length > 0 && { conditionalFormats: rules }),
    ...(hiddenRows.length > 0 && { hiddenRows }),
    ...(hiddenCols.length > 0 && { hiddenCols }),
    ...(view?.showGridLines === false && { hidesGridlines: true }),
  }
}

/** What the file has and a sheet of ours doesn't. */
function omissionsOf({ sheets, cellImages }: Workbook, found: FoundSheet[], name: string, isOld: boolean): Omission[] {
  const has = (test: (sheet: FileSheet) => unknown) => sheets.some((sheet) => Boolean(test(sheet)))
  const hasCell = (test: (cell: FileCell) => unknown) =>
    has(({ cells }) => cells && [...cells.values()].some((cell) => Boolean(test(cell))))
  const hasOther = sheets.some(
    ({ conditionalRules = [] }, at) => conditionalRules.length > (found[at]?.conditionalFormats?.length ?? 0),
  )
  const missing: { [name in Omission]: unknown } = {
    pictures: cellImages?.length || has(({ images, textBoxes }) => images?.length || textBoxes?.length),
    charts: has(({ charts, sparklines }) => charts?.length || sparklines?.length),
    pivots: has(({ pivotTables, slicers }) => pivotTables?.length || slicers?.length),
    comments: has(({ threadedComments }) => threadedComments?.length) || hasCell(({ comment }) => comment),
    choices: has(({ dataValidations }) => dataValidations?.length),
    rules: hasOther,
    links: hasCell(({ hyperlink }) => hyperlink),
    macros: name.endsWith('.xlsm'),
    otherFiles: hasCell(({ formula }) => formula && /\[\d+\]/.test(formula)),
    oldLook: isOld,
  }
  return Object.entries(missing).flatMap(([kind, isThere]) => (isThere ? [kind as Omission] : []))
}

/** All sheets of a workbook with what they look like. `locale` is how the reader writes days. */
export async function readWorkbookFile(bytes: Uint8Array, name: string, locale = 'en'): Promise<MultiSheet> {
  const workbook = await openWorkbook(bytes, name, true)
  const looks = createFormatReader(workbook, locale)
  const sheets = workbook.sheets.map((sheet) => readSheet(sheet, { looks, formulaOf: createFormulaReader(workbook) }))
  const isOld = bytes[0] === 0xd0
  return {
    sheetNames: sheets.map(({ name: title }) => title),
    sheets,
    leftOut: omissionsOf(workbook, sheets, name, isOld),
  }
}
