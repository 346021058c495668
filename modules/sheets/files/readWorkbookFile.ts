/*
 * Reads the bytes of a workbook into sheets of ours, together with a list of what could not be
 * taken over. The workbook is opened once; readers for looks, calendar and formulas are then made
 * from it and passed down from sheet to row to cell. What the look reader misses gathers in its
 * lost set, which is joined at the end with what omissionsOf finds by comparing the file with the
 * finished sheets. The order counts: rare functions are fetched before formulas are read, and
 * stored results are compared before omissions are listed.
 */
import type { Cell as FileCell, Sheet as FileSheet } from 'hucre/xlsx'
import { toSerial } from '~/modules/sheets/formats/dates'
import { datePatternOf } from '~/modules/sheets/formats/readCode'
import { errorCodes } from '~/modules/sheets/formulas/errors'
import { readTextsBy } from '~/modules/sheets/formulas/writtenNumber'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { Cell, CellFormat } from '~/modules/sheets/model/sheet'
import { isOpenDocument, type OpenedWorkbook, openWorkbook } from '~/shared/spreadsheets/openWorkbook'
import { createFormatReader, pixelsOfPoint } from './cellFormatOf'
import { calledFunctions, createFormulaReader, isRare, namesOf } from './importedFormulas'
import { importedRule } from './importedRules'
import { hideSheets } from './hiddenSheets'
import { type Cells, type FoundSheet, type MultiSheet, type Omission, omissions } from './pendingImport'
import { createTableReader } from './tableReferences'
import { hasLastResults, keepResults } from './keepResults'

/** A width of other programs counts digits, with a margin around them. */
const pixelsOfWidth = (digits: number) => Math.round(digits * 7 + 5)

/** Where the days of a file begin: of most in 1900 with a day that never was, of old ones in 1904. */
type Calendar = 'usual' | 'lotus' | '1904'
/**
 * The day number of the first day of 1904 in the usual count. Taking it away leaves only the time.
 */
const firstOf1904 = 1462
const lengthOfDay = 86_400_000

/** Days become day numbers, whatever the time zone, and times the part of a day that they are. */
function serialOf(moment: Date, calendar: Calendar, isTime: boolean): number {
  const serial = toSerial(moment)
  // The old kind of file doesn't say how its cells look: a part of the first day is a time.
  const isAlone = isTime || (serial % 1 !== 0 && serial < firstOf1904 + 1)
  // Counting from 1900 with the extra day, everything before 61 is one too high: 2 becomes 1, and
  // 61 stays. In a 1904 file noon without a day arrives as 1462.5 and becomes 0.5; full dates keep
  // their number.
  const before = calendar === 'lotus' && serial < 61 ? 1 : calendar === '1904' && isAlone ? firstOf1904 : 0
  return toSerial(Number(moment) - before * lengthOfDay)
}

/** Some files write days and times out: 2026-03-01T00:00:00, PT14H05M00S. */
function writtenOut(text: string, format: CellFormat | undefined): number | undefined {
  // Only a cell formatted as a day or time is converted. The same signs in any other cell remain
  // text.
  if (format?.numberFormat !== 'date' && format?.numberFormat !== 'time') return undefined
  const [whole, sign, ...parts] = /^(-?)PT(\d+)H(\d+)M([\d.]+)S$/.exec(text) ?? []
  const [hours = 0, minutes = 0, seconds = 0] = parts.map(Number)
  // PT14H05M00S gives (14 × 3600 + 5 × 60) / 86400, about 0.587. Hours may exceed 24, and a
  // leading minus makes the whole span negative.
  if (whole) return ((sign ? -1 : 1) * (hours * 3600 + minutes * 60 + seconds)) / 86_400
  // The Z makes it read as UTC. Without it the time zone of the device would move the day number.
  const day = /^\d{4}-\d\d-\d\dT[\d:.]+$/.test(text) ? Date.parse(`${text}Z`) : NaN
  return Number.isNaN(day) ? undefined : toSerial(day)
}

/** A text stays as it stands there. */
function valueOf(value: unknown, calendar: Calendar, format: CellFormat | undefined): Cell['value'] {
  const isTime = format?.numberFormat === 'time'
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? null : serialOf(value, calendar, isTime)
  if (typeof value === 'string') return writtenOut(value, format) ?? value
  // Truth values become 1 or 0, so the finished cells no longer show them. That is why omissionsOf
  // looks for them in the rows of the file.
  if (typeof value === 'boolean') return Number(value)
  return typeof value === 'number' ? value : null
}

/** How a day is shown whose format is none of ours. */
function formatOfDay(serial: number, code = ''): CellFormat {
  // Less than one whole day has no date to show. From 1 on, 45000 gets the plain date pattern and
  // 45000.5 the one with hours, unless the file's own code names days, months or years.
  if (serial < 1) return { numberFormat: 'time' }
  const usual = serial % 1 ? 'YYYY-MM-DD HH:mm' : 'YYYY-MM-DD'
  return { numberFormat: 'date', dateFormat: /[dmy]/i.test(code) ? datePatternOf(code) : usual }
}

