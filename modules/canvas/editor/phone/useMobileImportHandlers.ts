import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { importTypeOf } from '~/modules/exchange/services/importing/importTypes'
import { chooseFile } from '~/shared/files/chooseFile'

/** Asked for one kind of file a phone opens the right place at once: its photos, or its files. */
export function useMobileImportHandlers() {
  const { onImportFile } = useCanvasEditor()
  return {
    handleMobilePDFImport: () => chooseFile('.pdf', (file) => void onImportFile('pdf', file)),
    handleMobilePPTXImport: () => chooseFile('.pptx', (file) => void onImportFile('pptx', file)),
    handleMobileImageImport: () =>
      chooseFile('image/*', (file) => void onImportFile(importTypeOf(file) ?? 'image', file)),
  }
}
