import { firstSelection, type Selection } from '~/modules/sheets/book/selection'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'

const places = new WeakMap<object, Selection>()

/** Opens another sheet where one has left it. */
export function useOpenSheet() {
  const { book, editing, search, focusGrid } = useSheetEditor()
  return (id: string) => {
    const next = book.workbook.sheets.get(id)
    if (!next || id === book.sheetId.get()) return
    places.set(book.sheet(), book.selection.get())
    const isFormula = editing.edited.get()?.text.startsWith('=')
    if (!isFormula && editing.edited.get()) editing.commit()
    search.set(undefined)
    book.sheetId.set(id)
    book.selection.set(places.get(next) ?? firstSelection(next))
    // The cell itself is out of sight: its formula goes on above.
    const now = editing.edited.get()
    if (now) {
      editing.edited.set({ ...now, field: 'bar' })
      requestAnimationFrame(editing.focus)
    } else focusGrid()
  }
}
