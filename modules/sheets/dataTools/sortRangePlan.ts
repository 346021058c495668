import { translations } from '~/packages/core/translations'
import { boundsOf, cellKey, type CellRange, MAX_COLS, parseCellKey } from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'

/** In which order rows will stand: the one at a place of `rowMap`, counted from the first, gets what that row holds now. */
export type SortPlan = { firstSortRow: number; rowEnd: number; colStart: number; colEnd: number; rowMap: number[] }

type Cells = Record<string, Pick<Cell, 'value'> | undefined>
type Key = { row: number; value: number | string | null }

const isNumber = (value: Cell['value']) =>
  typeof value === 'number' || (typeof value === 'string' && value.trim() !== '' && Number.isFinite(Number(value)))
const isWord = (value: Cell['value']) => typeof value === 'string' && value.trim() !== '' && !isNumber(value)

const hasKey = ({ value }: Key) => value !== null && value !== ''

/**
 * Plans how to sort the chosen cells, or all rows where only one column is chosen. Words above numbers are a heading, unless it
 * is known how many rows are one.
 */
export function sortRangePlan(
  cells: Cells,
  headerRows: number | undefined,
  selection: CellRange | undefined,
  sortColumn: number,
  isAscending: boolean,
): SortPlan | undefined {
  let lastRow = 0
  for (const key in cells) lastRow = Math.max(lastRow, parseCellKey(key)?.row ?? 0)
  const chosen = selection && boundsOf(selection)
  const isPart = chosen !== undefined && chosen.endCol > chosen.startCol
  const area = isPart ? chosen : { startRow: 0, endRow: lastRow, startCol: 0, endCol: MAX_COLS - 1 }
  if (area.endRow <= area.startRow) return undefined
  const column = sortColumn < area.startCol || sortColumn > area.endCol ? area.startCol : sortColumn
  const valueAt = (row: number) => cells[cellKey(row, column)]?.value ?? null

  let heading = isPart ? 0 : (headerRows ?? 0)
  if (!isPart && heading === 0 && isWord(valueAt(0)))
    for (let row = 1; row <= Math.min(lastRow, 20); row++) if (isNumber(valueAt(row))) heading = 1

  const firstSortRow = area.startRow + heading
  const keys: Key[] = []
  for (let row = firstSortRow; row <= area.endRow; row++) keys.push({ row, value: valueAt(row) })
  const { compare } = new Intl.Collator(translations.language)
  const sign = isAscending ? 1 : -1
  const [filled, empty] = [keys.filter(hasKey), keys.filter((key) => !hasKey(key))]
  filled.sort(({ value: one }, { value: other }) => {
    if (typeof one === 'number' && typeof other === 'number') return (one - other) * sign
    // Compared as texts, 10, "1a" and 2 would run in a circle.
    if (typeof one !== typeof other) return typeof one === 'number' ? -sign : sign
    return compare(String(one), String(other)) * sign
  })
  const rowMap = [...filled, ...empty].map(({ row }) => row)
  return { firstSortRow, rowEnd: area.endRow, colStart: area.startCol, colEnd: area.endCol, rowMap }
}
