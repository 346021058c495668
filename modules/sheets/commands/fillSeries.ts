import { fromSerial } from '~/modules/sheets/formats/dates'
import { addMonths } from '~/modules/sheets/formulas/functions/days'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import type { RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'

/** The number that stands so many places after the first one, or before it. */
type Series = (at: number) => number

/** How many months lie between two days that have the same place in theirs. */
function monthsBetween(first: number, second: number): number {
  const [from, to] = [fromSerial(first), fromSerial(second)]
  if (from.getUTCDate() !== to.getUTCDate()) return 0
  return (to.getUTCFullYear() - from.getUTCFullYear()) * 12 + to.getUTCMonth() - from.getUTCMonth()
}

/** How a row or column of numbers goes on: by its step, a single day by the next one. Nothing for what has no step. */
export function seriesIn(sheet: OpenSheet, { startRow, endRow, startCol, endCol }: RangeBounds): Series | undefined {
  const values: number[] = []
  for (let row = startRow; row <= endRow; row++)
    for (let col = startCol; col <= endCol; col++) {
      const cell = cellAt(sheet, row, col)
      if (typeof cell?.value !== 'number' || cell.formula !== undefined) return undefined
      values.push(cell.value)
    }
  const [first = 0, second] = values
  const isDay = formatAt(sheet, startRow, startCol)?.numberFormat === 'date'
  if (second === undefined) return isDay ? (at) => first + at : undefined
  const months = isDay ? monthsBetween(first, second) : 0
  const series: Series = (at) =>
    months === 0 ? Number((first + (second - first) * at).toPrecision(15)) : addMonths(first, months * at)
  return values.every((value, at) => Math.abs(series(at) - value) < 1e-9) ? series : undefined
}
