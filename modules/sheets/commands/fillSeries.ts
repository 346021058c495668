import { fromSerial, toSerial } from '~/modules/sheets/formats/dates'
import { addMonths } from '~/modules/sheets/formulas/functions/days'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import type { RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { textSeries } from './textSeries'

/** What stands so many places after the first one, or before it. */
type Series = (at: number) => number | string | undefined

const monthOf = (day: number) => fromSerial(day).getUTCFullYear() * 12 + fromSerial(day).getUTCMonth()
const endOfMonth = (day: number, months = 0) => toSerial(Date.UTC(1900, monthOf(day) - 1900 * 12 + months + 1, 0))

/** Days that lie whole months apart: each has the place in its month that the first one has, or ends it. */
function monthly(first: number, second: number): ((at: number) => number) | undefined {
  const months = monthOf(second) - monthOf(first)
  if (months === 0) return undefined
  if (endOfMonth(first) === first && endOfMonth(second) === second) return (at) => endOfMonth(first, months * at)
  return addMonths(first, months) === second ? (at) => addMonths(first, months * at) : undefined
}

function numberSeries(values: number[], isDay: boolean): Series | undefined {
  const [first = 0, second] = values
  if (second === undefined) return isDay ? (at) => first + at : undefined
  const byStep = (at: number) => Number((first + (second - first) * at).toPrecision(15))
  const series = (isDay && monthly(first, second)) || byStep
  return values.every((value, at) => Math.abs(series(at) - value) < 1e-9) ? series : undefined
}

/** How a row or column goes on: numbers by their step, a single day by the next one, "Monday" by "Tuesday". Nothing for all else. */
export function seriesIn(
  sheet: OpenSheet,
  { startRow, endRow, startCol, endCol }: RangeBounds,
  locale: string,
): Series | undefined {
  const values: (number | string)[] = []
  for (let row = startRow; row <= endRow; row++)
    for (let col = startCol; col <= endCol; col++) {
      const { value = null, formula } = cellAt(sheet, row, col) ?? {}
      if (value === null || formula !== undefined) return undefined
      values.push(value)
    }
  const numbers = values.filter((value) => typeof value === 'number')
  if (numbers.length === values.length)
    return numberSeries(numbers, formatAt(sheet, startRow, startCol)?.numberFormat === 'date')
  return numbers.length > 0 ? undefined : textSeries(values.map(String), locale)
}
