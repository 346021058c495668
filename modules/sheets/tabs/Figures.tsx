/*
 * Reads the chosen cells and shows their sum, average, smallest, largest and count in one line. A
 * single pass over the cells gathers the values and, for numbers, what kind of amount their format
 * makes them. The values go through computeRangeStats, while the kinds decide which figures make
 * sense and in which format they are written. The gathering is kept until the selection, the sheet
 * or the contents are others, and with fewer than two numbers nothing is drawn.
 */
import { useMemo } from 'react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { toNumberOrNull, type Value } from '~/modules/sheets/formulas/values'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'

/**
 * count has the filled values, numCount the numbers among them. Without a number min and max are
 * missing, while sum and average are 0.
 */
export type RangeStats = { sum: number; average: number; count: number; numCount: number; min?: number; max?: number }

/** What can be said of many values at once. Texts count, but add nothing. */
export function computeRangeStats(values: Iterable<Value>): RangeStats {
  const stats: RangeStats = { sum: 0, average: 0, count: 0, numCount: 0 }
  for (const value of values) {
    // Empty cells are left out of the count too. Of 4, null, a plain word and 10, count is 3 and
    // numCount 2, so the average is 14 / 2 = 7.
    if (value === null || value === '') continue
    stats.count++
    const number = toNumberOrNull(value)
    if (number === null) continue
    stats.numCount++
    stats.sum += number
    // The first number stands in for the missing bound, so 5 and 8 give 5 as the smallest and not
    // 0.
    stats.min = Math.min(stats.min ?? number, number)
    stats.max = Math.max(stats.max ?? number, number)
  }
  // Without numbers the division would be 0 / 0 and give NaN.
  if (stats.numCount > 0) stats.average = stats.sum / stats.numCount
  return stats
}

/** What numbers of a look can be added to: days to days, crowns to crowns. Plain numbers go with all but days. */
function kindOf({ numberFormat, currency }: CellFormat = {}, usual: string): string {
  if (numberFormat === 'date' || numberFormat === 'time') return numberFormat
  // A money format without a currency of its own falls in with cells that name the usual one.
  return numberFormat === 'currency' || numberFormat === 'accounting' ? (currency ?? usual) : 'number'
}

/** Figures of the chosen cells, from two numbers on. */
export function Figures() {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  // These three are read for their subscriptions: the work below takes everything from book, and
  // they tell when to do it again.
  const selection = useObservable(book.selection)
  const changed = useObservable(book.changed)
  const sheetId = useObservable(book.sheetId)
  const found = useMemo(() => {
    const [sheet, area] = [book.sheet(), chosenArea(book)]
    const kinds = new Map<string, CellFormat | undefined>()
    const values: Value[] = []
    for (const [row, col] of cellsIn(sheet, area)) {
      const value = book.calculation.valueAt(sheet, row, col)
      if (typeof value === 'number') {
        const look = book.calculation.formatAt(sheet, row, col)
        const kind = kindOf(look, book.customs.currency)
        // The first look of a kind is kept. It may be undefined, hence has and not get.
        if (!kinds.has(kind)) kinds.set(kind, look)
      }
      values.push(value)
    }
    // Plain numbers beside one currency make two kinds and are not mixed. Two currencies, or dates
    // beside plain numbers, are over their limit of one.
    const isMixed = kinds.size > (kinds.has('number') && !kinds.has('date') && !kinds.has('time') ? 2 : 1)
    // The look of money or time wins over that of plain numbers, so 5 and 10 crowns are summed up
    // in crowns.
    const format = [...kinds].find(([kind]) => kind !== 'number')?.[1] ?? kinds.get('number')
    return { stats: computeRangeStats(values), format, isMixed }
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- these tell when the cells are others
  }, [book, selection, changed, sheetId])
  const { stats, format, isMixed } = found
  if (stats.numCount < 2) return null
  // Hours of work add up, times of the clock don't.
  const isMoment =
    format?.numberFormat === 'date' || (format?.numberFormat === 'time' && !format.dateFormat?.startsWith('[h]'))
  const write = (number: number) => formatValue(number, format, book.customs)
  // The sum has to stay first, as slice(1) below takes it away for dates and clock times.
  const own: [string, string][] = [
    [t('sum', 'Sum'), write(stats.sum)],
    [t('average', 'Average'), write(stats.average)],
    [t('smallest', 'Min'), write(stats.min ?? 0)],
    [t('largest', 'Max'), write(stats.max ?? 0)],
  ]
  // Mixed kinds leave only the count. Narrow screens show just the first figure: the sum, else the
  // average, else the count.
  const figures: [string, string][] = [
    ...(isMixed ? [] : isMoment ? own.slice(1) : own),
    [t('count', 'Count'), stats.count.toLocaleString(book.customs.locale)],
  ]
  return (
    <dl className="tnum flex shrink-0 items-center gap-4 px-2 text-xs whitespace-nowrap">
      {figures.map(([name, figure], at) => (
        <div key={name} className={at > 0 ? 'flex gap-1.5 max-lg:hidden' : 'flex gap-1.5'}>
          <dt className="text-muted-foreground">{name}</dt>
          <dd className="font-medium">{figure}</dd>
        </div>
      ))}
    </dl>
  )
}
