import type { RangeBounds } from './address'

export type NumberFormatKind =
  | 'general'
  | 'number'
  | 'currency'
  | 'accounting'
  | 'percent'
  | 'scientific'
  | 'date'
  | 'time'
  | 'fraction'
  | 'text'

export type TextStyle = {
  bold?: boolean
  italic?: boolean
  underline?: boolean
  strikethrough?: boolean
  /** In pixels. */
  fontSize?: number
  fontFamily?: string
  /** "#33483F", as all colours here. */
  textColor?: string
}

/** What is absent is as usual. */
export type CellFormat = TextStyle & {
  bgColor?: string
  align?: 'left' | 'center' | 'right'
  verticalAlign?: 'top' | 'middle' | 'bottom'
  numberFormat?: NumberFormatKind
  /** Such as "DD/MM/YYYY". */
  dateFormat?: string
  decimalPlaces?: number
  /** Such as "0000", out of a file, where no kind shows the same. The kind then says only what the numbers are. */
  numberCode?: string
  /** Of sums; that of the workspace without one. */
  currency?: string
  /** Long text runs on over empty neighbours, is broken into lines, or ends at the edge. */
  wrap?: 'overflow' | 'wrap' | 'clip'
  borderTop?: boolean
  borderBottom?: boolean
  borderLeft?: boolean
  borderRight?: boolean
  borderStyle?: 'thin' | 'thick' | 'dashed' | 'double'
  borderColor?: string
  /**
   * Of a formula: whether the look of its number follows from what it is made of, and changes with that. False where somebody chose
   * it; older workbooks don't say.
   */
  isFound?: boolean
}

/** How numbers are shown. */
export type NumberLook = Pick<CellFormat, 'numberFormat' | 'decimalPlaces' | 'numberCode' | 'currency' | 'dateFormat'>

export type RichTextRun = TextStyle & { text: string }

export type Cell = {
  /** Of a formula the last result, for those who read a stored workbook without calculating. */
  value: number | string | null
  formula?: string
  /** In a file: the formula by the numbers of its rows and columns, where some of them were deleted and it names others now. */
  formulaByNumbers?: string
  format?: CellFormat
  richText?: RichTextRun[]
  /** Where the words lead, as a file said or HYPERLINK last gave. A text that is an address needs none. */
  link?: string
}

/** Cells by their addresses, such as "B7". */
export type CellsByName = Record<string, Cell>

/** A plain value stands for itself: most cells hold nothing else. */
export type PackedCell = Cell | Cell['value']
/** The cells of a row from the first column on. */
export type PackedRow = [row: number, cells: PackedCell[]]

export const conditions = ['above', 'below', 'between', 'equal', 'different', 'contains', 'empty', 'filled'] as const
/** Gives cells a look of their own for as long as they hold something. */
export type ConditionalFormat = RangeBounds & {
  id: string
  when: (typeof conditions)[number]
  value?: string
  /** Of "between". */
  upTo?: string
  format: CellFormat
}

export type SheetChartKind = 'column' | 'bar' | 'line' | 'area' | 'donut'

/** A drawing of the first two columns of a range, over the cells. */
export type SheetChart = {
  id: string
  range: RangeBounds
  /** In pixels of the grid: from its edge on, with the numbers of the rows, and from the top of the first row. */
  x: number
  y: number
  width: number
  height: number
  kind: SheetChartKind
  title?: string
  color?: string
  legend?: 'top' | 'bottom' | 'left' | 'right'
  hidesValues?: boolean
  hidesLines?: boolean
}

/** The places before and after deleted rows, by their numbers; nothing at the edge of the sheet. */
export type Beside = [before: number | null, after: number | null]

/**
 * Where a row or a column stands among the others, by its own number. One that was deleted keeps the place that it had, and the
 * one where it had been before somebody sorted; ranges that ended there end beside it from then on. A text is the order into which
 * all were sorted.
 */
export type Place = number | { was: number; from?: number; beside?: Beside } | string
export type Places = Record<string, Place>

export type Sheet = {
  id: string
  name: string
  /** By row as their file holds them: a million names take longer to read than all else. */
  cells: CellsByName | PackedRow[]
  colWidths: Record<string, number>
  rowHeights: Record<string, number>
  frozenRows?: number
  frozenCols?: number
  mergedCells?: RangeBounds[]
  hiddenRows?: number[]
  hiddenCols?: number[]
  defaultFormat?: CellFormat
  rowFormats?: Record<string, CellFormat>
  colFormats?: Record<string, CellFormat>
  conditionalFormats?: ConditionalFormat[]
  charts?: SheetChart[]
  hidesGridlines?: boolean
  hidesHeadings?: boolean
  showsFormulas?: boolean
  isProtected?: boolean
  /** Has no tab, except for whoever may edit and asks for it. */
  isHidden?: boolean
  /** Of rows and columns that were inserted, moved or deleted. */
  rowPlaces?: Places
  colPlaces?: Places
}

/** A workbook as it is stored. */
export type SpreadsheetData = {
  sheets: Sheet[]
  activeSheetId: string
  /** That of the workspace, for people who read the workbook outside of it. */
  currency?: string
  /** By whose customs its formulas read texts: a locale, of whoever began it. */
  region?: string
}

export const emptySheet = (name: string, id: string = crypto.randomUUID()): Sheet & { cells: CellsByName } => ({
  id,
  name,
  cells: {},
  colWidths: {},
  rowHeights: {},
})
