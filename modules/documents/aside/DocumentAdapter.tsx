import { type ReactNode, useMemo } from 'react'
import { EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { textWidth } from '~/modules/documents/services/pageSettings'
import { createDocumentAdapter } from './createDocumentAdapter'

/** Around panels that serve every editor. */
export function DocumentAdapter({ children }: { children: ReactNode }) {
  const { editor, settings, session } = useDocumentEditor()
  const open = useMemo(() => {
    const room = () => textWidth(settings.get())
    return { adapter: createDocumentAdapter(editor, { room, markDirty: () => session.persistence.markDirty() }) }
  }, [editor, settings, session])
  return <EditorAdapterContext value={open}>{children}</EditorAdapterContext>
}
