/*
 * Opens the export dialog by setting the dialog state that the editor shares. Two buttons are
 * rendered, one with text for wide screens and one with an icon for narrow ones; CSS hides one of
 * them, and both run the same handler.
 */
import { Download } from 'lucide-react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

/** Leads to the files that can be made of the workbook. */
export function ExportButton() {
  const { t } = useTranslation('sheets')
  const { dialog } = useSheetEditor()
  const open = () => dialog.set({ kind: 'export' })
  return (
    <>
      <span className="max-md:hidden">
        <Button variant="soft" onClick={open}>
          {t('export.button', 'Export')}
        </Button>
      </span>
      <span className="md:hidden">
        <IconButton icon={Download} label={t('export.button', 'Export')} onClick={open} />
      </span>
    </>
  )
}
