/*
 * Builds the description of one sheet from which the xlsx writer makes a worksheet. The stored
 * cells are walked once: each gets its value, formula, look and link, and is put at its moved
 * place, while the last used row and column are noted. Headings and columns come after the walk
 * because they need those two numbers. One shift applies to cells, formulas, merges, rows, rules
 * and charts alike, so that they still fit together when headings are added.
 */
import type { Cell as FileCell, CellStyle, ColumnDef, WriteSheet } from 'hucre/xlsx'
import { compileFormula } from '~/modules/sheets/formulas/compile'
import { ERR, errorCodes } from '~/modules/sheets/formulas/errors'
import { joinFormats } from '~/modules/sheets/grid/cellFormat'
import { usualWidth } from '~/modules/sheets/grid/geometry'
import { columnLetters } from '~/modules/sheets/model/address'
import { createOpenSheet, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { cellsOf } from '~/modules/sheets/model/packedCells'
import type { Cell, CellFormat, Sheet } from '~/modules/sheets/model/sheet'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { linkOfText } from '~/modules/sheets/links/linkOfText'
import { createWorkbook } from '~/modules/sheets/model/workbook'
import { exportedFormula, isComplete, wholeFormula } from './exportedFormulas'
import { fileCharts, fileRules } from './fileCharts'
import { fileStyle } from './fileStyle'

export type Headings = {
  /** Letters above the columns, and numbers before the rows. */
  includeColHeaders: boolean
  includeRowNumbers: boolean
  /**
   * Without it, cells hold their last results only.
   */
  exportFormulas: boolean
  brandHeaderColor?: string
}

/**
 * The map of names leads from the lower-case name of a sheet that goes into the file to its name
 * there.
 */
type Wanted = Headings & { currency: string; names: Map<string, string> }

/** A width of other programs counts digits, with a margin around them. */
const widthOf = (pixels: number) => Math.round(((pixels - 5) / 7) * 100) / 100
const pointsOfPixel = 0.75

type Value = FileCell['value']

/** Other programs take a file with longer texts, or with a formula that nobody can read, for a damaged one. */
const longestText = 32_767
/**
 * The error code alone is not enough: the formula must also compile to something without sources,
 * as =1+ does. The text of the formula is then written in place of a result.
 */
const isUnreadable = ({ value, formula }: Cell) =>
  value === ERR.code && formula !== undefined && compileFormula(formula).sources.length === 0

/** Days and times stay the numbers that they are: their format says what they mean. */
const valueOf = (cell: Cell): Value =>
  isUnreadable(cell)
    ? (cell.formula ?? '')
    : typeof cell.value === 'string'
      ? cell.value.slice(0, longestText)
      : cell.value

/** What parts of a text have from their cell. */
const lettersOf = ({ bold, italic, underline, strikethrough, fontSize, fontFamily, textColor }: CellFormat = {}) => ({
  bold,
  italic,
  underline,
  strikethrough,
  fontSize,
  fontFamily,
  textColor,
})

/** Only to know where its rows and columns lie. */
function openAlone(sheet: Sheet): OpenSheet {
  // The cells are emptied, so no formulas are loaded just to place charts.
  const workbook = openStored(createWorkbook(), { sheets: [{ ...sheet, cells: {} }], activeSheetId: sheet.id })
  return workbook.sheets.get(sheet.id) ?? createOpenSheet(sheet.id)
}

/** A sheet as it is written into a workbook. With letters and numbers around them, all cells and what reads them move along. */
export function fileSheet(sheet: Sheet, name: string, wanted: Wanted): WriteSheet {
  const { includeColHeaders, includeRowNumbers, exportFormulas, brandHeaderColor, currency, names } = wanted
  // With both headings B4 becomes C5; with none nothing moves.
  const shift = { down: Number(includeColHeaders), across: Number(includeRowNumbers) }
  const headStyle = fileStyle({ bold: true, bgColor: brandHeaderColor ?? '#F1F1EE', align: 'center' }, currency)
  const styles = new Map<string, CellStyle>()
  const styleOf = (format: CellFormat): CellStyle => {
    // Equal formats share one style object, so a sheet with thousands of like cells converts their
    // format once.
    const key = JSON.stringify(format)
    const style = styles.get(key) ?? fileStyle(format, currency)
    styles.set(key, style)
    return style
  }
  const { colFormats = {}, rowFormats = {}, defaultFormat } = sheet
  // Formats are joined from the widest to the narrowest: sheet, column, row, then the cell's own.
  // Without the first three the own format goes back untouched, and it may be undefined.
  const formatOf = (row: number, col: number, own: CellFormat | undefined) =>
    defaultFormat || colFormats[col] || rowFormats[row]
      ? joinFormats(defaultFormat, colFormats[col], rowFormats[row], own)
      : own

  const rows: Value[][] = []
  // Keys are "row,col" from zero, after the shift. Only cells with more than a value are in here,
  // while rows holds the values of all.
  const cells = new Map<string, Partial<FileCell>>()
  // Both count before the shift. Starting at -1, an empty sheet gets no headings and no columns of
  // its own.
  let [lastRow, lastCol] = [-1, -1]
  const put = (row: number, col: number, value: Value, more?: Partial<FileCell>) => {
    // Gaps are filled, as cells may lie far apart: 5 put at row 2, column 1 of an empty sheet
    // gives [], [], [null, 5].
    while (rows.length <= row) rows.push([])
    const line = rows[row] as Value[]
    while (line.length < col) line.push(null)
    line[col] = value
    if (more) cells.set(`${row},${col}`, { value, ...more })
  }
  for (const { row, col, cell } of cellsOf(sheet)) {
    lastRow = Math.max(lastRow, row)
    lastCol = Math.max(lastCol, col)
    const format = formatOf(row, col, cell.format)
    const value = valueOf(cell)
    // What reads a sheet that stays behind keeps its last result.
    const isKept = exportFormulas && cell.formula && !isUnreadable(cell) && isComplete(cell.formula, names)
    // Brackets are closed before the references move. If wholeFormula gives nothing, as for =7%3,
    // the cell keeps just its value.
    const kept = isKept && cell.formula ? wholeFormula(cell.formula) : undefined
    const formula = kept && exportedFormula(kept, shift, names)
    // Other programs work an error out for themselves; as a result they would take it for a text.
    const isError = typeof value === 'string' && errorCodes.has(value)
    // They show all lines of a text only where it may be broken.
    const look = typeof value === 'string' && value.includes('\n') ? { ...format, wrap: 'wrap' as const } : format
    // The parts of a text must add up to its value, so they are dropped once it was cut or
    // replaced, or where a formula is written.
    const runs = !formula && value === cell.value ? cell.richText : undefined
    const link = cell.link ?? (typeof value === 'string' ? linkOfText(value) : undefined)
    // A link that begins with # stays inside the workbook: #Sums!A1 becomes the location Sums!A1
    // with an empty target. A cell with a formula gets no link.
    const more = {
      ...(link &&
        !formula && { hyperlink: link.startsWith('#') ? { target: '', location: link.slice(1) } : { target: link } }),
      ...(formula && { formula, ...(!isError && { formulaResult: value }) }),
      ...(look && { style: styleOf(look) }),
      ...(runs && {
        richText: runs.map(({ text, ...style }) => ({ text, font: styleOf({ ...lettersOf(look), ...style }).font })),
      }),
    }
    put(row + shift.down, col + shift.across, value, Object.keys(more).length > 0 ? more : undefined)
  }
  // The letters are those of the grid, so with row numbers A stands above the second column of the
  // file.
  if (includeColHeaders)
    for (let col = 0; col <= lastCol; col++) put(0, col + shift.across, columnLetters(col), { style: headStyle })
  if (includeRowNumbers)
    for (let row = 0; row <= lastRow; row++) put(row + shift.down, 0, row + 1, { style: headStyle })

  const { frozenRows, frozenCols, mergedCells = [], hiddenRows = [], hiddenCols = [] } = sheet
  // Columns are described up to the last one with a cell. A format of the whole column is given
  // here too, as empty cells have no entry that could carry it.
  const columns: ColumnDef[] = Array.from({ length: lastCol + 1 }, (_, col) => {
    const format = colFormats[col]
    const hidden = hiddenCols.includes(col)
    return {
      width: widthOf(sheet.colWidths[col] ?? usualWidth),
      ...(format && { style: styleOf(format) }),
      ...(hidden && { hidden }),
    }
  })
  const rowDefs = new Map(
    Object.entries(sheet.rowHeights).map(([row, height]) => [
      Number(row) + shift.down,
      { height: height * pointsOfPixel } as { height?: number; hidden?: boolean },
    ]),
  )
  // Added to what is already there, so a hidden row keeps its height.
  for (const row of hiddenRows) rowDefs.set(row + shift.down, { ...rowDefs.get(row + shift.down), hidden: true })
  // Frozen rows and columns count the heading in: one frozen row with letters above it becomes
  // two. The extra first column holds the row numbers and keeps the other widths over their own
  // cells.
  return {
    name,
    rows,
    cells,
    columns: includeRowNumbers ? [{ width: 6 }, ...columns] : columns,
    ...(rowDefs.size > 0 && { rowDefs }),
    ...(mergedCells.length > 0 && {
      merges: mergedCells.map(({ startRow, endRow, startCol, endCol }) => ({
        startRow: startRow + shift.down,
        endRow: endRow + shift.down,
        startCol: startCol + shift.across,
        endCol: endCol + shift.across,
      })),
    }),
    ...((frozenRows || frozenCols) && {
      freezePane: {
        ...(frozenRows && { rows: frozenRows + shift.down }),
        ...(frozenCols && { columns: frozenCols + shift.across }),
      },
    }),
    ...((sheet.hidesGridlines || sheet.hidesHeadings) && {
      view: { showGridLines: !sheet.hidesGridlines, showRowColHeaders: !sheet.hidesHeadings },
    }),
    ...(sheet.isHidden && { hidden: true }),
    ...(sheet.isProtected && { protection: { sheet: true } }),
    ...(sheet.conditionalFormats && { conditionalRules: fileRules(sheet, currency, shift) }),
    ...(sheet.charts && { charts: fileCharts(sheet, openAlone(sheet), name, shift) }),
  }
}
