import { type Sheet, writeCell } from '~/packages/core/reports/sheet'
import { writeExactly } from '~/shared/ui/money'

export type ReportDocumentContent = {
  title: string
  subtitle?: string
  period?: string
  generatedDate?: string
  currency?: string
  columns: { key: string; label: string; align?: 'left' | 'right' }[]
  /** By the keys of the columns. One with `emphasis` stands out. */
  rows: Record<string, string>[]
  totals: { label: string; value: string; emphasis?: boolean }[]
  notes?: string
}

/**
 * The same for paper. Results stand below the table, the last one in the colour of the brand. Where there are several columns of
 * amounts each has its own, and they stay in the table.
 */
export function printedSheets(
  sheets: Sheet[],
  head: Omit<ReportDocumentContent, 'columns' | 'rows' | 'totals'>,
  locale: string,
) {
  const [first] = sheets
  const isSingle = sheets.length === 1
  const columns = first?.columns ?? []
  const isBelow = isSingle && columns.slice(1).filter(({ isText }) => !isText).length === 1
  const results = isBelow ? (first?.rows.filter(({ kind }) => kind === 'result') ?? []) : []
  const printed: ReportDocumentContent = {
    ...head,
    currency: isSingle ? first?.currency : undefined,
    columns: columns.map(({ label, isText }, index) => ({
      key: String(index),
      label,
      align: index === 0 || isText ? 'left' : 'right',
    })),
    rows: sheets.flatMap((sheet) => [
      ...(isSingle ? [] : [{ 0: sheet.currency }]),
      ...sheet.rows
        .filter((row) => !results.includes(row))
        .map(({ kind, code, name, cells }) => ({
          ...(kind && { emphasis: 'yes' }),
          ...Object.fromEntries(
            [
              [code, name].filter(Boolean).join(' '),
              ...cells.map((cell) => writeCell(cell, sheet.currency, locale)),
            ].map((cell, index) => [String(index), cell]),
          ),
        })),
    ]),
    totals: results.map(({ name, cells }, index) => ({
      label: name,
      value: writeExactly(cells.find((cell) => typeof cell === 'number') ?? 0, first?.currency ?? 'USD', locale),
      emphasis: index === results.length - 1,
    })),
  }
  return printed
}
