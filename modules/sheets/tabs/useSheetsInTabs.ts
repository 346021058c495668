import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import { sheetsInSight } from '~/modules/sheets/model/workbook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useObservable } from '~/shared/editor/observable'

/** The sheets that have a tab. Whoever may edit can have hidden ones among them, and keeps the one that is open. */
export function useSheetsInTabs(): OpenSheet[] {
  const { book, showsHidden } = useSheetEditor()
  const current = useObservable(book.sheetId)
  const isAll = useObservable(showsHidden)
  const inSight = sheetsInSight(book.workbook)
  if (book.isReadOnly) return inSight
  return book.workbook.order().filter((sheet) => isAll || sheet.id === current || inSight.includes(sheet))
}
