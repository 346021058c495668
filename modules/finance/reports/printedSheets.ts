import { type Sheet, writeCell } from '~/packages/core/reports/sheet'
import { writeExactly } from '~/shared/ui/money'

export type ReportTable = {
  columns: { key: string; label: string; align?: 'left' | 'right' }[]
  /** By the keys of the columns. One with `emphasis` stands out. */
  rows: Record<string, string>[]
}

export type ReportDocumentContent = ReportTable & {
  title: string
  subtitle?: string
  period?: string
  generatedDate?: string
  currency?: string
  /** Those of other currencies, whose heads name them. */
  furtherTables?: ReportTable[]
  totals: { label: string; value: string; emphasis?: boolean }[]
  notes?: string
}

/**
 * The same for paper, each currency with a table of its own. Results stand below the table, the last one in the colour of the brand. Where there are several columns of
 * amounts each has its own, and they stay in the table.
 */
export function printedSheets(
  sheets: Sheet[],
  head: Omit<ReportDocumentContent, 'columns' | 'rows' | 'totals'>,
  locale: string,
  /** By which the sums of a currency are written, where that is another one: for somebody outside. */
  localeFor: (currency: string) => string = () => locale,
) {
  const [first] = sheets
  const isSingle = sheets.length === 1
  const hasSeveral = sheets.some(({ currency }) => currency !== first?.currency)
  const columns = first?.columns ?? []
  const isBelow = isSingle && columns.slice(1).filter(({ isText }) => !isText).length === 1
  const results = isBelow ? (first?.rows.filter(({ kind }) => kind === 'result') ?? []) : []
  const tableOf = (sheet: Sheet): ReportTable => ({
    columns: sheet.columns.map(({ label, isText }, index) => ({
      key: String(index),
      label,
      align: index === 0 || isText ? 'left' : 'right',
    })),
    rows: [
      ...(hasSeveral ? [{ 0: sheet.currency }] : []),
      ...sheet.rows
        .filter((row) => !results.includes(row))
        .map(({ kind, code, name, cells }) => ({
          ...(kind && { emphasis: 'yes' }),
          ...Object.fromEntries(
            [
              [code, name].filter(Boolean).join(' '),
              ...cells.map((cell, index) =>
                writeCell(cell, sheet.currency, localeFor(sheet.currency), sheet.columns[index + 1]?.isChange),
              ),
            ].map((cell, index) => [String(index), cell]),
          ),
        })),
    ],
  })
  const [firstTable = { columns: [], rows: [] }, ...furtherTables] = sheets.map(tableOf)
  const printed: ReportDocumentContent = {
    ...head,
    ...firstTable,
    furtherTables,
    currency: hasSeveral ? undefined : first?.currency,
    totals: results.map(({ name, cells }, index) => ({
      label: name,
      value: writeExactly(
        cells.find((cell) => typeof cell === 'number') ?? 0,
        first?.currency ?? 'USD',
        localeFor(first?.currency ?? 'USD'),
      ),
      emphasis: index === results.length - 1,
    })),
  }
  return printed
}
