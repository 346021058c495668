import { boundsOf, cellKey, rangeOf, type RangeBounds } from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'

export type ChartPoint = { name: string; value: number }
type Cells = Record<string, Pick<Cell, 'value'> | undefined>

const isNumber = (value: Cell['value']) => value !== null && value !== '' && Number.isFinite(Number(value))
const toNumber = (value: Cell['value']) => (isNumber(value) ? Number(value) : 0)

/** Whether the first row names what stands below it. */
export function hasHeading(cells: Cells, range: RangeBounds): boolean {
  const { startRow, startCol, endCol } = boundsOf(rangeOf(range))
  const first = cells[cellKey(startRow, startCol)]?.value ?? null
  return endCol > startCol && !isNumber(first)
}

/**
 * The first column names the points, the second holds their values. `cells` hold the results of formulas; `write` is how a name
 * is shown that is a number or a day.
 */
export function chartDataFromRange(
  cells: Cells,
  range: RangeBounds,
  write: (value: string | number, row: number) => string = String,
): ChartPoint[] {
  const { startRow, endRow, startCol, endCol } = boundsOf(rangeOf(range))
  const valueCol = endCol > startCol ? startCol + 1 : startCol
  const points: ChartPoint[] = []
  for (let row = startRow + Number(hasHeading(cells, range)); row <= endRow; row++) {
    const named = cells[cellKey(row, startCol)]?.value ?? null
    const point = {
      name: named === null ? `Row ${row + 1}` : write(named, row),
      value: toNumber(cells[cellKey(row, valueCol)]?.value ?? null),
    }
    const isMissing = named === null && cells[cellKey(row, valueCol)] === undefined
    if (!isMissing && (point.name !== '' || point.value !== 0)) points.push(point)
  }
  return points
}
