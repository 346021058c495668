/*
 * Writes the address, the shown value and any formula of the active cell into a live region that
 * is hidden from sight. It renders again with the selection, the content, the open sheet and the
 * edit, and stays empty while something is edited.
 */
import { editorText } from '~/modules/sheets/commands/cells'
import { cellKey } from '~/modules/sheets/model/address'
import { cellAt } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { shownText } from './cellLook'

/** "B7, 48 euros": the chosen cell for those who hear the sheet. */
export function SpokenCell() {
  const { book, editing } = useSheetEditor()
  const { active } = useObservable(book.selection)
  // The values of these two are not used: they are observed so that a recalculation or another
  // sheet renders the words anew.
  useObservable(book.changed)
  useObservable(book.sheetId)
  const edited = useObservable(editing.edited)
  const sheet = book.sheet()
  const { row, col } = active
  const [format, value] = [book.calculation.formatAt(sheet, row, col), book.calculation.valueAt(sheet, row, col)]
  const { locale, currency } = book.customs
  // Money is spoken with the name of its currency: in English with euros, 48 gives "48 euros" and
  // not "48.00 euros".
  const isMoney = typeof value === 'number' && ['currency', 'accounting'].includes(format?.numberFormat ?? '')
  const spoken = isMoney
    ? new Intl.NumberFormat(locale, {
        style: 'currency',
        currency: format?.currency ?? currency,
        currencyDisplay: 'name',
        minimumFractionDigits: 0,
      }).format(value)
    : shownText(book, sheet, row, col)
  const formula = cellAt(sheet, row, col)?.formula === undefined ? '' : editorText(book, sheet, row, col)
  return (
    <output aria-live="polite" className="sr-only">
      {!edited && [cellKey(row, col), spoken, formula].filter(Boolean).join(', ')}
    </output>
  )
}
