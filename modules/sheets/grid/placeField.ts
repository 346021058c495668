import { editedPlace } from '~/modules/sheets/editing/edited'
import { boundsOf, isWithin } from '~/modules/sheets/model/address'
import { mergesOf } from '~/modules/sheets/model/openSheet'
import type { SheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { formatAt } from './cellFormat'
import { alignOf } from './cellLook'
import { cellRules } from './cellStyle'
import type { GridView } from './createGridView'

/**
 * Lays the field in which cells are written over its cell, also while nobody writes: there input methods show their own windows.
 * Answers where there is room below it.
 */
export function placeField({ book, editing, zoom }: Pick<SheetEditor, 'book' | 'editing' | 'zoom'>, view: GridView) {
  const field = editing.fields.cell
  const edited = editing.edited.get()
  const at = edited ? editedPlace(book, edited) : book.selection.get().active
  if (!field || !at) return undefined
  const sheet = book.sheet()
  const merge = mergesOf(sheet).find((one) => isWithin(at.row, at.col, one))
  const { top, left, width, height } = view.rectOf(merge ?? boundsOf({ start: at, end: at }))
  const rules = [
    `top:${top - 1}px;inset-inline-start:${left - 1}px;min-width:${width + 1}px;min-height:${height + 1}px`,
  ]
  if (edited && edited.sheetId !== sheet.id) rules.push('visibility:hidden')
  if (edited && !edited.text.startsWith('=')) {
    const format = formatAt(sheet, at.row, at.col)
    // The letters look as they will, without the edges of the cell.
    if (format)
      rules.unshift(
        cellRules({ ...format, borderTop: false, borderBottom: false, borderLeft: false, borderRight: false }),
      )
    if (alignOf(book.calculation.valueAt(sheet, at.row, at.col), format) === 'right') rules.push('text-align:end')
  }
  field.style.cssText = rules.join(';')
  field.style.fontSize ||= `${(13 * zoom.get()) / 100}px`
  return { top: top + Math.max(height, edited ? field.offsetHeight : 0), start: left }
}
