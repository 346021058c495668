/*
 * Gathers what the toolbar shows of the active cell and keeps it current through
 * `useSyncExternalStore`. Each read is turned into a string and parsed again for the caller.
 */
import { useCallback, useSyncExternalStore } from 'react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { alignOf } from '~/modules/sheets/grid/cellLook'
import type { Align } from '~/modules/sheets/grid/cellStyle'
import { overlap } from '~/modules/sheets/model/address'
import { mergesOf } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'

/**
 * Has to survive JSON, so plain data only: a function or a Map would be lost on the way.
 */
export type CellSigns = { format: CellFormat; align: Align; isMerged: boolean; isFrozen: boolean }

/** What the tools show of the chosen cell. They are drawn again only where that is something else. */
export function useCellSigns(): CellSigns {
  const { book } = useSheetEditor()
  // Kept stable per book; a new function on each render would subscribe afresh every time.
  const subscribe = useCallback(
    (tell: () => void) => {
      const stops = [book.selection, book.changed, book.sheetId].map((source) => source.subscribe(tell))
      return () => stops.forEach((stop) => stop())
    },
    [book],
  )
  const read = (): string => {
    const [sheet, { active }] = [book.sheet(), book.selection.get()]
    const format = book.calculation.formatAt(sheet, active.row, active.col) ?? {}
    const area = chosenArea(book)
    const signs: CellSigns = {
      format,
      align: alignOf(book.calculation.valueAt(sheet, active.row, active.col), format),
      isMerged: mergesOf(sheet).some((merge) => overlap(merge, area)),
      isFrozen: Boolean(sheet.settings.get('frozenRows') || sheet.settings.get('frozenCols')),
    }
    // Snapshots are compared by identity. Equal strings count as the same, whereas a new object on
    // each read would ask for rendering without end.
    return JSON.stringify(signs)
  }
  const signs: CellSigns = JSON.parse(useSyncExternalStore(subscribe, read))
  return signs
}
