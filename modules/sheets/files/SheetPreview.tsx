/*
 * Draws the upper left corner of a found sheet as a small table with column letters and row
 * numbers. Values go through the same customs as the open book, so a date or an amount can be
 * judged before it is imported.
 */
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { cellKey, columnLetters } from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { FoundSheet } from './pendingImport'

/**
 * At most 800 cells are drawn, however large the file is.
 */
const [mostRows, mostCols] = [20, 40]
/**
 * Counts from zero, as cellKey expects: upTo(3) gives 0, 1 and 2.
 */
const upTo = (count: number) => Array.from({ length: count }, (_, at) => at)

/** The first rows of what was found, as they will stand in the sheet. */
export function SheetPreview({ sheet: { cells, rowCount, columnCount } }: { sheet: FoundSheet }) {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  // A sheet of 3 rows and 2 columns gets just those, without blank lines up to the limit.
  const [rows, cols] = [upTo(Math.min(mostRows, rowCount)), upTo(Math.min(mostCols, columnCount))]
  return (
    // A table that scrolls has to be reached by keyboard.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
    <div tabIndex={0} className="max-h-64 overflow-auto rounded-md border">
      <table aria-label={t('import.preview', 'First rows')} className="tnum border-separate border-spacing-0 text-sm">
        <thead>
          <tr className="text-xs text-muted-foreground">
            <th aria-hidden className="sticky top-0 min-w-10 border-e border-b bg-background" />
            {cols.map((col) => (
              <th key={col} className="sticky top-0 h-7 border-e border-b bg-background px-2 font-normal">
                {columnLetters(col)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row) => (
            <tr key={row}>
              <th className="border-e border-b bg-background px-2 text-xs font-normal text-muted-foreground">
                {row + 1}
              </th>
              {cols.map((col) => {
                // Cells without content may have no entry at all; they are then drawn as null
                // without a format.
                const { value = null, format } = cells[cellKey(row, col)] ?? {}
                // Numbers stand at the end of the cell whatever alignment they have. Of the format
                // only bold and the way a value is written show here; colors and borders do not.
                return (
                  <td
                    key={col}
                    className={classes(
                      'h-7 max-w-56 truncate border-e border-b px-2',
                      typeof value === 'number' && 'text-end',
                      format?.bold && 'font-semibold',
                    )}
                  >
                    {formatValue(value, format, book.customs)}
                  </td>
                )
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
