/*
 * Renders the open sheet's charts through a portal into the element that `overlay` holds, and
 * nothing while there is none. The two `useObservable` calls without a result make it render again
 * when another sheet opens or the book changes.
 */
import { createPortal } from 'react-dom'
import { chartsOf } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { ChartOnSheet } from './ChartOnSheet'

/** The charts of the open sheet, over its cells. */
export function ChartLayer() {
  const { book, overlay } = useSheetEditor()
  const place = useObservable(overlay)
  useObservable(book.sheetId)
  useObservable(book.changed)
  if (!place) return null
  const sheet = book.sheet()
  const hasHeadings = sheet.settings.get('hidesHeadings') !== true
  return createPortal(
    chartsOf(sheet).map((chart) => <ChartOnSheet key={chart.id} chart={chart} hasHeadings={hasHeadings} />),
    place,
  )
}
