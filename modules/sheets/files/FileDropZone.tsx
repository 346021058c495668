/*
 * Takes a file that is dropped on the grid and opens the import dialog with what was read from it.
 * Dragging only switches the hint on and off; the drop hands the file to the importer, and nothing
 * is written into the sheet yet.
 */
import { Upload } from 'lucide-react'
import { type DragEvent, type ReactNode, useState } from 'react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/**
 * While a file is still being dragged the browser shows its type but not its content, so the types
 * have to do.
 */
const hasFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files')

/** The cells, on which a file can be dropped. */
export function FileDropZone({ children }: { children: ReactNode }) {
  const { t, i18n } = useTranslation('sheets')
  const { dialog, book, isGuest } = useSheetEditor()
  const [isOver, setOver] = useState(false)
  // A guest with a read-only book has nowhere to put a file: ImportDialog offers guests no new
  // workbook.
  if (book.isReadOnly && isGuest) return children
  const drag = (event: DragEvent) => {
    if (!hasFiles(event)) return
    // Only a dragover that is cancelled makes this a place to drop on.
    event.preventDefault()
    event.dataTransfer.dropEffect = 'copy'
    setOver(true)
  }
  const drop = (event: DragEvent) => {
    if (!hasFiles(event)) return
    // Otherwise the browser would open the file in place of the page.
    event.preventDefault()
    setOver(false)
    const [file] = event.dataTransfer.files
    if (!file) return
    void import('./importSpreadsheetFile').then(({ importSpreadsheetFile }) =>
      importSpreadsheetFile(file, { ...book.customs, locale: i18n.language }, (pending) =>
        dialog.set({ kind: 'import', pending }),
      ),
    )
  }
  // Leaving also fires when the pointer moves onto a child, so the hint goes only if the pointer
  // has really left the box.
  return (
    // By keyboard a file comes in through the menu of the name.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      className="relative flex min-w-0 flex-1"
      onDragOver={drag}
      onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node) && setOver(false)}
      onDrop={drop}
    >
      {children}
      {isOver && (
        <div className="pointer-events-none absolute inset-2 z-sticky flex flex-col items-center justify-center gap-2 rounded-lg border-2 border-dashed border-primary bg-card/90 text-sm font-medium text-primary-text">
          <Upload size={24} aria-hidden />
          {t('import.drop', 'Drop the file to import it')}
        </div>
      )}
    </div>
  )
}