/**
 * The looks and the calendar are the same for the whole workbook, but formulaOf belongs to one
 * sheet: it remembers shared formulas by an index and resolves table references from that sheet.
 */
type Readers = {
  looks: ReturnType<typeof createFormatReader>
  formulaOf: ReturnType<typeof createFormulaReader>
  calendar: Calendar
}

function readCell(
  { looks, formulaOf, calendar }: Readers,
  value: unknown,
  row: number,
  col: number,
  detail?: FileCell,
) {
  const set = looks.formatOf(detail?.style)
  // A date is stored as a bare number. If the cell's format is neither date nor time, one has to
  // be added here or the person would see only that number.
  const isDay = value instanceof Date && set?.numberFormat !== 'date' && set?.numberFormat !== 'time'
  const own = valueOf(value, calendar, set)
  const format = isDay ? { ...set, ...formatOfDay(Number(own), detail?.style?.numFmt) } : set
  // An error without a formula that can be read here stays one, and no word.
  const error = detail?.type === 'error' && typeof own === 'string' && errorCodes.has(own) ? `=${own}` : undefined
  // Called for each cell that has details, even one outside our grid, since a formula that later
  // cells share may be noted on the way.
  const formula = (detail && formulaOf(detail, { row, col })) ?? error
  const cell: Cell = { value: own }
  if (formula) cell.formula = formula
  if (format) cell.format = format
  const { target = '', location } = detail?.hyperlink ?? {}
  // A place within the workbook goes before an outside target, and the # marks it as such.
  if (detail?.hyperlink) cell.link = location ? `#${location}` : target
  if (detail?.richText && typeof cell.value === 'string') cell.richText = detail.richText.map(looks.runOf)
  return cell
}

/**
 * Zero counts as content, and so does a formula without a result. Null and empty text alone don't.
 */
const isFilled = ({ value, formula }: Cell) => (value !== null && value !== '') || formula !== undefined

function readCells(sheet: FileSheet, readers: Readers) {
  const cells: Cells = {}
  let [rowCount, columnCount] = [0, 0]
  const add = (value: unknown, row: number, col: number) => {
    const detail = sheet.cells?.get(`${row},${col}`)
    if (value === null && !detail) return
    const cell = readCell(readers, value, row, col, detail)
    // Cells with only a format are kept but don't enlarge the sheet, so a coloured empty column
    // adds nothing to its size.
    if (isFilled(cell)) {
      rowCount = Math.max(rowCount, row + 1)
      columnCount = Math.max(columnCount, col + 1)
    } else if (!cell.format) return
    // The size was counted before this check, so it can exceed our limits although the cells
    // beyond them are left away. isTooLarge depends on that.
    if (row < MAX_ROWS && col < MAX_COLS) cells[cellKey(row, col)] = cell
  }
  // Row by row and from left to right: a cell that shares a formula gets it only if the cell that
  // spells it out was read earlier.
  sheet.rows.forEach((line, row) => line.forEach((value, col) => add(value, row, col)))
  return { cells, rowCount, columnCount }
}

/**
 * Lines without a size of their own are left out, but a size of 0 stays.
 */
const sizes = (entries: Iterable<[number, number | undefined]>): Record<string, number> =>
  Object.fromEntries([...entries].filter((entry): entry is [number, number] => entry[1] !== undefined))

const isProtected = ({ protection }: FileSheet) => protection !== undefined && protection.sheet !== false

/** Of a form on a protected sheet some cells can be written in. Ours protects all, so such a sheet stays open. */
const hasOpenCells = ({ cells }: FileSheet) =>
  [...(cells?.values() ?? [])].some(({ style }) => style?.protection?.locked === false)

function readSheet(sheet: FileSheet, readers: Readers): FoundSheet {
  const { columns = [], rowDefs = new Map(), merges = [], conditionalRules = [], freezePane, view } = sheet
  const isHidden = sheet.hidden === true || sheet.veryHidden === true
  const rules = conditionalRules.flatMap((rule) => importedRule(rule, readers.looks) ?? [])
  const shown = columns.slice(0, MAX_COLS)
  const rows = [...rowDefs].filter(([row]) => row < MAX_ROWS)
  const hiddenRows = rows.flatMap(([row, { hidden }]) => (hidden ? [row] : []))
  const hiddenCols = shown.flatMap((column, col) => (column?.hidden ? [col] : []))
  // A merge that reaches beyond the grid is dropped whole, not cut at the edge.
  const mergedCells = merges
    .filter(({ endRow, endCol }) => endRow < MAX_ROWS && endCol < MAX_COLS)
    .map(({ startRow, endRow, startCol, endCol }) => ({ startRow, endRow, startCol, endCol }))
  // Optional properties are spread in only when they apply. A false, 0 or undefined adds nothing,
  // so the key is absent instead of being set to false.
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
    ...(view?.showRowColHeaders === false && { hidesHeadings: true }),
    ...(isHidden && { isHidden }),
    ...(isProtected(sheet) && !hasOpenCells(sheet) && { isProtected: true }),
  }
}

