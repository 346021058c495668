/*
 * Picks up a file that was stored before the editor opened and shows the import dialog for it. It
 * does so only when the address says mode=import, and leaves files meant for other kinds of import
 * alone.
 */
import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readPendingImport, removePendingImport } from '~/packages/core/files/pendingImport'

/** Asks where a file goes that was chosen before this spreadsheet was begun for it. */
export function useWaitingFile() {
  const { i18n } = useTranslation('sheets')
  const { book, dialog } = useSheetEditor()
  const [search] = useSearchParams()
  const open = useEffectEvent(async () => {
    const waiting = await readPendingImport()
    if (waiting?.importType !== 'sheet') return
    const { importSpreadsheetFile } = await import('./importSpreadsheetFile')
    const file = new File([waiting.data], waiting.name, { type: waiting.type })
    await importSpreadsheetFile(file, { ...book.customs, locale: i18n.language }, (pending) =>
      dialog.set({ kind: 'import', pending }),
    )
    // The file is removed only after it was read, so an error before this leaves it in place.
    await removePendingImport()
  })
  const isWaiting = search.get('mode') === 'import'
  useEffect(() => {
    if (isWaiting) void open()
  }, [isWaiting])
}
