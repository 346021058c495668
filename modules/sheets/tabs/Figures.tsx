import { useMemo } from 'react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { toNumberOrNull, type Value } from '~/modules/sheets/formulas/values'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'

export type RangeStats = { sum: number; average: number; count: number; numCount: number; min?: number; max?: number }

/** What can be said of many values at once. Texts count, but add nothing. */
export function computeRangeStats(values: Iterable<Value>): RangeStats {
  const stats: RangeStats = { sum: 0, average: 0, count: 0, numCount: 0 }
  for (const value of values) {
    if (value === null || value === '') continue
    stats.count++
    const number = toNumberOrNull(value)
    if (number === null) continue
    stats.numCount++
    stats.sum += number
    stats.min = Math.min(stats.min ?? number, number)
    stats.max = Math.max(stats.max ?? number, number)
  }
  if (stats.numCount > 0) stats.average = stats.sum / stats.numCount
  return stats
}

/** Figures of the chosen cells, from two numbers on. */
export function Figures() {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  const selection = useObservable(book.selection)
  const changed = useObservable(book.changed)
  const sheetId = useObservable(book.sheetId)
  const found = useMemo(() => {
    const [sheet, area] = [book.sheet(), chosenArea(book)]
    let format: ReturnType<typeof formatAt>
    const values: Value[] = []
    for (const [row, col] of cellsIn(sheet, area)) {
      const value = book.calculation.valueAt(sheet, row, col)
      if (typeof value === 'number') format ??= formatAt(sheet, row, col)
      values.push(value)
    }
    return { stats: computeRangeStats(values), format }
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- these tell when the cells are others
  }, [book, selection, changed, sheetId])
  const { stats, format } = found
  if (stats.numCount < 2) return null
  const isDay = format?.numberFormat === 'date' || format?.numberFormat === 'time'
  const write = (number: number) => formatValue(number, format, book.customs)
  const figures: [string, string][] = [
    ...(isDay ? [] : ([[t('sum', 'Sum'), write(stats.sum)]] as [string, string][])),
    [t('average', 'Average'), write(stats.average)],
    [t('smallest', 'Min'), write(stats.min ?? 0)],
    [t('largest', 'Max'), write(stats.max ?? 0)],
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