/** What the file has and a sheet of ours doesn't. */
function omissionsOf(
  { sheets, cellImages, namedRanges = [], hasCharts }: OpenedWorkbook,
  found: FoundSheet[],
  name: string,
  lost: Set<Omission>,
): Omission[] {
  const has = (test: (sheet: FileSheet) => unknown) => sheets.some((sheet) => Boolean(test(sheet)))
  const hasCell = (test: (cell: FileCell) => unknown) =>
    has(({ cells }) => cells && [...cells.values()].some((cell) => Boolean(test(cell))))
  // Both lists of sheets have the same order, so the position pairs them. With three rules in the
  // file and two taken over, rules are reported as missing.
  const hasOther = sheets.some(
    ({ conditionalRules = [] }, at) => conditionalRules.length > (found[at]?.conditionalFormats?.length ?? 0),
  )
  const isGrouped = ({ outlineLevel = 0 }: { outlineLevel?: number }) => outlineLevel > 0
  // Kinds without a test here, such as borders or letters, can only come from the lost set.
  const missing: { [name in Omission]?: unknown } = {
    truths: has(({ rows }) => rows.some((row) => row.some((value) => typeof value === 'boolean'))),
    protection: has((sheet) => isProtected(sheet) && hasOpenCells(sheet)),
    filters: has(({ autoFilter, tables }) => autoFilter || tables?.some(({ showAutoFilter }) => showAutoFilter)),
    tables: has(({ tables }) => tables?.some(({ style }) => style)),
    groups: has(
      ({ columns = [], rowDefs }) => columns.some(isGrouped) || [...(rowDefs?.values() ?? [])].some(isGrouped),
    ),
    paper: has(
      ({ headerFooter }) => headerFooter && Object.values(headerFooter).some((part) => typeof part === 'string'),
    ),
    tabColors: has(({ view }) => view?.tabColor),
    // Programs keep their own places under such names, too.
    names: namedRanges.some(({ name: own }) => !own.startsWith('_xlnm')),
    pictures:
      cellImages?.length ||
      has(({ images, textBoxes, backgroundImage }) => images?.length || textBoxes?.length || backgroundImage),
    charts: hasCharts || has(({ charts, sparklines }) => charts?.length || sparklines?.length),
    pivots: has(({ pivotTables, slicers, timelines }) => pivotTables?.length || slicers?.length || timelines?.length),
    comments: has(({ threadedComments }) => threadedComments?.length) || hasCell(({ comment }) => comment),
    choices: has(({ dataValidations }) => dataValidations?.length),
    rules: hasOther,
    macros: name.endsWith('.xlsm'),
    otherFiles: hasCell(({ formula }) => formula && /\[\d+\]/.test(formula)),
    formulas: sheets.some(({ cells = new Map<string, FileCell>() }, at) =>
      [...cells].some(([key, { formula }]) => {
        const [row = 0, col = 0] = key.split(',').map(Number)
        // Cells outside the grid count as read, so they aren't reported as lost formulas. Where
        // keepResults took a formula away, it is missing here and is reported.
        const isRead = row >= MAX_ROWS || col >= MAX_COLS || found[at]?.cells[cellKey(row, col)]?.formula
        return formula && !isRead && !/\[\d+\]/.test(formula)
      }),
    ),
  }
  // Filtering the fixed list gives the same order each time and names a kind once, even if both
  // sources have it.
  return omissions.filter((kind) => missing[kind] || lost.has(kind))
}

/** All sheets of a workbook with what they look like. */
export async function readWorkbookFile(
  bytes: Uint8Array,
  name: string,
  locale = 'en',
  currency?: string,
): Promise<MultiSheet> {
  const workbook = await openWorkbook(bytes, name, true)
  const looks = createFormatReader(workbook, { locale, currency })
  const isOpen = isOpenDocument(bytes, name)
  // Comes before the sheets are read, because readSheet takes their hidden flags from the
  // workbook.
  if (isOpen) await hideSheets(workbook, bytes, looks.lost)
  const calendar = workbook.dateSystem === '1904' ? '1904' : isOpen ? 'usual' : 'lotus'
  // This may fetch the rare functions, so it has to finish before any formula is read. Until they
  // are there, a formula that calls one counts as unreadable and only its result would stay.
  const called = await calledFunctions(workbook)
  const book = { names: namesOf(workbook), cellsOfTable: createTableReader(workbook) }
  const sheets = workbook.sheets.map((sheet) =>
    readSheet(sheet, { looks, calendar, formulaOf: createFormulaReader(book, sheet.name) }),
  )
  // Comparing needs results worth trusting. For the open kind of file the check is skipped, as it
  // looks for a setting in xl/workbook.xml.
  if ([...called].some(isRare) && (isOpen || (await hasLastResults(bytes)))) {
    readTextsBy({ locale, currency: currency ?? 'USD' })
    keepResults(sheets)
  }
  // Has to happen before omissionsOf below, which takes in the lost set.
  if (bytes[0] === 0xd0) looks.lost.add('oldLook').add('hiddenLines')
  return {
    sheetNames: sheets.map(({ name: title }) => title),
    sheets,
    leftOut: omissionsOf(workbook, sheets, name, looks.lost),
  }
}
