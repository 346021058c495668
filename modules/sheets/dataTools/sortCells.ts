import { chosenArea, usedRange } from '~/modules/sheets/book/choose'
import type { Book } from '~/modules/sheets/book/openBook'
import { movedCell } from '~/modules/sheets/commands/blocks'
import { cellsIn, writeCell } from '~/modules/sheets/commands/cells'
import { totalRowsIn } from '~/modules/sheets/commands/totalRows'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { cellKey, MAX_COLS, MAX_ROWS, overlap, rangeOf, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { Cell } from '~/modules/sheets/model/sheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { sortRangePlan, type SortPlan } from './sortRangePlan'

const sorting = text('sheets:step.sort', 'Sort')
const whole: RangeBounds = { startRow: 0, endRow: MAX_ROWS - 1, startCol: 0, endCol: MAX_COLS - 1 }

/** What rows are sorted by: of formulas the last result. */
function columnOf({ calculation }: Book, sheet: OpenSheet, column: number): Record<string, Cell> {
  const values: Record<string, Cell> = {}
  for (const [row, col] of cellsIn(sheet, { ...whole, startCol: column, endCol: column })) {
    const value = calculation.valueAt(sheet, row, col)
    values[cellKey(row, col)] = {
      value: value instanceof FormulaError ? value.code : typeof value === 'boolean' ? String(value) : value,
    }
  }
  // Of the other columns only the last row counts.
  const last = Math.max(0, ...Array.from(sheet.cells.keys(), sheet.rows.indexOf))
  values[cellKey(last, MAX_COLS)] = { value: null }
  return values
}

/** Words above figures, in whichever column: so a price list keeps its heading when it is sorted by name, too. */
function hasHeading({ calculation }: Book, sheet: OpenSheet, area: RangeBounds): boolean {
  const words = new Set<number>()
  for (const [row, col] of cellsIn(sheet, { ...area, endRow: Math.min(area.endRow, area.startRow + 20) })) {
    const value = calculation.valueAt(sheet, row, col)
    if (value === null || value === '') continue
    if (row > area.startRow) {
      if (typeof value === 'number' && words.has(col)) return true
    } else if (typeof value !== 'string' || Number.isFinite(Number(value))) return false
    else if (row === 0 || typeof calculation.valueAt(sheet, row - 1, col) !== 'number') words.add(col)
  }
  return false
}

const looks = ['bold', 'italic', 'underline', 'fontSize', 'fontFamily', 'textColor', 'bgColor', 'borderBottom'] as const

/** Words that look unlike everything below them, such as a bold "Name" above names. */
function hasStyledHeading({ calculation }: Book, sheet: OpenSheet, area: RangeBounds): boolean {
  const lookAt = (row: number, col: number) => {
    const format = formatAt(sheet, row, col)
    return JSON.stringify(looks.map((name) => format?.[name] || undefined))
  }
  const heads = new Map<number, string>()
  let isThere = false
  for (const [row, col] of cellsIn(sheet, { ...area, endRow: Math.min(area.endRow, area.startRow + 20) })) {
    const value = calculation.valueAt(sheet, row, col)
    if (value === null || value === '') continue
    if (row === area.startRow) {
      if (typeof value !== 'string') return false
      heads.set(col, lookAt(row, col))
    } else if (heads.has(col)) {
      if (heads.get(col) === lookAt(row, col)) return false
      isThere = true
    }
  }
  return isThere
}

/** Rows change places as a whole where nothing else stands in them: that is one small entry, however many they are. */
function writesOf(book: Book, sheet: OpenSheet, plan: SortPlan): Write[] {
  const { firstSortRow, rowEnd, colStart, colEnd, rowMap } = plan
  const rows = { ...whole, startRow: firstSortRow, endRow: rowEnd }
  const beside = [
    { ...rows, endCol: colStart - 1 },
    { ...rows, startCol: colEnd + 1 },
  ]
  const isAlone = beside.every((area) => cellsIn(sheet, area).next().done)
  if (isAlone) return sheet.rows.sort(firstSortRow, rowMap).map(([id, order]) => ['rows', keyIn(sheet, id), order])
  const writes: Write[] = []
  for (const [at, from] of rowMap.entries()) {
    const row = firstSortRow + at
    if (row === from) continue
    for (let col = colStart; col <= colEnd; col++) {
      const cell = cellAt(sheet, from, col)
      if (!cell && !cellAt(sheet, row, col)) continue
      writes.push(writeCell(sheet, row, col, cell ? movedCell(book, sheet, cell, row - from, 0) : { value: null }))
    }
  }
  return writes
}

/** What of some rows is sorted where totals add them up: those between two totals, where somebody stands. A total among them would add up itself. */
function besideTotals(sheet: OpenSheet, area: RangeBounds, at: number): RangeBounds | undefined {
  const totals = totalRowsIn(sheet, area)
  if (totals.size === 0) return undefined
  let startRow = Math.max(area.startRow, ...[...totals].filter((row) => row < at).map((row) => row + 1))
  while (totals.has(startRow)) startRow++
  const next = [...totals].filter((row) => row > startRow)
  return { ...area, startRow, endRow: Math.min(area.endRow, usedRange(sheet).maxRow, ...next.map((row) => row - 1)) }
}

/** Sorts by the column of the active cell: what is chosen, or the whole sheet. */
export async function sortCells(book: Book, isAscending: boolean): Promise<void> {
  const [sheet, { active }, chosen] = [book.sheet(), book.selection.get(), chosenArea(book)]
  // Former results would put rows in the wrong order.
  await book.calculation.settle()
  const frozen = Number(sheet.settings.get('frozenRows') ?? 0)
  const isWhole = chosen.startRow === 0 && chosen.endRow === MAX_ROWS - 1
  const isPart = !isWhole && chosen.endCol > chosen.startCol
  const area = isPart ? chosen : whole
  const isHeading = frozen === 0 && (hasHeading(book, sheet, area) || hasStyledHeading(book, sheet, area))
  const heading = isHeading ? 1 : 0
  const part = { ...chosen, startRow: Math.max(chosen.startRow + heading, Math.min(frozen, chosen.endRow)) }
  const summed = besideTotals(sheet, isPart ? part : { ...whole, startRow: frozen || heading }, active.row)
  // Whoever chose a total alone has nothing to sort.
  if (summed && summed.endRow < summed.startRow) return
  const selection = summed ? rangeOf(summed) : isPart ? rangeOf(part) : undefined
  const plan = sortRangePlan(columnOf(book, sheet, active.col), frozen || heading, selection, active.col, isAscending)
  if (!plan || plan.rowMap.every((row, at) => row === plan.firstSortRow + at)) return
  const { firstSortRow: startRow, rowEnd: endRow, colStart: startCol, colEnd: endCol } = plan
  const isTall = mergesOf(sheet).some(
    (merge) => merge.endRow > merge.startRow && overlap(merge, { startRow, endRow, startCol, endCol }),
  )
  if (isTall) {
    const title = translations.t('sheets:sort.merged', 'Unmerge the cells that span several rows, then sort again')
    showToast({ kind: 'error', title })
    return
  }
  book.change(sorting, writesOf(book, sheet, plan))
}
