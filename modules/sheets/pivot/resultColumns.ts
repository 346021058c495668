import type { Book } from '~/modules/sheets/book/openBook'
import { buildPivotTable } from './buildPivotTable'
import type { PivotConfig } from './pivotConfig'
import { recordsIn, type sourceOf } from './pivotSource'

type Source = NonNullable<ReturnType<typeof sourceOf>>

/** The columns by which the result can be sorted. */
export function resultColumns({ calculation }: Book, { sheet, area }: Source, config: PivotConfig): string[] {
  const { columnFields, valueFields } = config
  // Without columns their names are those of the values.
  if (columnFields.length === 0) return [...new Set(valueFields.map(({ field, label }) => label ?? field))]
  const records = recordsIn(sheet, area, calculation.valueAt)
  return [...new Set(buildPivotTable(records, { ...config, rowFields: [], showColumnTotals: false }).columnHeaders)]
}
