import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { FindFields } from '~/shared/writing/find/FindFields'

export function FindPanel() {
  const { editor } = useDocumentEditor()
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <FindFields editor={editor} />
    </div>
  )
}
