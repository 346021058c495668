import { chosenArea } from '~/modules/sheets/book/choose'
import { formatCells } from '~/modules/sheets/commands/formats'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { cellAt } from '~/modules/sheets/model/openSheet'
import type { CellFormat, TextStyle } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'

type Switch = 'bold' | 'italic' | 'underline' | 'strikethrough'

/** Changes the look of a part of the text while somebody writes, else of the chosen cells. */
export function useFormatActions() {
  const { book, editing } = useSheetEditor()
  const set = (changes: CellFormat | { [name in keyof CellFormat]: undefined }) =>
    formatCells(book, chosenArea(book), changes)
  const style = (changes: TextStyle) => {
    if (!editing.styleText(changes)) set(changes)
  }
  return {
    set,
    style,
    toggle(name: Switch) {
      if (editing.styleText((now) => ({ [name]: !now[name] }))) return
      const { row, col } = book.selection.get().active
      const isOn = formatAt(book.sheet(), row, col)?.[name]
      // What a whole row or column has is taken back by saying no.
      const isOwn = cellAt(book.sheet(), row, col)?.format?.[name]
      set({ [name]: isOn ? (isOwn ? undefined : false) : true })
    },
  }
}
