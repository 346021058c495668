import { type ReactNode, useMemo } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { createElementInsertionService } from './createElementInsertionService'

/** Around panels that serve every editor. */
export function DesignAdapter({ children }: { children: ReactNode }) {
  const editor = useCanvasEditor()
  const open = useMemo(() => ({ adapter: createElementInsertionService(editor) }), [editor])
  return <EditorAdapterContext value={open}>{children}</EditorAdapterContext>
}
